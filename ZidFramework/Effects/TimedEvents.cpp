/*
 * Raises events after a delay or at random intervals, and switches an object on and off in turn.
 * The two loops never end by themselves; the header stops them by name, so renaming a routine
 * means changing its string there too.
 */
#include "ZidFramework/Effects/TimedEvents.h"

#include "ZidFramework/Core/Utilities.h"

using namespace engine;

DESCRIBE(InvokeTimedTrigger, FIELDS(Delay, InvokeOnEnable, Event),
         OPERATIONS(TriggerDelayedInvoke, TriggerDelayedInvokeCustomDelay, CancelDelayedInvoke, TriggerEventInvoke))

void InvokeTimedTrigger::OnEnabled() {
  if (InvokeOnEnable) TriggerDelayedInvoke();
}
void InvokeTimedTrigger::OnDisabled() {
  if (InvokeOnEnable) CancelDelayedInvoke();
}

DESCRIBE(RepeatedRandomTimedEffect, FIELDS(_initialDelayRange, _loopDelayRange, _startOnEnable, Event),
         OPERATIONS(Execute, Stop))

void RepeatedRandomTimedEffect::OnEnabled() {
  if (_startOnEnable) Execute();
}
Routine RepeatedRandomTimedEffect::RepeatCRT() {
  const float delay = VectorUtilityZid::Random(_initialDelayRange);
  // A drawn delay of 0 raises the first event without waiting.
  if (delay > 0) co_await Seconds(delay);
  while (true) {
    Event.Invoke();
    co_await Seconds(VectorUtilityZid::Random(_loopDelayRange));
  }
}

DESCRIBE(RepeatableSceneObjectActivationTween, FIELDS(ObjectToActivate, OnTime, OffTime, StartOnEnable),
         OPERATIONS(StartScaling, StopScaling))

void RepeatableSceneObjectActivationTween::OnEnabled() {
  if (StartOnEnable) StartScaling();
}
void RepeatableSceneObjectActivationTween::StartScaling() {
  // Two loops at once would switch the same object against each other.
  StopScaling();
  StartRoutine(SwitchCRT());
}
Routine RepeatableSceneObjectActivationTween::SwitchCRT() {
  // Read once, so changed times count only from the next StartScaling.
  const float onTime = OnTime, offTime = OffTime;
  while (true) {
    ObjectToActivate->SetActive(true);
    co_await Seconds(onTime);
    ObjectToActivate->SetActive(false);
    co_await Seconds(offTime);
  }
}
