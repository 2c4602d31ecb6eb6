#pragma once

#include <string_view>
#include <vector>

#include "Engine/Scene/SceneObject.h"
#include "Engine/Scene/Transform.h"

namespace engine {

// The object of that name that is the fewest steps below the root, inactive ones too: a figure's own head, not that of
// somebody it carries. None if there is none.
inline Ref<Transform> FindDescendant(const Transform& root, std::string_view name) {
  std::vector<Transform*> waiting = root.GetChildren();
  for (std::size_t i = 0; i < waiting.size(); ++i) {
    Transform* next = waiting[i];
    if (next->GetObject().Name == name) return next;
    waiting.insert(waiting.end(), next->GetChildren().begin(), next->GetChildren().end());
  }
  return nullptr;
}

}  // namespace engine
