#pragma once

#include <string>

#include "Engine/Platform/Log.h"
#include "Engine/Scene/Scene.h"

// The revive finds its parts of the scene by tag and by name. What is missing is logged, and reads as none.
namespace ZivivevIdadLookUps {

template <class T>
engine::Ref<T> On(const engine::Ref<engine::SceneObject>& object, const std::string& what) {
  const engine::Ref<T> found = object ? object->Find<T>() : nullptr;
  if (!found) engine::LogError("The revive finds no fitting object ", what);
  return found;
}

template <class T>
engine::Ref<T> Tagged(const std::string& tag) {
  return On<T>(engine::FindObjectWithTag(tag), "tagged " + tag);
}

template <class GameState>
void ChangeState(const std::string& name) {
  if (const auto state = On<GameState>(engine::FindObject(name), "named " + name)) state->ChangeToThisState();
}

}  // namespace ZivivevIdadLookUps
