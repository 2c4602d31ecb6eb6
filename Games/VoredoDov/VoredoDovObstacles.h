#pragma once

// What stands on the track.

#include <vector>

#include "Engine/Scene/Layers.h"
#include "Engine/Scene/Scene.h"

namespace engine {
class Animator;
class Rigidbody;
}  // namespace engine
class GenericRagdoll;
class ParticleSystemEmitInvoker;

namespace VoredoDov {

// Something that a form or a laser can break. Its tag says who breaks it and who dies on it.
class VoredoDovObstacle : public engine::Component {
 public:
  virtual void Destroy(const engine::Vector3& sourcePosition);  // where the blow comes from

 protected:
  static void PushAway(engine::Rigidbody& body, const engine::Vector3& sourcePosition, float impulse);

 private:
  float _waitTimeBeforeDestruction = 0;  // seconds from the first blow until it is gone
  engine::Ref<ParticleSystemEmitInvoker> _optionalParticleSystem;

  bool _wasDestroyed = false;
  COMPONENT(VoredoDovObstacle, engine::Component)
};

// Bursts into loose bricks.
class VoredoDovBrickWall : public VoredoDovObstacle {
 public:
  void Destroy(const engine::Vector3& sourcePosition) override;

 private:
  std::vector<engine::Ref<engine::Rigidbody>> _bricks;  // kinematic until the blow
  float _explosionForce = 0;                            // newton seconds for each
  engine::Ref<engine::Collider> _wallCollider;
  COMPONENT(VoredoDovBrickWall, VoredoDovObstacle)
};

class VoredoDovSpinningBlades : public VoredoDovObstacle {
 public:
  void OnCreated() override;
  void OnPhysicsStep() override;

 private:
  float _spinningSpeed = 0;  // degrees per second

  engine::Ref<engine::Rigidbody> _body;
  COMPONENT(VoredoDovSpinningBlades, VoredoDovObstacle)
};

// A guard who walks from side to side, chases the forms that it sees, and falls as a ragdoll. The track's left edge
// doesn't turn it: something on its obstacle layer must stand there.
class VoredoDovEnemyController : public VoredoDovObstacle {
 public:
  void Destroy(const engine::Vector3& sourcePosition) override;

  void OnCreated() override;
  void OnPhysicsStep() override;
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  void Chase();
  void Patrol();
  void FacePatrolSide();
  engine::Routine ChaseCRT();

  float _patrollingSpeed = 0;  // metres per second
  float _chaseSpeed = 0;
  float _sideDistanceCheck = 0;      // metres that it looks ahead, for obstacles and for ground
  float _chaseDuration = 0;          // seconds
  engine::LayerMask _obstacleLayer;  // what it turns back from
  engine::Ref<engine::SceneObject> _viewConeCanvas;
  engine::Ref<engine::Collider> _collider;
  float _forceStrength = 0;  // newton seconds, on this joint when it falls:
  engine::Ref<engine::Rigidbody> _jointToPush;
  engine::Ref<engine::Animator> _animator;

  engine::Ref<GenericRagdoll> _ragdoll;
  float _currentPatrollingSideFactor = -1;  // along x
  engine::Ref<engine::Transform> _currentTarget;
  engine::Ref<engine::Rigidbody> _body;
  bool _crashed = false;
  COMPONENT(VoredoDovEnemyController, VoredoDovObstacle)
};

// Transforms the player once, and closes its energy field.
class VoredoDovGateTriggerController : public engine::Component {
 public:
  void OnFirstFrame() override { _beginningScale = _energyFieldTransform->GetLocalScale(); }
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  engine::Routine CloseCRT();

  float _energyFieldCloseDuration = 0;  // seconds
  engine::Ref<engine::Transform> _energyFieldTransform;
  float _minimalVerticalScaleOnClose = 0;  // it sinks to this, then narrows to nothing

  bool _used = false;
  engine::Vector3 _beginningScale;
  COMPONENT(VoredoDovGateTriggerController, engine::Component)
};

}  // namespace VoredoDov
