/*
 * Sets up a level from its data: the player, the walkable ground with its enemies, and the kill
 * count as progress.
 */
#include "Games/RorudOvuz/RorudOvuzMainController.h"

#include "ZidFramework/Core/Progress.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(LevelDataSerializable_RorudOvuz, FIELDS(LevelTemplate, NavMeshData))
DESCRIBE(LevelDataSO_RorudOvuz, FIELDS(LevelDataSerializable))

DESCRIBE(RorudOvuzMainController)

void RorudOvuzMainController::Setup() {
  SpawnPlayer(ThisLevel::GetData<LevelDataSerializable_RorudOvuz>().LevelTemplate);
}

DESCRIBE(RorudOvuzAgentController)

void RorudOvuzAgentController::Setup() {
  Super::Setup();
  const auto& level = ThisLevel::GetData<LevelDataSerializable_RorudOvuz>();
  // The ground goes in before BuildLevel, so that it is there when the level's enemies appear.
  Navigation::Add(level.NavMeshData);
  ThisLevel::AtEnd(&Navigation::RemoveAll);
  BuildLevel(level.LevelTemplate, 1);
}

void RorudOvuzAgentController::Stop() {
  Super::Stop();
  Navigation::RemoveAll();
}

DESCRIBE(RorudOvuzDoorController)

DESCRIBE(RorudOvuzKillCountView, FIELDS(MainController, AgentController))

void RorudOvuzKillCountView::Setup() {
  MainController->PlayerInstance->OnPlayerKilledEnemyCountChanged.AddListener(
      {this, &Self::OnPlayerKilledEnemyCountChanged});
  ProgressController::Instance->SetProgress(0);
}

void RorudOvuzKillCountView::OnPlayerKilledEnemyCountChanged(int count) {
  // At least 1, so a level that requires no kills doesn't divide by zero. With 4 required, 3 kills
  // give 0.75, and 5 are clamped to 1.
  const int required = std::max(AgentController->RequiredKillCount, 1);
  ProgressController::Instance->SetProgress(Clamp01(static_cast<float>(count) / static_cast<float>(required)));
}
