/*
 * Moves, turns and scales transforms, mostly through routines that read a curve moment by moment
 * and write the outcome straight into the transform. Enabling a component or calling its public
 * method starts the routine, and StopRoutines ends it by name. That name is a plain string, so it
 * must change along with the method. TwoPhaseScaleTween, RepeatableScaleTween and
 * RestartableScaleTween stop their former run before a new one, as two runs would overwrite each
 * other's scale. TargetScaleAnimation has no routine and works frame by frame.
 */
#include "ZidFramework/Effects/TransformTweens.h"

#include "ZidFramework/Components/ComponentHelpers.h"
#include "ZidFramework/Core/OverTime.h"

using namespace engine;

// ------------------------------------------------------------------------------------------------------ there and back

DESCRIBE(TweenAxisPositionDelayed,
         FIELDS(TargetTransform, Axis, Offset, Curve, DurationForward, DurationForwardWait, DurationBackward,
                DurationBackwardWait, UseLocalPosition, UseLocalDirection, ResetOnDisable),
         OPERATIONS(SetPosition))

void TweenAxisPositionDelayed::OnReset() { FillOwn(*this, TargetTransform); }
void TweenAxisPositionDelayed::SetPosition(const Vector3& position) {
  Place(*TargetTransform, UseLocalPosition, position);
}

void TweenAxisPositionDelayed::OnEnabled() {
  // Taken before the routine starts, since MoveCRT builds its path from place and axis. A target
  // left half way by a disable without ResetOnDisable takes that place as its new start.
  InitialPosition = PositionOf(*TargetTransform, UseLocalPosition);
  CurrentAxis = UseLocalDirection ? TargetTransform->ToWorldDirection(Axis) : Axis;
  StartRoutine(MoveCRT());
}
void TweenAxisPositionDelayed::OnDisabled() {
  // Stopped before the reset, or the routine could move the target away again.
  StopRoutines("MoveCRT");
  if (ResetOnDisable && TargetTransform) SetPosition(InitialPosition);
}

Routine TweenAxisPositionDelayed::MoveCRT() {
  const Vector3 way = CurrentAxis * Offset;
  while (true) {
    co_await OverTime(DurationForward, [&](float t) { SetPosition(InitialPosition + way * Curve.Evaluate(t)); });
    // Sets the far end exactly, whatever the curve gave at its last reading.
    SetPosition(InitialPosition + way);
    co_await Seconds(DurationForwardWait);
    // Reads the curve backwards: a quarter of the way through it takes the value at 0.75, so the
    // return retraces the way out.
    co_await OverTime(DurationBackward, [&](float t) { SetPosition(InitialPosition + way * Curve.Evaluate(1 - t)); });
    SetPosition(InitialPosition);
    co_await Seconds(DurationBackwardWait);
  }
}

DESCRIBE(TwoPhaseScaleTween,
         FIELDS(TargetTransform, InitialDelay, InitialDuration, InitialCurve, Delay, Duration, Curve, StartScale,
                EndScale, StartOnEnable, StopOnDisable, ResetToInitialScaleOnStop),
         OPERATIONS(StartScaling, StopScaling))

void TwoPhaseScaleTween::OnEnabled() {
  if (StartOnEnable) StartScaling();
}
void TwoPhaseScaleTween::OnDisabled() {
  if (StopOnDisable) StopScaling();
}
void TwoPhaseScaleTween::StartScaling() {
  // Ends the former run without putting its first scale back, so a restart sets out from the scale
  // of the moment.
  StopRoutines("ScaleCRT");
  StartRoutine(ScaleCRT());
}
void TwoPhaseScaleTween::StopScaling() {
  StopRoutines("ScaleCRT");
  if (ResetToInitialScaleOnStop && _initialScale && TargetTransform) TargetTransform->SetLocalScale(*_initialScale);
}

Routine TwoPhaseScaleTween::ScaleCRT() {
  if (InitialDelay > 0) co_await Seconds(InitialDelay);
  // Read after the delay, so a scale set in the meantime counts. After a restart in mid-swing,
  // StopScaling returns to the scale found here.
  const Vector3 initial = TargetTransform->GetLocalScale();
  _initialScale = initial;
  co_await Glide(InitialDuration, InitialCurve, initial, StartScale,
                 [this](const Vector3& scale) { TargetTransform->SetLocalScale(scale); });
  if (Delay > 0) co_await Seconds(Delay);
  // Scales and curve are read at each call, so changes show while it runs. Unclamped, a curve
  // value of 1.2 between 1 and 2 gives 2.2.
  co_await OverAndOver(Duration, true, [&](float t) {
    TargetTransform->SetLocalScale(LerpUnclamped(StartScale, EndScale, Curve.Evaluate(t)));
  });
}

DESCRIBE(RepeatableScaleTween,
         FIELDS(TargetTransform, StartScale, EndScale, Curve, Duration, UseMirroredSampling, UseScaledTime,
                StartOnEnable, StopOnDisable),
         OPERATIONS(StartScaling, StopScaling))

void RepeatableScaleTween::OnEnabled() {
  if (StartOnEnable) StartScaling();
}
void RepeatableScaleTween::OnDisabled() {
  if (!StopOnDisable) return;
  StopScaling();
  if (TargetTransform) TargetTransform->SetLocalScale(StartScale);
}
void RepeatableScaleTween::StartScaling() {
  StopScaling();
  StartRoutine(ScaleCRT());
}
void RepeatableScaleTween::StopScaling() { StopRoutines("ScaleCRT"); }

