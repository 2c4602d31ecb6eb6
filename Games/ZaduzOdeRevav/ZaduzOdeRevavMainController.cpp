/*
 * Spawns the template that the level's data names and keeps the instance for others to search, or
 * keeps null if the level names none.
 */
#include "Games/ZaduzOdeRevav/ZaduzOdeRevavMainController.h"

#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(LevelDataSerializable_ZaduzOdeRevav, FIELDS(InitialBallCount, Template))
DESCRIBE(LevelDataSO_ZaduzOdeRevav, FIELDS(LevelData))
DESCRIBE(ZaduzOdeRevavMainController)
DESCRIBE(ZaduzOdeRevavMainView)

void ZaduzOdeRevavMainController::Setup() {
  const Ref<SceneObject> original = ThisLevel::GetData<LevelDataSerializable_ZaduzOdeRevav>().Template;
  LevelInstance = original ? ThisLevel::Spawn(original) : nullptr;
}
