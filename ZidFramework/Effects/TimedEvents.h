#pragma once

#include "Engine/Math/Vector.h"
#include "Engine/Scene/Component.h"
#include "Engine/Scene/SceneEvent.h"

// Events after a while, and again and again. Times are seconds of game time.

class InvokeTimedTrigger : public engine::Component {
 public:
  float Delay = 1;
  bool InvokeOnEnable = true;  // and not at all, once disabled
  engine::SceneEvent Event;

  // Each call adds one.
  void TriggerDelayedInvoke() { TriggerDelayedInvokeCustomDelay(Delay); }
  void TriggerDelayedInvokeCustomDelay(float delay) { CallAfter(delay, "TriggerEventInvoke"); }
  void CancelDelayedInvoke() { CancelCalls(); }
  void TriggerEventInvoke() { Event.Invoke(); }

  void OnEnabled() override;
  void OnDisabled() override;
  COMPONENT(InvokeTimedTrigger, engine::Component)
};

class RepeatedRandomTimedEffect : public engine::Component {
 public:
  engine::SceneEvent Event;

  void Execute() { StartRoutine(RepeatCRT()); }  // beside those that are running
  void Stop() { StopRoutines("RepeatCRT"); }

  void OnEnabled() override;

 private:
  engine::Routine RepeatCRT();
  engine::Vector2 _initialDelayRange;
  engine::Vector2 _loopDelayRange{0.5f, 1};
  bool _startOnEnable = false;
  COMPONENT(RepeatedRandomTimedEffect, engine::Component)
};

// Switches an object on and off.
class RepeatableSceneObjectActivationTween : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> ObjectToActivate;
  float OnTime = 0.5f;
  float OffTime = 0.5f;
  bool StartOnEnable = false;

  void StartScaling();
  void StopScaling() { StopRoutines("SwitchCRT"); }  // the object stays as it is

  void OnEnabled() override;

 private:
  engine::Routine SwitchCRT();
  COMPONENT(RepeatableSceneObjectActivationTween, engine::Component)
};
