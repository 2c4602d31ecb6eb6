#pragma once

#include <string>
#include <vector>

#include "Engine/Content/Asset.h"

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

// Pieces that several builders share.
class GenericStraightRunnerLevelContainerDataSO : public engine::DataAsset {
 public:
  std::vector<GenericStraightRunnerLevelSerializableData> DataList;

  engine::Ref<engine::SceneObject> GetObjectForID(const std::string& id) const;  // its template
  ASSET(GenericStraightRunnerLevelContainerDataSO, engine::DataAsset)
};
