/*
 * Gives names to scene events by the argument they carry, and adds two components that turn an
 * argument into an event without one. Each takes its argument through Trigger and decides there
 * which event to raise, if any.
 */
#pragma once

#include <string>
#include <vector>

#include "Engine/Math/Color.h"
#include "Engine/Math/Vector.h"
#include "Engine/Scene/SceneEvent.h"
#include "Engine/Scene/SceneObject.h"

// Events that designers wire in scenes. The one without an argument is engine::SceneEvent.
using SceneEventBool = engine::SceneEventOf<bool>;
using SceneEventInt = engine::SceneEventOf<int>;
using SceneEventFloat = engine::SceneEventOf<float>;
using SceneEventString = engine::SceneEventOf<std::string>;
using SceneEventColor = engine::SceneEventOf<engine::Color>;
using SceneEventVector3 = engine::SceneEventOf<engine::Vector3>;
using SceneEventSceneObject = engine::SceneEventOf<engine::Ref<engine::SceneObject>>;

// Branches on a bool: a Trigger raises exactly one of the two events.
class SceneEventBoolEffect : public engine::Component {
 public:
  engine::SceneEvent OnTrue;
  engine::SceneEvent OnFalse;

  void Trigger(bool value) { (value ? OnTrue : OnFalse).Invoke(); }
  COMPONENT(SceneEventBoolEffect, engine::Component)
};

// Lets an event pass for some texts only.
class SceneEventStringConditionEffect : public engine::Component {
 public:
  // Order and duplicates do not matter: one match is enough, and the event is raised once.
  std::vector<std::string> AcceptableStringList;
  engine::SceneEvent BypassEvent;

  void Trigger(const std::string& id);
  COMPONENT(SceneEventStringConditionEffect, engine::Component)
};
