/*
 * Drives the engine's time scale along a curve and sets its frame rate. The StartSlowdown
 * overloads all end in the one that takes a curve, which keeps one routine in _slowdownCRT and
 * lets it write Time::Scale frame by frame. The two frame rate components just copy their fields
 * to Time.
 */
#include "ZidFramework/Components/TimeControl.h"

#include "Engine/Scene/Time.h"
#include "ZidFramework/Components/ComponentHelpers.h"
#include "ZidFramework/Core/GameStates.h"
#include "ZidFramework/Core/PlayedTime.h"

using namespace engine;

DESCRIBE(TimeSlowGameplayController,
         FIELDS(TimeCurve, TimeCurveRange, RealtimeSlowdownDuration, CanRestartSlowdown, SlowdownDataList),
         OVERLOADS(StartSlowdown, const std::string&), OPERATIONS(StopSlowdown))

void TimeSlowGameplayController::StartSlowdown() {
  StartSlowdown(TimeCurve, RealtimeSlowdownDuration, true, TimeCurveRange.x, TimeCurveRange.y);
}
void TimeSlowGameplayController::StartSlowdown(const std::string& id) {
  // An unknown id does nothing. If several entries share the id, each is started in turn.
  for (const SlowdownData& data : SlowdownDataList)
    if (data.ID == id) StartSlowdown(data);
}
void TimeSlowGameplayController::StartSlowdown(const SlowdownData& data) {
  StartSlowdown(data.LerpCurve, data.Duration, data.ResetOnEnd, data.TimeScaleRange.x, data.TimeScaleRange.y);
}
void TimeSlowGameplayController::StartSlowdown(const Curve& curve, float duration, bool resetOnEnd, float lowValue,
                                               float highValue) {
  if (!CanRestartSlowdown && _slowdownCRT) return;
  StopRoutine(_slowdownCRT);
  _slowdownCRT = StartRoutine(SlowdownCRT(curve, duration, resetOnEnd, lowValue, highValue));
}

// The curve is taken by value, since the routine runs on in later frames, when the caller's
// reference may be gone.
Routine TimeSlowGameplayController::SlowdownCRT(Curve curve, float duration, bool resetOnEnd, float lowValue,
                                                float highValue) {
  for (float t = 0;; t += GetPlayedStep()) {
    if (IsGamePaused()) co_await Until([] { return !IsGamePaused(); });
    // From the duration on the curve is read at exactly 1, which also avoids dividing by a
    // duration of 0. A curve value of 0.5 between 0.1 and 1 gives a scale of 0.55.
    Time::Scale = Lerp(lowValue, highValue, curve.Evaluate(t < duration ? t / duration : 1));
    if (t >= duration) break;
    co_await NextFrame();
  }
  if (resetOnEnd) Time::Scale = 1;
}

void TimeSlowGameplayController::StopSlowdown() {
  // Stopped first, or the routine would overwrite the scale in the next frame.
  StopRoutine(_slowdownCRT);
  if (!IsGamePaused()) Time::Scale = 1;
}

DESCRIBE(TimeSlowGameplayController::SlowdownData, FIELDS(ID, LerpCurve, Duration, ResetOnEnd, TimeScaleRange))

DESCRIBE(LimitTargetFramerate, FIELDS(ApplyOnEnable, SetTargetFramerate, TargetFrameRate, SetVSync, VSyncValue),
         OPERATIONS(Apply))

void LimitTargetFramerate::OnEnabled() {
  if (ApplyOnEnable) Apply();
}
void LimitTargetFramerate::Apply() {
  if (SetTargetFramerate) Time::TargetFrameRate = TargetFrameRate;
  if (SetVSync) Time::VerticalSync = VSyncValue;
}

DESCRIBE(SetTargetFrameRate, FIELDS(TargetFrameRate))

void SetTargetFrameRate::OnCreated() { Time::TargetFrameRate = TargetFrameRate; }
