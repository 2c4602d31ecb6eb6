#include "ZidFramework/Components/LifeCycleEvents.h"

#include "Engine/Scene/World.h"
#include "ZidFramework/Core/GameplayManager.h"

static bool IsQuitting() { return engine::World::Get().IsQuitting(); }

void EnableTrigger::OnEnabled() {
  if (TriggerOnFirstEnable || _wasDisabled) OnEnableEvent.Invoke();
}

DESCRIBE(EnableTrigger, FIELDS(TriggerOnFirstEnable, OnEnableEvent))

void DisableTrigger::OnDisabled() {
  if (IsQuitting()) return;
  const bool wasDisabled = std::exchange(_wasDisabled, true);
  if (!TriggerOnFirstDisable || !wasDisabled) OnDisableEvent.Invoke();
}

DESCRIBE(DisableTrigger, FIELDS(TriggerOnFirstDisable, OnDisableEvent))

void DestroyTrigger::OnDestroyed() {
  if (IsQuitting()) return;
  if (!_allowOnlyInGameplay || (GameplayManager::Instance && GameplayManager::Instance->IsInGameplay()))
    OnDestroyEvent.Invoke();
}

DESCRIBE(DestroyTrigger, FIELDS(_allowOnlyInGameplay, OnDestroyEvent))

void OnDestroyInstantiate::OnDestroyed() {
  if (Template && !IsQuitting()) engine::Copy(Template, GetTransform().GetPosition(), engine::Quaternion::Identity);
}

DESCRIBE(OnDestroyInstantiate, FIELDS(Template))
