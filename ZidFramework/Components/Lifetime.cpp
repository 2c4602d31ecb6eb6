/*
 * Ends objects after a set time, by destroying them or by giving them back to a pool. The timer
 * and the end of the level both go through the virtual DestroyCustom, so a subclass changes only
 * how the object goes.
 */
#include "ZidFramework/Components/Lifetime.h"

#include "Engine/Scene/Time.h"
#include "ZidFramework/Components/ComponentHelpers.h"
#include "ZidFramework/Core/Pool.h"

using namespace engine;

DESCRIBE(DestroyTimed, FIELDS(TimeToDestoy, UseUnscaledTime), OPERATIONS(DestroyCustom))

void DestroyTimed::OnEnabled() {
  // A call left from an earlier enabling would cut the new span short.
  CancelCalls("DestroyCustom");
  if (!UseUnscaledTime) CallAfter(TimeToDestoy, "DestroyCustom");
  _startTime = Time::Real();
}
void DestroyTimed::OnFrame() {
  // Real time is polled here instead of scheduled: enabled at 10 with a time of 1, it goes in the
  // first frame at 11 or later.
  if (UseUnscaledTime && Time::Real() - _startTime >= TimeToDestoy) DestroyCustom();
}
void DestroyTimed::DestroyCustom() { Destroy(&GetObject()); }
void DestroyTimed::EndWithLevel() {
  if (IsEnabled()) DestroyCustom();
}

DESCRIBE(DestroyTimedUnscaled)

DESCRIBE(DespawnTimed, FIELDS(MyTransform))

void DespawnTimed::OnReset() { FillOwn(*this, MyTransform); }
void DespawnTimed::DestroyCustom() { Pool::Instance->Despawn(MyTransform, false, true); }

DESCRIBE(DestroyEffect, OPERATIONS(DestroyThisSceneObject, DestroyCustomSceneObject))

void DestroyEffect::DestroyThisSceneObject() { Destroy(&GetObject()); }
void DestroyEffect::DestroyCustomSceneObject(const Ref<SceneObject>& go) { Destroy(go); }
