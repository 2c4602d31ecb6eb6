#include "ZidFramework/Components/ContactRelays.h"

#include "Engine/Physics/Collider.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

DESCRIBE(OnTriggerEnterSceneEvent, FIELDS(UseLayerMaskFilter, LayerMaskFilter, OnTriggerEnterEvent))
DESCRIBE(OnTriggerExitSceneEvent, FIELDS(UseLayerMaskFilter, LayerMaskFilter, OnTriggerExitEvent))

void OnTriggerEnterSceneEvent::OnTriggerEnter(Collider& other) {
  if (UseLayerMaskFilter && !PhysicsUtilityZid::IsInLayerMask(other.GetObject(), LayerMaskFilter)) return;
  OnTriggerEnterEvent.Invoke();
  OnTriggerEnterColliderEvent.Invoke(other);
}

void OnTriggerExitSceneEvent::OnTriggerExit(Collider& other) {
  if (UseLayerMaskFilter && !PhysicsUtilityZid::IsInLayerMask(other.GetObject(), LayerMaskFilter)) return;
  OnTriggerExitEvent.Invoke();
  OnTriggerExitColliderEvent.Invoke(other);
}
