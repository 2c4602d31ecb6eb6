#include "ZidFramework/Geometry/LevelPiece.h"

#include "Engine/Scene/SceneObject.h"

DESCRIBE(GenericStraightRunnerLevelSerializableData, FIELDS(ID, Template, RequiresFloor))

engine::Ref<engine::SceneObject> GenericStraightRunnerLevelContainerDataSO::GetObjectForID(
    const std::string& id) const {
  const auto* piece = FindRecord(DataList, id);
  return piece ? piece->Template : nullptr;
}

DESCRIBE(GenericStraightRunnerLevelContainerDataSO, FIELDS(DataList))
