/*
 * Makes transforms follow, overlay or face other things, anew in each step. The update method that
 * a component uses sets when it reads its source: in the frame, late in it, or in a physics step.
 * A late one sees what moved earlier in the same frame, while an earlier one may lag behind by a
 * frame. The first group copies or projects positions and rotations; the second computes a
 * rotation from the direction between two points.
 */
#include "ZidFramework/Components/TransformFollowers.h"

#include "Engine/Physics/Rigidbody.h"
#include "Engine/Rendering/Camera.h"
#include "ZidFramework/Components/ComponentHelpers.h"
#include "ZidFramework/Core/CameraManager.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

// ----------------------------------------------------------------------------------------------------- to the place of

DESCRIBE(SyncTransformController, FIELDS(Source, Target, SyncPosition, SyncRotation))

void SyncTransformController::OnFrame() {
  // Both ends may be missing, and then nothing moves. The copied values are world values, so the
  // two may have different parents.
  if (!Source || !Target) return;
  if (SyncPosition) Target->SetPosition(Source->GetPosition());
  if (SyncRotation) Target->SetRotation(Source->GetRotation());
}

DESCRIBE(LateUpdateSyncTransformRotateController, FIELDS(Source, Target, UpdateRotation, UpdatePosition, IsLocal))

void LateUpdateSyncTransformRotateController::OnLateFrame() {
  // With IsLocal the numbers are copied as they stand within each parent: a source at local (1, 0,
  // 0) puts the target at (1, 0, 0) under its own parent, wherever that is.
  if (UpdateRotation) Turn(*Target, IsLocal, RotationOf(*Source, IsLocal));
  if (UpdatePosition) Place(*Target, IsLocal, PositionOf(*Source, IsLocal));
}

DESCRIBE(CopyTransformPositionAndRotation, FIELDS(_transform))

void CopyTransformPositionAndRotation::OnLateFrame() {
  GetTransform().SetPositionAndRotation(_transform->GetPosition(), _transform->GetRotation());
}

DESCRIBE(TransformFollowRigidbody, FIELDS(MyTransform, RBTarget, CurrentFollowAxes))

void TransformFollowRigidbody::OnReset() { FillOwn(*this, MyTransform); }
void TransformFollowRigidbody::OnPhysicsStep() {
  using enum FollowAxes;
  // True if the chosen mode is one of those listed, so each call below lists the modes that
  // contain its axis. With XZ, a body at (1, 2, 3) and a transform at (7, 8, 9), the result is (1,
  // 8, 3).
  const auto isOneOf = [this](auto... axes) { return ((CurrentFollowAxes == axes) || ...); };
  MyTransform->SetPosition(MixAxes(isOneOf(X, XY, XZ, XYZ), isOneOf(Y, XY, YZ, XYZ), isOneOf(Z, XZ, YZ, XYZ),
                                   RBTarget->GetPosition(), MyTransform->GetPosition()));
}

DESCRIBE(TransformFollowInScreenSpace, FIELDS(TransformToFollow, TransformScreenSpace, CurrentFollowMode),
         OPERATIONS(Apply))

void TransformFollowInScreenSpace::Apply() {
  // Asks the manager each time, so a change of its camera takes effect at the next call.
  TransformScreenSpace->SetPosition(CameraManager::Instance->Camera->WorldToScreen(TransformToFollow->GetPosition()));
}
void TransformFollowInScreenSpace::OnFrame() {
  if (CurrentFollowMode == FollowMode::Normal) Apply();
}
void TransformFollowInScreenSpace::OnLateFrame() {
  if (CurrentFollowMode == FollowMode::Late) Apply();
}
void TransformFollowInScreenSpace::OnPhysicsStep() {
  if (CurrentFollowMode == FollowMode::Fixed) Apply();
}

DESCRIBE(WorldToScreenPointPositionController, FIELDS(SourceTransform, TargetTransform, Camera, CurrentUpdateType),
         OPERATIONS(CustomUpdate))

void WorldToScreenPointPositionController::CustomUpdate() {
  // Stored in the field, so the camera found first stays in use even if the manager changes to
  // another.
  if (!Camera) Camera = CameraManager::Instance->Camera;
  if (SourceTransform && TargetTransform)
    TargetTransform->SetPosition(Camera->WorldToScreen(SourceTransform->GetPosition()));
}
void WorldToScreenPointPositionController::OnFrame() {
  // The three update methods all run, but only the one that matches the field acts; otherwise the
  // position would be set several times a frame.
  if (CurrentUpdateType == UpdateType::Normal) CustomUpdate();
}
void WorldToScreenPointPositionController::OnLateFrame() {
  if (CurrentUpdateType == UpdateType::Late) CustomUpdate();
}
void WorldToScreenPointPositionController::OnPhysicsStep() {
  if (CurrentUpdateType == UpdateType::Fixed) CustomUpdate();
}

