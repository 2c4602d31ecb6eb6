#include "ZidFramework/Geometry/LevelPiece.h"

#include "Engine/Scene/SceneObject.h"

DESCRIBE(GenericStraightRunnerLevelSerializableData, FIELDS(ID, Template, RequiresFloor))
