#pragma once

#include "Engine/Scene/SceneEvent.h"
#include "Engine/Scene/SceneObject.h"

// Designers' events for coming and going. When the program ends, nobody hears of that.

class EnableTrigger : public engine::Component {
 public:
  bool TriggerOnFirstEnable = false;  // else only when it comes back
  engine::SceneEvent OnEnableEvent;

  void OnEnabled() override;
  void OnDisabled() override { _wasDisabled = true; }

 private:
  bool _wasDisabled = false;
  COMPONENT(EnableTrigger, engine::Component)
};

class DisableTrigger : public engine::Component {
 public:
  bool TriggerOnFirstDisable = false;  // only then; else every time
  engine::SceneEvent OnDisableEvent;

  void OnDisabled() override;

 private:
  bool _wasDisabled = false;
  COMPONENT(DisableTrigger, engine::Component)
};

class DestroyTrigger : public engine::Component {
 public:
  engine::SceneEvent OnDestroyEvent;

  void OnDestroyed() override;

 private:
  bool _allowOnlyInGameplay = true;  // silent while no level is played
  COMPONENT(DestroyTrigger, engine::Component)
};

// Leaves something in its place, unless it goes with its level.
class OnDestroyInstantiate : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> Template;

  void OnDestroyed() override;
  COMPONENT(OnDestroyInstantiate, engine::Component)
};
