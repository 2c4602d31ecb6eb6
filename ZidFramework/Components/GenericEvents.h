/*
 * Carries string IDs from any number of invokers to one shared controller, which hands each ID on
 * to the listeners of a single event. Separately, a keyboard trigger turns a key combination into
 * an event of its own.
 */
#pragma once

#include <string>
#include <vector>

#include "Engine/Platform/Input.h"
#include "ZidFramework/Core/SceneEvents.h"
#include "ZidFramework/Core/Singleton.h"

// One event for the whole scene, told apart by IDs.
class GenericEventController : public engine::Component {
 public:
  inline static Singleton<GenericEventController> Instance;

  SceneEventString StringEvent;

  void Invoke(const std::string& id) { StringEvent.Invoke(id); }
  COMPONENT(GenericEventController, engine::Component)
};

class GenericEventInvoker : public engine::Component {
 public:
  std::string ID;

  // Needs a controller behind Instance by the time it is called. The ID is read at each call, so a
  // change to it counts from the next one.
  void Invoke() { GenericEventController::Instance->Invoke(ID); }
  COMPONENT(GenericEventInvoker, engine::Component)
};

class KeyboardSceneEventTrigger : public engine::Component {
 public:
  engine::SceneEvent OnTriggered;

  void OnFrame() override;

 private:
  engine::KeyCode _keyCodePressed = engine::KeyCode::Space;
  std::vector<engine::KeyCode> _keyCodeDownList;  // held meanwhile
  COMPONENT(KeyboardSceneEventTrigger, engine::Component)
};
