#include "ZidFramework/Components/Lifetime.h"

#include "Engine/Scene/Time.h"
#include "ZidFramework/Components/ComponentHelpers.h"
#include "ZidFramework/Core/Pool.h"

using engine::Time;

void DestroyTimed::OnEnabled() {
  CancelCalls("DestroyCustom");
  if (!UseUnscaledTime) CallAfter(TimeToDestoy, "DestroyCustom");
  _startTime = Time::Real();
}
void DestroyTimed::OnFrame() {
  if (UseUnscaledTime && Time::Real() - _startTime >= TimeToDestoy) DestroyCustom();
}
void DestroyTimed::DestroyCustom() { engine::Destroy(&GetObject()); }

DESCRIBE(DestroyTimed, FIELDS(TimeToDestoy, UseUnscaledTime), OPERATIONS(DestroyCustom))
DESCRIBE(DestroyTimedUnscaled)

void DespawnTimed::OnReset() { FillOwn(*this, MyTransform); }
void DespawnTimed::DestroyCustom() { Pool::Instance->Despawn(MyTransform, false, true); }

DESCRIBE(DespawnTimed, FIELDS(MyTransform))

void DestroyEffect::DestroyThisSceneObject() { engine::Destroy(&GetObject()); }
void DestroyEffect::DestroyCustomSceneObject(const engine::Ref<engine::SceneObject>& go) { engine::Destroy(go); }

DESCRIBE(DestroyEffect, OPERATIONS(DestroyThisSceneObject, DestroyCustomSceneObject))
