/*
 * Moves one transform after a target and, if asked, turns another like it. The physics step or the
 * late frame leads to Apply, as UseLateUpdate chooses. Apply offsets the target's position, leaves
 * alone the axes outside FollowMode and holds those that may not go back; MaxPositionReached
 * carries that limit from call to call. Turning to a fixed angle is a separate routine, which ends
 * with Stop.
 */
#include "ZidFramework/Core/FollowTargetTransformController.h"

#include "ZidFramework/Core/OverTime.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

DESCRIBE(FollowTargetTransformController,
         FIELDS(CameraFollowLerpSpeed, _target, CameraTransform, UseLateUpdate, IsInstant, UsePositionOffset,
                PositionOffset, UseRotationFollow, RotationFollowTransform, RotationFollowAngleOffset, CorrectRotation,
                CorrectRotationTime, CorrectRotationCurve, FollowMode, CanMoveBackInX, CanMoveBackInY, CanMoveBackInZ),
         OPERATIONS(SetTarget, ApplyInstant, ApplyRotationCorrection))

void FollowTargetTransformController::SetTarget(const Ref<Transform>& target) {
  _target = target;
  // The limit starts anew here; else a target that stands behind the old maximum would not be
  // followed on axes that can't move back.
  if (_target) MaxPositionReached = _target->GetPosition();
}

void FollowTargetTransformController::OnPhysicsStep() {
  if (!UseLateUpdate) UpdatePosition();
}

void FollowTargetTransformController::OnLateFrame() {
  if (UseLateUpdate) UpdatePosition();
}

void FollowTargetTransformController::UpdatePosition() {
  // With IsSelfUpdating on, it follows outside play too.
  if (IsSelfUpdating || IsUpdatingInGameplay()) Apply(IsInstant);
}

void FollowTargetTransformController::Apply(bool isInstant) {
  if (!_target) return;
  const Vector3 current = CameraTransform->GetPosition();
  Vector3 wanted = _target->GetPosition();
  if (UsePositionOffset) wanted += PositionOffset;

  using enum FollowType;
  const auto isOneOf = [this](auto... modes) { return ((FollowMode == modes) || ...); };
  wanted = MixAxes(!isOneOf(YZ, Z, Y), !isOneOf(Z, X, XZ), !isOneOf(Y, X, XY), wanted, current);

  const Vector3 farthest = Max(MaxPositionReached, wanted);
  // With CanMoveBackInX off and a maximum of 5, a wanted 3 becomes 5, while a wanted 7 stays 7 and
  // is the new maximum.
  MaxPositionReached = MixAxes(CanMoveBackInX, CanMoveBackInY, CanMoveBackInZ, MaxPositionReached, farthest);
  wanted = MixAxes(CanMoveBackInX, CanMoveBackInY, CanMoveBackInZ, wanted, farthest);

  // Speed 10 and a step of 0.02 cover 0.2 of the remaining way, so the movement slows down as it
  // arrives.
  CameraTransform->SetPosition(isInstant ? wanted : Lerp(current, wanted, CameraFollowLerpSpeed * Time::Step));
  if (UseRotationFollow)
    RotationFollowTransform->SetRotation(_target->GetRotation() * Quaternion::Euler(RotationFollowAngleOffset));
}

void FollowTargetTransformController::Setup() {
  Super::Setup();
  if (_target) CameraTransform->SetPosition(_target->GetPosition());
}

void FollowTargetTransformController::Stop() {
  Super::Stop();
  StopRoutines("CorrectRotationCRT");
}

void FollowTargetTransformController::ApplyRotationCorrection() { StartRoutine(CorrectRotationCRT()); }

Routine FollowTargetTransformController::CorrectRotationCRT() {
  const Quaternion start = RotationFollowTransform->GetRotation();
  const Quaternion end = Quaternion::Euler(CorrectRotation);
  co_await OverTime(CorrectRotationTime, [&](float t) {
    RotationFollowTransform->SetRotation(Slerp(start, end, CorrectRotationCurve.Evaluate(t)));
  });
  // Ends exactly on the angle, whatever the curve gives last.
  RotationFollowTransform->SetRotation(end);
}
