#pragma once

#include "Engine/Scene/SceneEvent.h"
#include "ZidFramework/Effects/ExecutionConditions.h"

// Something that can be told to happen.
class EffectBase : public engine::Component {
 public:
  virtual void Execute() = 0;
  COMPONENT(EffectBase, engine::Component)
};

// One that happens by itself, at one moment of its component's life.
class EffectSelfActivatedBase : public EffectBase {
 public:
  enum class TriggerType { WhenCreated, BeforeFirstFrame, WhenEnabled, WhenDisabled, WhenDestroyed };

  TriggerType ActivationTriggerType = TriggerType::WhenCreated;
  std::vector<engine::Owned<SerializableConditionBase>> ConditionList;  // for whoever wants to ask them first

  void OnCreated() override { ExecuteAt(TriggerType::WhenCreated); }
  void OnFirstFrame() override { ExecuteAt(TriggerType::BeforeFirstFrame); }
  void OnEnabled() override { ExecuteAt(TriggerType::WhenEnabled); }
  void OnDisabled() override { ExecuteAt(TriggerType::WhenDisabled); }
  void OnDestroyed() override { ExecuteAt(TriggerType::WhenDestroyed); }

 private:
  void ExecuteAt(TriggerType moment) {
    if (ActivationTriggerType == moment) Execute();
  }
  COMPONENT(EffectSelfActivatedBase, EffectBase)
};

class EffectConditionEventBase : public EffectSelfActivatedBase {
 public:
  engine::SceneEvent Event;

  void Execute() override { Event.Invoke(); }
  COMPONENT(EffectConditionEventBase, EffectSelfActivatedBase)
};
