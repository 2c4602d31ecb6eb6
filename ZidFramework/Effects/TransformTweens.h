#pragma once

#include <optional>

#include "Engine/Math/Curve.h"
#include "Engine/Scene/Component.h"

// Components that move, turn or scale a transform along a curve. Durations and delays are seconds; of game time, where
// there is no UseScaledTime.

// ------------------------------------------------------------------------------------------------------ there and back

// Moves out along an axis and back again, for ever, with a pause at either end.
class TweenAxisPositionDelayed : public engine::Component {
 public:
  engine::Ref<engine::Transform> TargetTransform;
  engine::Vector3 Axis{1, 0, 0};
  float Offset = 5;  // times the axis
  engine::Curve Curve = engine::Curve::EaseInOut();
  float DurationForward = 1;
  float DurationForwardWait = 1;
  float DurationBackward = 1;
  float DurationBackwardWait = 1;
  bool UseLocalPosition = false;
  bool UseLocalDirection = false;  // the axis is one of the target's own
  bool ResetOnDisable = false;
  engine::Vector3 InitialPosition;  // where it was when enabled
  engine::Vector3 CurrentAxis;

  void SetPosition(const engine::Vector3& position);

  void OnEnabled() override;
  void OnDisabled() override;
  void OnReset() override;

 private:
  engine::Routine MoveCRT();
  COMPONENT(TweenAxisPositionDelayed, engine::Component)
};

// Takes on one scale, and then swings between it and another.
class TwoPhaseScaleTween : public engine::Component {
 public:
  engine::Ref<engine::Transform> TargetTransform;
  float InitialDelay = 0;
  float InitialDuration = 0.25f;
  engine::Curve InitialCurve = engine::Curve::EaseInOut();
  float Delay = 0;
  float Duration = 0.25f;  // each way
  engine::Curve Curve = engine::Curve::EaseInOut();
  engine::Vector3 StartScale{1, 1, 1};
  engine::Vector3 EndScale{1, 1, 1};
  bool StartOnEnable = false;
  bool StopOnDisable = false;
  bool ResetToInitialScaleOnStop = true;

  void StartScaling();
  void StopScaling();

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  engine::Routine ScaleCRT();
  std::optional<engine::Vector3> _initialScale;  // none before the first delay is over
  COMPONENT(TwoPhaseScaleTween, engine::Component)
};

// Swings between two scales.
class RepeatableScaleTween : public engine::Component {
 public:
  engine::Ref<engine::Transform> TargetTransform;
  engine::Vector3 StartScale{1, 1, 1};
  engine::Vector3 EndScale{1, 1, 1};
  engine::Curve Curve = engine::Curve::EaseInOut();
  float Duration = 0.25f;
  bool UseMirroredSampling = true;  // back again too; off: it leaps back
  bool UseScaledTime = true;
  bool StartOnEnable = false;
  bool StopOnDisable = false;  // and takes on its start scale

  void StartScaling();
  void StopScaling();

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  engine::Routine ScaleCRT();
  COMPONENT(RepeatableScaleTween, engine::Component)
};

// ---------------------------------------------------------------------------------------------------------------- once

// Grows or shrinks steadily towards a scale that may change at any time.
class TargetScaleAnimation : public engine::Component {
 public:
  float AnimateSpeed = 1;  // per second
  engine::Vector3 TargetScale{1, 1, 1};
  engine::Ref<engine::Transform> TargetTransform;  // always its own

  void OnCreated() override { TargetTransform = &GetTransform(); }
  void OnFrame() override;
  COMPONENT(TargetScaleAnimation, engine::Component)
};

// Pops: the scale follows the curve and ends as it was meant to be. Started again, it begins anew.
class RestartableScaleTween : public engine::Component {
 public:
  engine::Ref<engine::Transform> TargetTransform;
  engine::Vector3 BaseScale{1, 1, 1};
  engine::Curve Curve = engine::Curve::EaseInOut();  // times the base scale
  float Duration = 0.25f;
  bool UseScaledTime = true;
  bool StartOnEnable = false;

  void StartScale();

  void OnEnabled() override;
  void OnReset() override;

 private:
  engine::Routine ScaleCRT();
  COMPONENT(RestartableScaleTween, engine::Component)
};

// The next three go from a start to an end whenever they are told to. A second Tween() runs beside the first.

class CustomPositionTween : public engine::Component {
 public:
  engine::Ref<engine::Transform> TransformToTween;
  engine::Curve Curve = engine::Curve::EaseInOut();  // may go beyond the end
  float Duration = 0.5f;
  bool UseLocalPosition = false;
  bool UseTransformPositionAsStartPosition = true;
  bool UseEndStartDeltaAsOffset = false;  // as far as from StartPosition to EndPosition, from wherever it starts
  engine::Vector3 StartPosition;
  engine::Vector3 EndPosition;

  void Tween() { StartRoutine(TweenCRT()); }
  void StopTween() { StopRoutines("TweenCRT"); }
  void OnReset() override;

 private:
  engine::Routine TweenCRT();
  COMPONENT(CustomPositionTween, engine::Component)
};

class CustomRotationTween : public engine::Component {
 public:
  engine::Ref<engine::Transform> TransformToTween;
  engine::Curve Curve = engine::Curve::EaseInOut();
  float Duration = 0.5f;
  bool UseScaledTime = true;
  bool UseRotationEuler = false;  // from StartRotationEuler, and further than half a turn if it says so
  bool UseLocalRotation = false;
  bool UseTransformRotationAsStartRotation = true;
  engine::Vector3 StartRotationEuler;  // degrees
  engine::Vector3 EndRotationEuler;

  void Tween() { StartRoutine(TweenCRT()); }
  void StopTween() { StopRoutines("TweenCRT"); }
  void OnReset() override;

 private:
  engine::Routine TweenCRT();
  COMPONENT(CustomRotationTween, engine::Component)
};

class CustomScaleTween : public engine::Component {
 public:
  engine::Ref<engine::Transform> TransformToTween;
  engine::Curve Curve = engine::Curve::EaseInOut();  // may go beyond the end
  float Duration = 0.5f;
  bool UseTransformScaleAsStartScale = false;
  bool UseEndStartDeltaAsOffset = false;  // as much as from StartScale to EndScale, from wherever it starts
  engine::Vector3 StartScale;
  engine::Vector3 EndScale;
  bool ShouldReverse = false;  // from the end to the start

  void Tween() { StartRoutine(TweenCRT()); }
  void StopTween() { StopRoutines("TweenCRT"); }
  void OnReset() override;

 private:
  engine::Routine TweenCRT();
  COMPONENT(CustomScaleTween, engine::Component)
};
