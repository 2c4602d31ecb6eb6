#pragma once

#include "Engine/Animation/Animator.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Engine/Physics/Rigidbody.h"
#include "Engine/Rendering/Renderer.h"
#include "ZidFramework/Components/Ragdoll.h"

// Something on the track that can be punched. One that flies into another pushes that one too.
class VidovevevAveriruAbstractObstacle : public engine::Component {
 public:
  bool IsHit = false;

  virtual void Push(const engine::Vector3& force) = 0;

  void OnCreated() override { _body = Find<engine::Rigidbody>(); }
  void OnCollisionBegin(const engine::Collision& collision) override;

 protected:
  engine::Ref<engine::Rigidbody> _body;

 private:
  float _minVelocityToImpact = 0;  // units per second, of what flies into it
  float _velocityMultiplier = 0;   // from that velocity to the push
  std::vector<engine::Ref<VidovevevAveriruAbstractObstacle>> _obstaclesTouched;
  COMPONENT(VidovevevAveriruAbstractObstacle, engine::Component)
};

// Flies off, and is gone a while later.
class VidovevevAveriruPushableObstacle : public VidovevevAveriruAbstractObstacle {
 public:
  void Push(const engine::Vector3& force) override;

 protected:
  float _forceMultiplier = 0;

 private:
  float _timeBeforeDestroy = 0;  // seconds
  COMPONENT(VidovevevAveriruPushableObstacle, VidovevevAveriruAbstractObstacle)
};

// Explodes, and blows away what stands near it. Walking into it loses the level.
class VidovevevAveriruBoxObstacleController : public VidovevevAveriruAbstractObstacle {
 public:
  void Push(const engine::Vector3& force) override;

  void OnCollisionBegin(const engine::Collision& collision) override;

 private:
  engine::Ref<engine::ParticleSystem> _particles;  // on a child
  float _explosionRaidus = 0;
  float _explosionForce = 0;
  COMPONENT(VidovevevAveriruBoxObstacleController, VidovevevAveriruAbstractObstacle)
};

// A fan: runs at the celebrity once a trigger tagged Waypoint comes by, and wins unless punched first.
class VidovevevAveriruEnemyController : public VidovevevAveriruPushableObstacle {
 public:
  void Push(const engine::Vector3& force) override;

  void OnCreated() override;
  void OnFirstFrame() override;
  void OnPhysicsStep() override;
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  float _speed = 0;  // units per second
  engine::Ref<engine::ParticleSystem> _heartsParticleSystem;
  std::vector<engine::Ref<engine::SceneObject>> _props;  // inactive; one of each list is drawn
  std::vector<engine::Ref<engine::SceneObject>> _headWear;
  std::vector<engine::Ref<engine::Material>> _bodyMaterials;
  std::vector<engine::Ref<engine::Material>> _skinMaterials;
  engine::Ref<engine::Renderer> _renderer;

  engine::Ref<engine::Animator> _animator;
  engine::Ref<engine::Transform> _celebrityTransform;
  engine::Ref<GenericRagdoll> _ragdoll;
  engine::Ref<engine::Rigidbody> _rootRagdoll;
  engine::Ref<engine::SceneObject> _prop;
  bool _isMoving = false;
  COMPONENT(VidovevevAveriruEnemyController, VidovevevAveriruPushableObstacle)
};
