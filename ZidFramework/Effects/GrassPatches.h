#pragma once

#include <set>

#include "Engine/Scene/Layers.h"
#include "Engine/Scene/Scene.h"
#include "Engine/Scene/SceneEvent.h"
#include "ZidFramework/Effects/LiveParticles.h"

namespace engine {
class Rigidbody;
}
class WorldSpaceUVPaintingController;

// A trigger with a field of particles: the body that enters cuts them, turns them and paints the ground, until it
// leaves.
class GenericGrassPatchController : public engine::Component {
 public:
  engine::SceneEvent OnEnter;

  bool HasTransform() const { return _hasTransform; }  // whether there is a body
  void SetTransform(const engine::Ref<engine::Transform>& t);

  void OnTriggerEnter(engine::Collider& other) override;
  void OnTriggerExit(engine::Collider& other) override;
  void OnPhysicsStep() override;
  void OnDestroyed() override;
  void OnDrawLines() override;

 private:
  engine::Ref<engine::Rigidbody> FindTrackedBody(const engine::Collider& other) const;

  engine::Ref<ParticleSystemPeriodicRotationController> _rotationController;
  engine::Ref<ParticleSystemPeriodicProximityKillController> _proximityKillController;
  engine::Ref<WorldSpaceUVPaintingController> _paintingController;
  engine::LayerMask _trackedLayerRigidbody = engine::LayerMask::All();
  bool _hasTransform = false;
  // The body has left when the box holds none any more, not when the trigger says so.
  bool _canUseBoxOverlap = false;
  engine::Ref<engine::Transform> _boxTransform;
  engine::Vector3 _boxSize{1, 1, 1};  // units along the axes of the world
  bool _isUsingBoxOverlap = false;
  inline static std::set<GenericGrassPatchController*> _set;  // those with a body
  COMPONENT(GenericGrassPatchController, engine::Component)
};

// A trigger that clears a place of the particles which the entering body cuts.
class ParticleSystemKillArea : public engine::Component {
 public:
  virtual void Execute() = 0;  // for the body that entered last

  void OnTriggerEnter(engine::Collider& other) override;
  void OnReset() override;

 protected:
  bool _executeOnTriggerEnter = true;
  engine::Ref<engine::Transform> _transform;
  engine::Ref<ParticleSystemPeriodicProximityKillController> _killController;
  COMPONENT(ParticleSystemKillArea, engine::Component)
};

class ParticleSystemKillWorldSpaceCircleController : public ParticleSystemKillArea {
 public:
  void Execute() override;
  void OnDrawLines() override;

 private:
  float _radius = 1;
  COMPONENT(ParticleSystemKillWorldSpaceCircleController, ParticleSystemKillArea)
};

class ParticleSystemKillWorldSpaceRectangleController : public ParticleSystemKillArea {
 public:
  void Execute() override;
  void OnDrawLines() override;

 private:
  engine::Vector3 _size{1, 1, 1};
  COMPONENT(ParticleSystemKillWorldSpaceRectangleController, ParticleSystemKillArea)
};
