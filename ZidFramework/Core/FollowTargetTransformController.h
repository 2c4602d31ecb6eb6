#pragma once

#include "Engine/Math/Curve.h"
#include "Engine/Math/Vector.h"
#include "ZidFramework/Core/GameplayBehaviours.h"

// Makes a camera, or anything else, follow a target: on some axes, smoothly or at once, perhaps never back.
class FollowTargetTransformController : public GameplayBehaviourBaseUpdateable {
 public:
  enum class FollowType { AllAxes, YZ, Z, Y, X, XZ, XY };  // the other axes stay as they are

  float CameraFollowLerpSpeed = 10;                // share of the way per second
  engine::Ref<engine::Transform> CameraTransform;  // what is moved
  bool UseLateUpdate = true;                       // off: in physics steps
  bool IsInstant = false;
  bool UsePositionOffset = false;
  engine::Vector3 PositionOffset;
  bool UseRotationFollow = false;
  engine::Ref<engine::Transform> RotationFollowTransform;  // what is turned like the target
  engine::Vector3 RotationFollowAngleOffset{60, 0, 0};     // degrees
  engine::Vector3 CorrectRotation;                         // degrees, see ApplyRotationCorrection
  float CorrectRotationTime = 1;                           // seconds
  engine::Curve CorrectRotationCurve = engine::Curve::EaseInOut();
  FollowType FollowMode = FollowType::AllAxes;
  bool CanMoveBackInX = true;
  bool CanMoveBackInY = true;
  bool CanMoveBackInZ = true;
  engine::Vector3 MaxPositionReached;

  const engine::Ref<engine::Transform>& GetTarget() const { return _target; }
  void SetTarget(const engine::Ref<engine::Transform>& target);

  void Apply(bool isInstant);
  void ApplyInstant() { Apply(true); }
  void UpdatePosition();
  void ApplyRotationCorrection();  // turns RotationFollowTransform to CorrectRotation

  void Setup() override;
  void Stop() override;
  void CustomUpdate() override {}
  void OnPhysicsStep() override;
  void OnLateFrame() override;

 private:
  engine::Routine CorrectRotationCRT();

  engine::Ref<engine::Transform> _target;
  COMPONENT(FollowTargetTransformController, GameplayBehaviourBaseUpdateable)
};
