#pragma once

#include "Engine/Math/Curve.h"
#include "Engine/Physics/Rigidbody.h"
#include "Games/ZeveZuv/ZeveZuvKite.h"
#include "ZidFramework/Components/AnimatorComponents.h"

// On the rider's collider: tells of its contacts.
class ZeveZuvPlayer : public engine::Component {
 public:
  SafeEvent<const engine::Collision&> OnCollisionEnterEvent;
  SafeEvent<engine::Collider&> OnTriggerEnterEvent;

  void OnCollisionBegin(const engine::Collision& collision) override { OnCollisionEnterEvent.Invoke(collision); }
  void OnTriggerEnter(engine::Collider& other) override { OnTriggerEnterEvent.Invoke(other); }
  COMPONENT(ZeveZuvPlayer, engine::Component)
};

// The rider who touches it climbs it and jumps off its end.
class ZeveZuvRamp : public engine::Component {
 public:
  engine::Ref<engine::Transform> RampStartTransform;  // its foot, tilted as the board is to be
  engine::Ref<engine::Transform> RampEndTransform;    // says how high it gets
  float RampLength = 5;                               // metres along z
  COMPONENT(ZeveZuvRamp, engine::Component)
};

// Touching it loses the level.
class ZeveZuvObstacle : public engine::Component {
  COMPONENT(ZeveZuvObstacle, engine::Component)
};

// The rider: goes forward by itself, and sideways to where the kite is.
class ZeveZuvPlayerController : public engine::Component {
 public:
  enum class MovementStateType { Normal, Ramp, Jump };

  float ForwardSpeed = 3;         // metres per second
  float XTPositionLerpSpeed = 5;  // share of the way to the kite per second
  float XTSnapThreshold = 0.01f;  // share of the whole width
  float OffsetRangeX = 3;         // metres to either side
  engine::Ref<ZeveZuvPlayer> Player;
  engine::Ref<engine::Transform> PlayerTransform;
  engine::Ref<SimpleAnimationController> AnimationController;
  float SpeedScale = 1;  // its parameter Speed

  engine::Ref<engine::Transform> KiteRootTransform;  // kept KiteZOffset metres ahead
  float KiteZOffset = 6;
  engine::Ref<engine::Transform> KiteJumpRootOffsetTransform;  // rises with the rider
  engine::Ref<engine::Transform> KiteOffsetTransform;          // what the player steers
  engine::Ref<engine::Transform> KiteVisualRootTransform;
  engine::Ref<engine::Transform> KiteEndpointRootTransform;  // the end of the line, which leaves with the kite

  engine::Ref<engine::Transform> PlankRootTransform;  // the board
  float PlankRotationLerpFactor = 5;                  // it levels out in the air, by this share per second
  float RampJumpLength = 10;                          // metres from the ramp's end
  float RampJumpHeight = 6.25f;                       // metres above the water, where the curve is 1
  engine::Curve RampJumpCurve = engine::Curve::EaseInOut();
  engine::Ref<engine::Transform> JumpRotationTransform;
  engine::Vector3 JumpRotationAngleOffset{360, 0, 0};  // degrees of the flip
  engine::Curve JumpRotationAngleCurve = engine::Curve::Linear();

  // It turns and leans into its way: degrees per metre sideways, share of the way back per second, degrees at most.
  bool UseSwayRotation = false;
  bool UseSwayYRotation = true;
  engine::Ref<engine::Transform> SwayTransform;
  float SwayRotationPerDistance = 45;
  float SwayReturningRotationLerpFactor = 5;
  float SwayRotationAngleLimit = 45;
  bool UseSwayZRotation = true;
  engine::Ref<engine::Transform> SwayZTransform;
  float SwayZRotationPerDistance = 30;
  float SwayZReturningRotationLerpFactor = 10;
  float SwayZRotationAngleLimit = 45;

  engine::SceneEvent OnExitWater;  // in each step on a ramp
  engine::SceneEvent OnEnterWater;
  SafeEvent<> OnJumpStart;  // it touched a ramp
  SafeEvent<> OnPickup;

  engine::Ref<ZeveZuvKiteController> KiteController;
  float FinishLineZPosition = 0;
  bool CanMove = false;
  MovementStateType CurrentMovementState = MovementStateType::Normal;

  void OnReset() override;
  void OnCreated() override;
  void OnPhysicsStep() override;
  void OnFrame() override;

 private:
  void OnTouched(engine::Collider& other);
  float GetNextX(float x) const;
  float RideOn(float y, float nextZ);  // these three give the next height
  float Climb(float share);
  float Fly(float share);
  void Land();
  void Flip(float share);
  void KeepKiteAhead(float z);
  void LiftKite(float height);
  void Sway(float sideways);

  engine::Ref<engine::Rigidbody> _rigidbody;
  engine::Ref<ZeveZuvRamp> _currentRamp;
  COMPONENT(ZeveZuvPlayerController, engine::Component)
};
