#pragma once

#include <vector>

#include "ZidFramework/Core/SceneEvents.h"

namespace engine {
class Collider;
class Rigidbody;
}  // namespace engine
class GenericRagdoll;
class RizoraVodavExplosionForceHittable;
class RuzovuruVazozirPlayerStackController;

// Something on the track that slows the scooter down or wrecks it.
class RuzovuruVazozirObstacle : public engine::Component {
 public:
  bool IsSlowdown = true;  // a bumper; else a barrier
  float SpeedChangeAmount = -0.5f;
  bool IsSpeedChangePercentage = true;           // a share, where 1 is all; else metres per second
  bool IsSpeedChangePercentageOfCurrent = true;  // else of the top speed
  COMPONENT(RuzovuruVazozirObstacle, engine::Component)
};

// The scooter and its rider. It speeds up by itself, turns and leans the way it goes, and ends the level.
class RuzovuruVazozirPlayerController : public engine::Component {
 public:
  enum class HorizontalMovementModeType {
    Instant,   // it is where the finger has dragged it
    Target,    // it goes there at an even pace
    Velocity,  // the way from the press is its sideways speed
  };
  enum class StateType { Driving, BarrierStop, Finished };

  engine::Ref<engine::Rigidbody> MainRigidbody;  // kinematic
  engine::Ref<engine::Transform> RootTransform;  // what the camera follows
  engine::Ref<RuzovuruVazozirPlayerStackController> StackController;

  engine::Ref<engine::Transform> ScooterRootTransform;             // tumbles on when wrecked
  std::vector<engine::Ref<engine::Collider>> ScooterColliderList;  // off until then
  float ScooterCollisionForce = 10;                                // newtons, for one step
  engine::Ref<::GenericRagdoll> GenericRagdoll;
  engine::Ref<RizoraVodavExplosionForceHittable> ExplosionForceController;  // throws the rider
  SceneEventVector3 OnCollisionWithBarrier;
  SceneEventVector3 OnCollisionWithBumper;

  bool UseYRotation = true;
  engine::Ref<engine::Transform> YRotationTransform;
  float YRotationLerpFactor = 5;                  // share of the way per second
  float YRotationLerpFromForwardScaleFactor = 1;  // share of its heading that it shows

  bool UseZRotation = true;
  engine::Ref<engine::Transform> ZRotationTransform;
  float ZRotationLerpFactor = 5;    // share of the way per second
  float ZTurningAngleSource = 30;   // degrees of heading at which it leans
  float ZRotationAngleTarget = 30;  // by so many

  HorizontalMovementModeType CurrentHorizontalMovementModeType = HorizontalMovementModeType::Instant;
  engine::Vector2 LimitX{-3, 3};
  float XDeltaPositionFactor = 2;  // metres, or metres per second, for a drag across the screen
  float TargetXLerpSpeed = 5;      // metres per second

  float CurrentForwardSpeed = 0;  // metres per second
  float MaxForwardSpeed = 10;
  float ForwardAcceleration = 10;

  bool UseEndSlowdown = true;
  float EndSlowdownDecelerationSpeed = -5;  // metres per second squared
  float EndSlowdownTurnAngle = 75;          // degrees that it swings round until it stands
  engine::Ref<engine::Transform> EndSlowdownYRotationTransform;

  float TargetX = 0;
  float CurrentX = 0;
  float StartZPosition = 0;
  float EndZPosition = 0;
  StateType CurrentState = StateType::Driving;

  void Setup(float endPosition);
  void MoveDeltaXLocal(float delta);       // in widths of the screen, since the last move
  void MoveDeltaXLocalTotal(float delta);  // since the press
  void ApplySpeedChange(float amount, bool isPercentage, bool isPercentageOfCurrent);
  void ProcessObstacle(const RuzovuruVazozirObstacle& obstacle);
  void ApplyHorizontalMovement();
  void UpdateProgress();

  void OnReset() override;
  void OnPhysicsStep() override;
  void OnTriggerEnter(engine::Collider& other) override { Touch(other); }
  void OnCollisionBegin(const engine::Collision& collision) override;

 private:
  engine::Vector3 Advance();  // gives where the step ends
  void Drive();
  void TurnAlong(const engine::Vector3& way);
  void LeanInto(const engine::Vector3& way);
  void Finish();
  void SlowDown();
  void Touch(engine::Collider& other);
  void Wreck();

  float _endSlowdownStartSpeed = 0;
  COMPONENT(RuzovuruVazozirPlayerController, engine::Component)
};
