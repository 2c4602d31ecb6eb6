#pragma once

#include <optional>

#include "Engine/Animation/Animator.h"
#include "Engine/Math/Curve.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Scene/SceneEvent.h"

// The character. While this is enabled it slides on and reaches for the rails; once it falls, physics has it.
class DovAreRirozPlayerController : public engine::Component {
 public:
  using Chain = std::vector<engine::Ref<engine::Transform>>;  // upper arm, forearm, hand; they point along their up

  engine::Ref<engine::Transform> HipTransform;
  engine::Ref<engine::Animator> Animator;
  engine::Ref<engine::Rigidbody> Rigidbody;
  float Speed = 5;  // metres per second
  Chain LeftHandChain, RightHandChain;
  float HandTargetMoveSpeed = 1;  // metres per second
  engine::SceneEvent OnFallStart;
  engine::SceneEvent OnHitGround;

  float TargetXPosition = 0;
  engine::Vector3 LeftHandTargetPosition, LeftHandPosition;
  engine::Vector3 RightHandTargetPosition, RightHandPosition;
  bool DidHitGround = false;

  void FallDown();
  void HitGround();
  void SetYPosition(float y) { _nextY = y; }  // with the next step's move: one between steps would make it judder
  static void ApplyTargetToChain(const Chain& chain, const engine::Vector3& target,
                                 float hint);  // hint: the elbow's side
  static float SolveAngleUsingCosineRule(float anglesSide, float otherSide1, float otherSide2);  // degrees

  void OnPhysicsStep() override;
  void OnLateFrame() override;

 private:
  void Reach(const Chain& chain, engine::Vector3& hand, const engine::Vector3& target, float hint) const;

  std::optional<float> _nextY;
  COMPONENT(DovAreRirozPlayerController, engine::Component)
};

// Counts how far the fallen body has rolled, and then stands it up.
class DovAreRirozPlayerRotationController : public engine::Component {
 public:
  engine::Ref<engine::Rigidbody> Rigidbody;
  engine::Ref<engine::Animator> Animator;
  float XRotationThreshold = 720;  // degrees
  bool IsAccumulatingXRotationOffset = false;
  float XRotationCurrent = 0;
  engine::SceneEvent OnStopRotation;
  float ThresholdAngleToCorrectRotation = 500;  // degrees
  engine::SceneEvent OnCorrectRotation;
  engine::Ref<engine::Transform> HipsTransform;  // the pose in which it stops, all local
  engine::Vector3 HipsRotation{-20, 172.699f, 0};
  engine::Ref<engine::Transform> ArmatureTransform;
  engine::Vector3 ArmaturePosition{-20, 172.699f, 0};

  void StartTracking();
  void OnPhysicsStep() override;

 private:
  void Freeze();

  engine::Quaternion _lastRotation;
  COMPONENT(DovAreRirozPlayerRotationController, engine::Component)
};

// Brakes a body more and more.
class DovAreRirozIncreaseDragController : public engine::Component {
 public:
  engine::Ref<engine::Rigidbody> Rigidbody;
  float StartDrag = 1;
  float EndDrag = 5;
  float EndDragTime = 1;  // seconds
  engine::Curve DragCurve = engine::Curve::EaseInOut();

  void StartIncreasingDrag() { StartRoutine(CRT()); }
  void StopIncreasingDrag() { StopRoutines("CRT"); }

 private:
  engine::Routine CRT();
  COMPONENT(DovAreRirozIncreaseDragController, engine::Component)
};
