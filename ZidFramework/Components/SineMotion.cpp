/*
 * Swings transforms and bodies about a rest pose. Enabling a component notes that pose; each later
 * frame or physics step places the target anew at the pose plus an offset read from the wave. As
 * nothing is built on the previous step's pose, rounding can't make the target drift, but whatever
 * else moves it meanwhile is overwritten. Enabling has to come before the first step, because it
 * also settles the phase where that depends on the place.
 */
#include "ZidFramework/Components/SineMotion.h"

#include "Engine/Physics/Rigidbody.h"
#include "Engine/Rendering/Lines.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Components/ComponentHelpers.h"

using namespace engine;

DESCRIBE(SineMotion, FIELDS(Period, UsePositionBasedTimeOffset, PositionBasedTimeOffset, TimeOffset))

void SineMotion::TakeTimeOffset(const Vector3& position) {
  // With the switch off, TimeOffset keeps the value it was given; with it on, that value is
  // replaced at each enabling.
  if (UsePositionBasedTimeOffset) TimeOffset = TimeOffsetAt(position, PositionBasedTimeOffset);
}
// The offset is in seconds and is added before the multiplication, so it shifts a quick wave by
// more of a swing: 0.25 is a quarter at Period 1 and half at Period 2.
float SineMotion::Wave(double time) const { return SineWave(Period * (time + TimeOffset)); }

// ------------------------------------------------------------------------------------------------------- along an axis

DESCRIBE(SineAxisPosition,
         FIELDS(TargetTransform, Axis, MinOffset, MaxOffset, UseLocalPosition, UseLocalDirection, ResetOnDisable))

void SineAxisPosition::OnReset() { FillOwn(*this, TargetTransform); }
void SineAxisPosition::OnEnabled() {
  InitialPosition = PositionOf(*TargetTransform, UseLocalPosition);
  TakeTimeOffset(InitialPosition);
  // Turned once here, so a target that turns later still keeps to its path.
  CurrentAxis = UseLocalDirection ? TargetTransform->ToWorldDirection(Axis) : Axis;
}
void SineAxisPosition::OnFrame() {
  // With offsets 0 and 5, a wave of 0.5 gives 2.5; an axis of length 2 makes that 5 units.
  const float offset = Lerp(MinOffset, MaxOffset, Wave(Time::Now));
  Place(*TargetTransform, UseLocalPosition, InitialPosition + CurrentAxis * offset);
}
void SineAxisPosition::OnDisabled() {
  if (ResetOnDisable) Place(*TargetTransform, UseLocalPosition, InitialPosition);
}
void SineAxisPosition::OnDrawLines() {
  const Vector3 position = TargetTransform->GetPosition();
  Lines::Line(position + Axis * MinOffset, position + Axis * MaxOffset);
}

// ------------------------------------------------------------------------------------------------------- about an axis

DESCRIBE(SineAxisRotation, FIELDS(Axis, TargetTransform, InitialAngle, AngleRange, CacheInitialRotationOnEnable,
                                  InitialRotation, ResetOnDisable))

void SineAxisRotation::OnReset() { FillOwn(*this, TargetTransform); }
void SineAxisRotation::OnEnabled() {
  TakeTimeOffset(TargetTransform->GetPosition());
  if (CacheInitialRotationOnEnable) InitialRotation = TargetTransform->GetLocalEuler();
}
void SineAxisRotation::OnFrame() {
  const float angle = InitialAngle + Lerp(AngleRange.x, AngleRange.y, Wave(Time::Now));
  // Euler angles are added, not rotations combined: about z, a wave of 0.5 in -45 to 45 with
  // InitialAngle 10 gives 10 degrees, and an InitialRotation of (0, 90, 0) makes it (0, 90, 10).
  TargetTransform->SetLocalEuler(Quaternion::AngleAxis(angle, Axis).GetEuler() + InitialRotation);
}
void SineAxisRotation::OnDisabled() {
  if (ResetOnDisable) TargetTransform->SetLocalEuler(InitialRotation);
}

// ------------------------------------------------------------------------------------------------------ through a body

DESCRIBE(SinePositionPhysics,
         FIELDS(_rigidbody, _transform, UseTransform, Axis, IsOffsetAbsolute, MinOffset, MaxOffset))

