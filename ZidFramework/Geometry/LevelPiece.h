#pragma once

#include <string>

#include "Engine/Types/Type.h"

namespace engine {
class SceneObject;
}

// What a cell of a level text stands for.
struct GenericStraightRunnerLevelSerializableData {
  std::string ID;                             // the cell's text
  engine::Ref<engine::SceneObject> Template;  // none: the cell holds nothing
  bool RequiresFloor = false;
  RECORD(GenericStraightRunnerLevelSerializableData)
};
