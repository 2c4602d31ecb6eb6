#pragma once

#include "Engine/Scene/Layers.h"
#include "Games/RirIrov/RirIrovTrack.h"
#include "ZidFramework/Core/SceneEvents.h"

// The egg: heavier on a track than in the air, so that it rolls briskly and flies gently. It breaks when the level is
// lost.
class RirIrovEggController : public engine::Component {
 public:
  enum class LimitVelocityType { None, ClampMagnitude, OppositeForce };

  float GravityScale = 1;  // of both extra gravities below
  engine::Ref<engine::Rigidbody> MyRigidbody;
  float MovementFactor = 1;  // 1 while the finger rests; the motion doesn't read it
  engine::SceneEvent OnEggBreak;
  SceneEventVector3 OnRampCollision;  // these two: with the point of contact
  SceneEventVector3 OnNewRampLand;
  engine::Ref<engine::SceneObject> EggBreakTemplate;
  engine::LayerMask GroundLayerMask;
  engine::LayerMask RampLayerMask;
  float GroundCheckDistance = 1;  // metres above a track at which it has left it
  float GravityScaleInAir = 1;    // these two: times the world's, on top of it
  float GravityScaleLanded = 4;
  bool IsLanded = false;
  LimitVelocityType CurrentLimitVelocityType = LimitVelocityType::None;
  float VelocityLimit = 20;  // metres per second

  void SetMovementFactor(float factor) { MovementFactor = factor; }

  void OnReset() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnPhysicsStep() override;
  void OnCollisionBegin(const engine::Collision& collision) override;
  void OnCollisionStay(const engine::Collision&) override { IsLanded = true; }

 private:
  void LimitVelocity();
  void OnGameOver(int levelIndex);

  engine::Ref<RirIrovControllableObject> _currentControllableObject;  // the one it last landed on
  COMPONENT(RirIrovEggController, engine::Component)
};

// A trigger: the level is won when the egg enters it.
class RirIrovGoal : public engine::Component {
 public:
  void OnTriggerEnter(engine::Collider& other) override;
  COMPONENT(RirIrovGoal, engine::Component)
};

// Where the egg is laid that a level doesn't bring itself.
class RirIrovReferencePosition : public engine::Component {
  COMPONENT(RirIrovReferencePosition, engine::Component)
};
