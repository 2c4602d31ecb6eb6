/*
 * Raises designers' events, or leaves a copy behind, when an object is enabled, disabled or
 * destroyed. The disable and destroy handlers first ask the world whether the program is quitting
 * and then stay silent. The enable and disable triggers remember whether they were disabled
 * before, to tell the first time from later ones.
 */
#include "ZidFramework/Components/LifeCycleEvents.h"

#include "Engine/Scene/World.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

static bool IsQuitting() { return World::Get().IsQuitting(); }

DESCRIBE(EnableTrigger, FIELDS(TriggerOnFirstEnable, OnEnableEvent))

void EnableTrigger::OnEnabled() {
  // _wasDisabled is set by OnDisabled, so without the option the very first enabling passes
  // silently.
  if (TriggerOnFirstEnable || _wasDisabled) OnEnableEvent.Invoke();
}

DESCRIBE(DisableTrigger, FIELDS(TriggerOnFirstDisable, OnDisableEvent))

void DisableTrigger::OnDisabled() {
  if (IsQuitting()) return;
  // Takes the old mark while setting the new one, so the test below sees whether this is the first
  // time.
  const bool wasDisabled = std::exchange(_wasDisabled, true);
  if (!TriggerOnFirstDisable || !wasDisabled) OnDisableEvent.Invoke();
}

DESCRIBE(DestroyTrigger, FIELDS(_allowOnlyInGameplay, OnDestroyEvent))

void DestroyTrigger::OnDestroyed() {
  if (IsQuitting()) return;
  const Ref<GameplayManager> manager = GameplayManager::Instance;
  if (!_allowOnlyInGameplay || (manager && manager->IsInGameplay() && !ThisLevel::HasJustEnded()))
    OnDestroyEvent.Invoke();
}

DESCRIBE(OnDestroyInstantiate, FIELDS(Template))

void OnDestroyInstantiate::OnDestroyed() {
  if (Template && !IsQuitting() && !ThisLevel::HasJustEnded())
    Copy(Template, GetTransform().GetPosition(), Quaternion::Identity);
}
