/*
 * Steers a kite by stick or by drag and draws the line to it. In each update the input becomes a
 * wanted local offset, which is clamped, used to tilt the kite and then fitted by Place to a
 * rectangle, an arc or a fixed distance from the rider. OnFrame turns the tilt back bit by bit.
 * The line takes its two ends from the transforms and has a later order, so that it sees the
 * kite's new place.
 */
#include "Games/ZeveZuv/ZeveZuvKite.h"

#include "Engine/Platform/Screen.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Core/PrimaryPointer.h"

using namespace engine;

namespace {

// Of a circle above its middle, so far to the side; 0 beyond it.
float HeightOnCircle(float radius, float sideways) {
  // A radius of 5 and 3 to the side give the root of 25 - 9, which is 4. The max keeps a negative
  // number out of the root, which would give NaN.
  return std::sqrt(std::max(0.f, radius * radius - sideways * sideways));
}

}  // namespace

DESCRIBE(ZeveZuvKiteController,
         FIELDS(JoystickInput, MoveMode, MoveSpeed, ScreenWidthPercentageToFullDistance, PositioningMode, OffsetRange,
                CircleUpperArcYScale, InitialPlayerKiteXYDistance, UseSwayRotation, SwayRotationZPerDistance,
                SwayReturningRotationLerpFactor, PlayerTransform, KiteTransform, KiteVisualRootTransform))

void ZeveZuvKiteController::OnCreated() {
  if (JoystickInput) JoystickInput->OnJoystickDeltaChanged.AddListener({this, &Self::Move});
}

// Kept until the next event, so a stick held still goes on moving the kite.
void ZeveZuvKiteController::Move(Vector2 delta) { _direction = delta; }

void ZeveZuvKiteController::Setup() {
  Super::Setup();
  _press.reset();
  // The top of the arc, the same height that Place gives for an x of 0.
  if (PositioningMode == PositioningType::CircleUpperArc)
    KiteTransform->SetLocalPosition({0, OffsetRange.x * CircleUpperArcYScale, 0});
}

void ZeveZuvKiteController::CustomUpdate() {
  const std::optional<Vector3> wanted = MoveMode == MoveType::InstantPressedOffset ? FollowDrag() : FollowStick();
  if (!wanted) return;
  const Vector3 offset(Clamp(wanted->x, -OffsetRange.x, OffsetRange.x), Clamp(wanted->y, -OffsetRange.y, OffsetRange.y),
                       wanted->z);
  if (UseSwayRotation && KiteVisualRootTransform) {
    // Needs the old position, so it comes before Place. Going from x 1 to 1.5 at 20 degrees per
    // unit rolls the kite by -10. The offset is clamped by now, so pushing on at the edge adds no
    // roll.
    const float roll = (KiteTransform->GetLocalPosition().x - offset.x) * SwayRotationZPerDistance;
    KiteVisualRootTransform->SetLocalRotation(KiteVisualRootTransform->GetLocalRotation() *
                                              Quaternion::Euler(0, 0, roll));
  }
  Place(offset);
}

std::optional<Vector3> ZeveZuvKiteController::FollowStick() const {
  // No value means that the kite stays where the stick left it and does not return to the middle.
  if (_direction == Vector2::Zero) return {};
  const Vector3 push(-_direction.x, _direction.y, 0);
  // Here the stick gives the place itself, as a share of OffsetRange; otherwise it gives a speed
  // that is added to the present place.
  if (MoveMode == MoveType::JoystickInstant) return Scale(push, Vector3(OffsetRange));
  return KiteTransform->GetLocalPosition() + push * (MoveSpeed * Time::Step);
}

Vector3 ZeveZuvKiteController::FollowDrag() {
  const Vector3 here = KiteTransform->GetLocalPosition();
  if (!PrimaryPointer::IsHeld()) {
    _press.reset();
    return here;
  }
  // The second condition catches a pointer that was already down when the updates began, so the
  // drag starts from here without a jump.
  if (PrimaryPointer::IsPressed() || !_press) _press = Press{here, PrimaryPointer::GetPosition()};
  // On a screen of 1080 pixels a setting of 0.5 makes 540 pixels a full drag, so 270 move the kite
  // by half of OffsetRange. Height is measured by the width too, and the max prevents a division
  // by zero.
  const float fullDrag = std::max(ScreenWidthPercentageToFullDistance * static_cast<float>(Screen::Width), 1.f);
  const Vector2 drag = (PrimaryPointer::GetPosition() - _press->Pointer) / fullDrag;
  return _press->Kite + Vector3(drag.x * OffsetRange.x, drag.y * OffsetRange.y, 0);
}

void ZeveZuvKiteController::Place(const Vector3& offset) {
  switch (PositioningMode) {
    case PositioningType::Rectangle:
      return KiteTransform->SetLocalPosition(offset);
    case PositioningType::CircleUpperArc:
      return KiteTransform->SetLocalPosition(
          {offset.x, HeightOnCircle(OffsetRange.x, offset.x) * CircleUpperArcYScale, offset.z});
    case PositioningType::ConstantDistance:
      // The local step is added to the world position, which holds as long as the parent is
      // neither turned nor scaled. The wanted height is then replaced: at a distance of 5 and 3 to
      // the side of the rider, the kite is 4 above.
      const Vector3 kite = KiteTransform->GetPosition() + (offset - KiteTransform->GetLocalPosition());
      const Vector3 rider = PlayerTransform->GetPosition();
      return KiteTransform->SetPosition(
          {kite.x, rider.y + HeightOnCircle(InitialPlayerKiteXYDistance, kite.x - rider.x), kite.z});
  }
}

void ZeveZuvKiteController::OnFrame() {
  Super::OnFrame();
  if (!UseSwayRotation || !KiteVisualRootTransform) return;
  // Takes a share of the tilt that is left: a step of 0.02 s and a factor of 5 remove a tenth in a
  // frame, so it fades quickly at first and then slowly.
  KiteVisualRootTransform->SetRotation(Slerp(KiteVisualRootTransform->GetRotation(), Quaternion::Identity,
                                             Time::Step * SwayReturningRotationLerpFactor));
}

// ------------------------------------------------------------------------------------------------------------ the line

// After the kite has moved.
DESCRIBE(ZeveZuvLineRendererController,
         FIELDS(LR, MyTransform, StartPoint, EndPoint, UseWorldSpaceTransformValues, CanChangeLREnabled), ORDER(10))

void ZeveZuvLineRendererController::UpdatePoints() {
  if (!LR || !MyTransform || !StartPoint || !EndPoint) return;
  // Just the position is taken off, so points relative to MyTransform do not allow for its
  // rotation or scale.
  const Vector3 origin = UseWorldSpaceTransformValues ? Vector3::Zero : MyTransform->GetPosition();
  LR->SetPointCount(2);
  LR->SetPoint(0, StartPoint->GetPosition() - origin);
  LR->SetPoint(1, EndPoint->GetPosition() - origin);
}

void ZeveZuvLineRendererController::OnEnabled() {
  if (!CanChangeLREnabled || !LR) return;
  // Before the line is shown, or it could appear for a moment with old points.
  UpdatePoints();
  LR->SetEnabled(true);
}

void ZeveZuvLineRendererController::OnDisabled() {
  if (!CanChangeLREnabled || !LR) return;
  LR->SetEnabled(false);
  // Two points at zero replace the old ends, so no earlier line is left in the renderer.
  LR->SetPoints(std::vector<Vector3>(2));
}
