/*
 * Lays out, snaps and scales transforms. The group tools run when their operation is called, and
 * the snapping ones share Snap and refuse a step of 0 through IsNoStep. The beam is measured anew
 * in each physics step, while the camera scale is applied once, on the first frame.
 */
#include "ZidFramework/Components/Placement.h"

#include "Engine/Platform/Log.h"
#include "Engine/Rendering/Camera.h"
#include "ZidFramework/Components/ComponentHelpers.h"
#include "ZidFramework/Core/CameraManager.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

// Snap divides by the step, and with 0 the positions would become NaN.
static bool IsNoStep(float step, const Component& tool) {
  if (step == 0) Log(LogLevel::Error, "Nothing can be snapped to a step of 0", &tool);
  return step == 0;
}
// To the nearest multiple, halves to the even one.
static Vector3 Snap(const Vector3& v, float step) {
  // With a step of 2, both 3 and 5 end at 4: 1.5 and 2.5 steps each round to 2.
  return {Round(v.x / step) * step, Round(v.y / step) * step, Round(v.z / step) * step};
}

DESCRIBE(LocalSpacePositionGroupController, FIELDS(_centerPositionTransform, _localSpaceOffset, _transformList),
         OPERATIONS(Refresh))

void LocalSpacePositionGroupController::Refresh() {
  // Empty entries and those switched off themselves are left out first, so the row closes up
  // without gaps.
  std::vector<Transform*> members;
  for (const Ref<Transform>& transform : _transformList)
    if (transform && transform->GetObject().IsActiveSelf()) members.push_back(transform.Get());
  // Three members have their middle at 1 and, with an offset of 0.3, stand at -0.3, 0 and 0.3 from
  // the centre; four begin at -0.45. The size becomes a float before the subtraction, so an empty
  // list gives no huge number.
  const float middle = (static_cast<float>(members.size()) - 1) / 2;
  const Vector3 start = _centerPositionTransform->GetLocalPosition() - _localSpaceOffset * middle;
  for (std::size_t i = 0; i < members.size(); ++i) members[i]->SetLocalPosition(start + _localSpaceOffset * i);
}

DESCRIBE(PositionChildrenHelper, FIELDS(ReferenceTransform, Offset), OPERATIONS(Align))

void PositionChildrenHelper::OnReset() { FillOwn(*this, ReferenceTransform); }
void PositionChildrenHelper::Align() {
  if (!ReferenceTransform) return;
  // The first child is the anchor and stays. With an offset of 45 along z, the others stand 45, 90
  // and so on from it; fewer than two children leave nothing to do.
  for (int i = 1; i < ReferenceTransform->GetChildCount(); ++i)
    ReferenceTransform->GetChild(i)->SetPosition(ReferenceTransform->GetChild(0)->GetPosition() + Offset * i);
}

DESCRIBE(PositionRoundingSnapHelper,
         FIELDS(RoundingAmount, RoundXPosition, RoundYPosition, RoundZPosition, TransformList),
         OPERATIONS(ApplyRounding))

void PositionRoundingSnapHelper::ApplyRounding() {
  if (IsNoStep(RoundingAmount, *this)) return;
  for (const Ref<Transform>& transform : TransformList) {
    const Vector3 position = transform->GetPosition();
    transform->SetPosition(
        MixAxes(RoundXPosition, RoundYPosition, RoundZPosition, Snap(position, RoundingAmount), position));
  }
}

DESCRIBE(ChangeObjectSpacing, FIELDS(Parent, SpacingFactor, SnapPositionFactor, SnapRotationFactor),
         OPERATIONS(ExecuteSpacing, ExecuteSnapPosition, ExecuteSnapRotation))

void ChangeObjectSpacing::ExecuteSpacing() {
  // The corner takes the lowest value on each axis separately, so there need not be a child on it.
  // It has to be complete before the first child moves. Children at x 1, 2 and 4 with a factor of
  // 2.5 go to 1, 3.5 and 8.5, and running it again spreads them further.
  Vector3 corner = Vector3::One * Infinity;
  for (const Transform* child : Parent->GetChildren()) corner = Min(corner, child->GetPosition());
  for (Transform* child : Parent->GetChildren())
    child->SetPosition(corner + (child->GetPosition() - corner) * SpacingFactor);
}
void ChangeObjectSpacing::ExecuteSnapPosition() {
  if (IsNoStep(SnapPositionFactor, *this)) return;
  for (Transform* child : Parent->GetChildren()) child->SetPosition(Snap(child->GetPosition(), SnapPositionFactor));
}
void ChangeObjectSpacing::ExecuteSnapRotation() {
  if (IsNoStep(SnapRotationFactor, *this)) return;
  // Each Euler angle is snapped on its own: at 15 degrees, 50 becomes 45 and 53 becomes 60.
  for (Transform* child : Parent->GetChildren()) child->SetEuler(Snap(child->GetEuler(), SnapRotationFactor));
}

DESCRIBE(ScaleObjectRaycastWorld,
         FIELDS(UseEditMode, MaxDrawDistance, InvertPointOrder, CastTransform, ScaleTransform, Mask, MaxCastDistance,
                TriggerQueryMode, CastDistanceLengthScale, CastDistanceLengthOffset),
         OPERATIONS(CustomUpdate))

void ScaleObjectRaycastWorld::OnReset() {
  FillOwn(*this, CastTransform);
  FillOwn(*this, ScaleTransform);
}
void ScaleObjectRaycastWorld::CustomUpdate() {
  const Hit hit = Physics::Raycast({CastTransform->GetPosition(), CastTransform->GetForward()}, MaxCastDistance, Mask,
                                   TriggerQueryMode);
  Vector3 scale = ScaleTransform->GetLocalScale();
  // A hit at 4 with a length scale of 0.5 and an offset of 1 gives 3. Without a hit, the maximum
  // is taken as it is, with neither scale nor offset.
  scale.z = hit ? CastDistanceLengthScale * hit.Distance + CastDistanceLengthOffset : MaxCastDistance;
  ScaleTransform->SetLocalScale(scale);
}

DESCRIBE(ScaleTransformByCameraOrthoSize, FIELDS(TransformToScale, ReferenceOrthoSizeForDefaultScale))

void ScaleTransformByCameraOrthoSize::OnFirstFrame() {
  if (ReferenceOrthoSizeForDefaultScale == 0)
    return Log(LogLevel::Error, "ReferenceOrthoSizeForDefaultScale must not be 0", this);
  const float size = CameraManager::Instance->Camera->OrthographicSize;
  // Multiplies the scale it already has, so a second run would enlarge it again. A camera size of
  // 30 against a reference of 20 makes it 1.5 times as large; later zooming isn't followed.
  TransformToScale->SetLocalScale(TransformToScale->GetLocalScale() * (size / ReferenceOrthoSizeForDefaultScale));
}