// ---------------------------------------------------------------------------------------------------------- towards it

DESCRIBE(LookRotationToTarget, FIELDS(AlignmentAxis, CustomAxis, SourceTransform, TargetTransform, RotationOffset))

void LookRotationToTarget::OnFrame() {
  if (!SourceTransform || !TargetTransform) return;
  // The order must match the enum, whose value is the index.
  const Vector3 axes[] = {Vector3::Right, Vector3::Up, Vector3::Forward, CustomAxis};
  const Vector3 axis = axes[static_cast<int>(AlignmentAxis)];
  const Vector3 way = ProjectOnPlane(TargetTransform->GetPosition() - SourceTransform->GetPosition(), axis);
  // Only a step in the calculation: the world rotation is set so that the engine gives it back
  // relative to the parent. The last line then replaces it by a turn about local z alone.
  SourceTransform->SetRotation(Quaternion::LookRotation(way, axis));
  float angle = SourceTransform->GetLocalEuler().z;
  if (axis == Vector3::Forward) {  // this angle would only tell right from left then
    // The angle of the direction in the parent's plane. For a target to the right it is 0, so
    // angle is 90; with an offset of 90 the thing turns by 180, and its left side points right.
    const Vector3 ahead = SourceTransform->GetLocalRotation() * Vector3::Forward;
    angle = std::atan2(ahead.y, ahead.x) * Degrees + 90;
  }
  SourceTransform->SetLocalEuler({0, 0, angle + RotationOffset});
}

DESCRIBE(CustomBillboardController, FIELDS(_myTransform, _targetTransform, _yScale, _minXAngle))

void CustomBillboardController::OnReset() { FillOwn(*this, _myTransform); }
void CustomBillboardController::OnLateFrame() {
  if (!_myTransform || !_targetTransform) return;
  // Scales the height in the world, not the height above this thing: with 0 a target at (0, 10, 5)
  // counts as (0, 0, 5).
  const Vector3 target = Scale(_targetTransform->GetPosition(), {1, _yScale, 1});
  _debugEulerAngles = Quaternion::LookRotation(target - _myTransform->GetPosition()).GetEuler();
  // Angles that look up run down from 360, so the larger one is the flatter: 320, up by 40,
  // becomes 330, while 350 stays. The field keeps the angle before the limit.
  _myTransform->SetEuler({std::max(_minXAngle, _debugEulerAngles.x), _debugEulerAngles.y, _debugEulerAngles.z});
}

DESCRIBE(TwoHandGrabController,
         FIELDS(IsUsed, TargetTransform, LeftRootTransform, LeftTipTransform, LeftLocalOffset, LeftRootForwardAxis,
                LeftLocalRotationAddition, RightRootTransform, RightTipTransform, RightLocalOffset,
                RightRootForwardAxis, RightLocalRotationAddition))

Vector3 TwoHandGrabController::GetVectorFromAxis(Axis axis) {
  switch (axis) {
    case Axis::pX:
      return Vector3::Right;
    case Axis::pY:
      return Vector3::Up;
    case Axis::mX:
      return Vector3::Left;
    case Axis::mY:
      return Vector3::Down;
    case Axis::mZ:
      return Vector3::Back;
    default:
      return Vector3::Forward;
  }
}

void TwoHandGrabController::OnLateFrame() {
  if (!IsUsed) return;
  Point(*LeftRootTransform, LeftLocalOffset, LeftRootForwardAxis, LeftLocalRotationAddition);
  Point(*RightRootTransform, RightLocalOffset, RightRootForwardAxis, RightLocalRotationAddition);
}

void TwoHandGrabController::Point(Transform& root, const Vector3& localOffset, Axis forwardAxis,
                                  const Vector3& addition) const {
  // From the arm's root to the grip point, which is given in the target's space and so moves and
  // turns with it.
  const Vector3 way = TargetTransform->ToWorldPoint(localOffset) - root.GetPosition();
  // Applied before the look rotation, as it stands on the right of the product. With mX, the arm's
  // left axis is first turned to forward, and then from forward to the way.
  const Quaternion fix = Quaternion::FromTo(GetVectorFromAxis(forwardAxis), Vector3::Forward);
  root.SetRotation(Quaternion::LookRotation(way) * fix);
  // Must come after SetRotation, which would wipe it out. As that starts afresh each time, the
  // addition doesn't pile up over the frames.
  root.Rotate(addition);
}