void SinePositionPhysics::OnReset() { FillOwn(*this, _rigidbody); }
void SinePositionPhysics::OnEnabled() {
  // Read from the body even when the transform is the one moved, so _rigidbody has to be set
  // either way.
  InitialPosition = _rigidbody->GetPosition();
  // With Axis (1, 0, 0) a body at (7, 2, 3) gets the rest position (0, 2, 3), and offsets 0 to 5
  // are then world x.
  if (IsOffsetAbsolute)
    for (int axis = 0; axis < 3; ++axis)
      if (Axis[axis] != 0) InitialPosition[axis] = 0;
  // Taken after the zeroing, so bodies that differ only along their axis stay in step.
  TakeTimeOffset(InitialPosition);
}
Vector3 SinePositionPhysics::GetWantedPosition() const {
  return InitialPosition + Axis * Lerp(MinOffset, MaxOffset, Wave(Time::Now));
}
void SinePositionPhysics::OnFrame() {
  if (UseTransform) _transform->SetPosition(GetWantedPosition());
}
void SinePositionPhysics::OnPhysicsStep() {
  if (!UseTransform) _rigidbody->MovePosition(GetWantedPosition());
}

// --------------------------------------------------------------------------------------------------------- up and down

DESCRIBE(SineUpDown,
         FIELDS(TargetTransform, PositionOffset, MinYOffset, MaxYOffset, UseLocalPosition, CachePositionOnlyOnce,
                OnDisableReset, UseLocalTimeAccumulation),
         OPERATIONS(CustomReset, ResetAndDisable, ExternalComponentReset))

void SineUpDown::OnReset() { FillOwn(*this, TargetTransform); }
void SineUpDown::OnEnabled() {
  _localTime = 0;
  // Taken anew each time, the rest position follows the target: disabled 3 up without a reset, it
  // would next swing from 3 to 8 instead of 0 to 5.
  if (!CachePositionOnlyOnce || !_didCachePosition) {
    _didCachePosition = true;
    InitialPosition = PositionOf(*TargetTransform, UseLocalPosition);
  }
  TakeTimeOffset(InitialPosition);
}
void SineUpDown::OnFrame() {
  _localTime += Time::Step;
  const float height = Lerp(MinYOffset, MaxYOffset, Wave(UseLocalTimeAccumulation ? _localTime : Time::Now));
  Place(*TargetTransform, UseLocalPosition, PositionOffset + InitialPosition + Vector3(0, height, 0));
}
void SineUpDown::OnDisabled() {
  if (OnDisableReset) CustomReset();
}
void SineUpDown::CustomReset() { Place(*TargetTransform, UseLocalPosition, PositionOffset + InitialPosition); }
void SineUpDown::ResetAndDisable() {
  // A disabled one leaves its target alone; an enabled one goes back to rest even when
  // OnDisableReset is off.
  if (!IsEnabled()) return;
  CustomReset();
  SetEnabled(false);
}
void SineUpDown::OnDrawLines() {
  if (!TargetTransform) return;
  const Vector3 position = TargetTransform->GetPosition();
  Lines::Line(position + Vector3::Up * MinYOffset, position + Vector3::Up * MaxYOffset);
}

DESCRIBE(SineUpDownPhysics, FIELDS(RB, MinYOffset, MaxYOffset, Period, ResetPositionOnDisable))

void SineUpDownPhysics::OnReset() { FillOwn(*this, RB); }
void SineUpDownPhysics::OnEnabled() { InitialPosition = RB->GetPosition(); }
void SineUpDownPhysics::OnPhysicsStep() {
  // No offset enters, so lifts of equal Period are at the same share of their range, whenever each
  // was enabled.
  const float height = Lerp(MinYOffset, MaxYOffset, SineWave(Period * Time::Now));
  RB->MovePosition(InitialPosition + Vector3(0, height, 0));
}
void SineUpDownPhysics::OnDisabled() {
  if (ResetPositionOnDisable) RB->SetPosition(InitialPosition);
}
void SineUpDownPhysics::OnDrawLines() {
  const Vector3 position = RB->GetPosition();
  Lines::Line(position + Vector3::Up * MinYOffset, position + Vector3::Up * MaxYOffset);
}
