#pragma once

#include "Engine/Scene/Layers.h"
#include "Engine/Scene/SceneEvent.h"
#include "Engine/Scene/SceneObject.h"
#include "ZidFramework/Core/SafeEvent.h"

namespace engine {
class Collider;
}

// Tells designers' events and code that something entered a trigger.
class OnTriggerEnterSceneEvent : public engine::Component {
 public:
  bool UseLayerMaskFilter = false;
  engine::LayerMask LayerMaskFilter;
  engine::SceneEvent OnTriggerEnterEvent;
  SafeEvent<engine::Collider&> OnTriggerEnterColliderEvent;

 protected:
  void OnTriggerEnter(engine::Collider& other) override;
  COMPONENT(OnTriggerEnterSceneEvent, engine::Component)
};

// The same for what leaves it.
class OnTriggerExitSceneEvent : public engine::Component {
 public:
  bool UseLayerMaskFilter = false;
  engine::LayerMask LayerMaskFilter;
  engine::SceneEvent OnTriggerExitEvent;
  SafeEvent<engine::Collider&> OnTriggerExitColliderEvent;

 protected:
  void OnTriggerExit(engine::Collider& other) override;
  COMPONENT(OnTriggerExitSceneEvent, engine::Component)
};
