/*
 * Finds the template of a level piece by its ID in a shared list; an unknown ID and a piece
 * without a template both give null.
 */
#include "ZidFramework/Geometry/LevelPiece.h"

#include "Engine/Scene/SceneObject.h"
#include "ZidFramework/Core/Lists.h"

using namespace engine;

DESCRIBE(GenericStraightRunnerLevelSerializableData, FIELDS(ID, Template, RequiresFloor))

DESCRIBE(GenericStraightRunnerLevelContainerDataSO, FIELDS(DataList))

Ref<SceneObject> GenericStraightRunnerLevelContainerDataSO::GetObjectForID(const std::string& id) const {
  const auto* piece = FindByID(DataList, id);
  return piece ? piece->Template : nullptr;
}