Routine RepeatableScaleTween::ScaleCRT() {
  co_await OverAndOver(
      Duration, UseMirroredSampling,
      [this](float t) { TargetTransform->SetLocalScale(Lerp(StartScale, EndScale, Curve.Evaluate(t))); },
      UseScaledTime);
}

// ---------------------------------------------------------------------------------------------------------------- once

DESCRIBE(TargetScaleAnimation, FIELDS(AnimateSpeed, TargetScale, TargetTransform))

void TargetScaleAnimation::OnFrame() {
  // Goes on from the scale the transform has now, whoever set it. At speed 1 a frame of 0.02 s
  // changes it by 0.02 at most, and it does not pass the target.
  TargetTransform->SetLocalScale(MoveTowards(TargetTransform->GetLocalScale(), TargetScale, AnimateSpeed * Time::Step));
}

DESCRIBE(RestartableScaleTween, FIELDS(TargetTransform, BaseScale, Curve, Duration, UseScaledTime, StartOnEnable),
         OPERATIONS(StartScale))

void RestartableScaleTween::OnReset() { FillOwn(*this, TargetTransform); }
void RestartableScaleTween::OnEnabled() {
  if (StartOnEnable) StartScale();
}
void RestartableScaleTween::StartScale() {
  StopRoutines("ScaleCRT");
  StartRoutine(ScaleCRT());
}

Routine RestartableScaleTween::ScaleCRT() {
  co_await OverTime(
      Duration, [this](float t) { TargetTransform->SetLocalScale(BaseScale * Curve.Evaluate(t)); }, UseScaledTime);
  // Ends on the base scale even where the curve does not end at 1.
  TargetTransform->SetLocalScale(BaseScale);
}

DESCRIBE(CustomPositionTween,
         FIELDS(TransformToTween, Curve, Duration, UseLocalPosition, UseTransformPositionAsStartPosition,
                UseEndStartDeltaAsOffset, StartPosition, EndPosition),
         OPERATIONS(Tween, StopTween))

void CustomPositionTween::OnReset() { FillOwn(*this, TransformToTween); }

Routine CustomPositionTween::TweenCRT() {
  const Vector3 start =
      UseTransformPositionAsStartPosition ? PositionOf(*TransformToTween, UseLocalPosition) : StartPosition;
  // Keeps the distance and drops the place: from 10, with StartPosition 2 and EndPosition 5, the
  // end is 13.
  const Vector3 end = UseEndStartDeltaAsOffset ? start + EndPosition - StartPosition : EndPosition;
  co_await Glide(Duration, [&](float t) {
    // Tested at each step, as the transform can go away during the run. Start and end stay valid
    // for the lambda because the waiting routine holds them.
    if (TransformToTween) Place(*TransformToTween, UseLocalPosition, LerpUnclamped(start, end, Curve.Evaluate(t)));
  });
}

DESCRIBE(CustomRotationTween,
         FIELDS(TransformToTween, Curve, Duration, UseScaledTime, UseRotationEuler, UseLocalRotation,
                UseTransformRotationAsStartRotation, StartRotationEuler, EndRotationEuler),
         OPERATIONS(Tween, StopTween))

void CustomRotationTween::OnReset() { FillOwn(*this, TransformToTween); }

Routine CustomRotationTween::TweenCRT() {
  const Quaternion start = UseTransformRotationAsStartRotation ? RotationOf(*TransformToTween, UseLocalRotation)
                                                               : Quaternion::Euler(StartRotationEuler);
  const Quaternion end = Quaternion::Euler(EndRotationEuler);
  const auto turn = [&](const Quaternion& rotation) {
    if (TransformToTween) Turn(*TransformToTween, UseLocalRotation, rotation);
  };
  co_await OverTime(
      Duration,
      [&](float t) {
        const float factor = Curve.Evaluate(t);
        // Mixing angles keeps the whole turn: from 0 to 270 degrees, half way is 135. Slerp goes
        // the short way, 90 degrees back, and is at -45 by then.
        turn(UseRotationEuler ? Quaternion::Euler(Lerp(StartRotationEuler, EndRotationEuler, factor))
                              : Slerp(start, end, factor));
      },
      UseScaledTime);
  turn(end);
}

DESCRIBE(CustomScaleTween,
         FIELDS(TransformToTween, Curve, Duration, UseTransformScaleAsStartScale, UseEndStartDeltaAsOffset, StartScale,
                EndScale, ShouldReverse),
         OPERATIONS(Tween, StopTween))

void CustomScaleTween::OnReset() { FillOwn(*this, TransformToTween); }

Routine CustomScaleTween::TweenCRT() {
  Vector3 start = UseTransformScaleAsStartScale ? TransformToTween->GetLocalScale() : StartScale;
  Vector3 end = UseEndStartDeltaAsOffset ? start + EndScale - StartScale : EndScale;
  // Swapped after the offset is worked out: a transform at 2, with StartScale 1 and EndScale 1.5,
  // gets an end of 2.5, and reversed it goes from 2.5 to 2.
  if (ShouldReverse) std::swap(start, end);
  co_await Glide(Duration, Curve, start, end, [this](const Vector3& scale) {
    if (TransformToTween) TransformToTween->SetLocalScale(scale);
  });
}
