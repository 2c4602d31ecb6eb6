/*
 * Lays out the level and judges the race. The blocks are spawned either when the menu is entered
 * or in Setup, with a flag to keep them from being laid twice. The racers then report their z,
 * which decides who wears the crown, and the finish line reports who arrived, which becomes a win
 * or a loss.
 */
#include "Games/DizozivirazUru/DizozivirazUruGameManager.h"

#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/Lists.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(DizozivirazUruGameManager,
         FIELDS(_levelBlockTemplates, _spawnPoints, _uiManager, _finishLineTransform, _reflectionCamera,
                _refractionCamera, _controllers, _cameraFollow),
         OPERATIONS(GameOver))

void DizozivirazUruGameManager::OnCreated() {
  if (!BecomeInstance(Instance, this)) return;
  GameplayManager::Instance->OnMenuEntered.AddListener({this, &Self::OnMenuEntered});
}

void DizozivirazUruGameManager::OnFirstFrame() {
  for (int i = 0; i < std::ssize(_controllers); ++i) {
    // The index comes back with OnZChanged, so PlayerZChanged can find the racer in this same
    // list.
    _controllers[i]->SetIndex(i);
    _controllers[i]->OnZChanged.AddListener({this, &Self::PlayerZChanged});
  }
}

void DizozivirazUruGameManager::OnMenuEntered(bool setupInGameplay) {
  _wasGameplaySetupInMenu = setupInGameplay;
  if (!setupInGameplay) return;
  SpawnCurrentLevel();
  if (!_spawnPoints.empty()) _cameraFollow->SetTarget(_spawnPoints.front());
}

void DizozivirazUruGameManager::Setup() {
  // The exchange also clears the flag, so a level laid for the menu serves one Setup and the next
  // one spawns anew.
  if (!std::exchange(_wasGameplaySetupInMenu, false)) SpawnCurrentLevel();
  // With the best z at minus infinity, racer 0 holds the crown only until the first finite z is
  // reported.
  ChangeBestPlayer(0, -Infinity);
}

void DizozivirazUruGameManager::Unsetup(bool isQuittingGameplay) { _wasGameplaySetupInMenu = false; }

void DizozivirazUruGameManager::SpawnCurrentLevel() {
  const auto& level = ThisLevel::GetData<DizozivirazUruLevelDataSerializable>();
  if (level.LevelBlocks.empty()) LogError("Level ", ThisLevel::GetIndex() + 1, " has no blocks");
  _uiManager->Initialize(level.SelectedTypes);
  Vector3 offset;
  bool isPreviousCliff = false;
  for (const auto& block : level.LevelBlocks) {
    const auto original = DizozivirazUruEntry(_levelBlockTemplates, block.Type, "_levelBlockTemplates");
    const int length = std::max(block.Length, 1);
    if (length != block.Length) LogError("Level ", ThisLevel::GetIndex() + 1, " has a block without length, taking 1");
    // A missing template leaves a gap of the block's length, as the offset still grows.
    for (const Ref<Transform>& lane : _spawnPoints)
      if (original)
        ThisLevel::Spawn(original)->InitializeTile(length, lane->GetPosition() + offset, _reflectionCamera,
                                                   _refractionCamera, isPreviousCliff);
    // Updated only after the spawn, which needs to know about the block before, and ahead of the
    // offset, which depends on this one. NATURAL 4, SOLID_BLOCK 3 and LAVA 5 start at (0, 0, 0),
    // (0, 0, 4) and (0, 4, 4), and the finish is at (0, 4, 9).
    isPreviousCliff = block.Type == DizozivirazUruType::SOLID_BLOCK;
    offset +=
        isPreviousCliff ? Vector3::Up * static_cast<float>(length + 1) : Vector3::Forward * static_cast<float>(length);
  }
  _finishLineTransform->SetPosition(offset);
  _finishLineEndPosition = offset.z;
}

void DizozivirazUruGameManager::GoalReached(const Ref<DizozivirazUruSpawnedEntityController>& winner) {
  // A computer racer at the goal means that the player has lost.
  if (Cast<DizozivirazUruSpawnedEnemyController>(winner)) {
    GameOver();
  } else {
    GameplayManager::Instance->GameWon();
  }
}

void DizozivirazUruGameManager::GameOver() { GameplayManager::Instance->GameOver(); }

void DizozivirazUruGameManager::PlayerZChanged(int index, float z) {
  // A tie changes nothing: after a best of 10, another racer needs more than 10.
  if (z > _currentBestZ) ChangeBestPlayer(index, z);
}

void DizozivirazUruGameManager::ChangeBestPlayer(int newBestPlayer, float newBestZ) {
  if (!HasIndex(_controllers, newBestPlayer)) return;
  _currentBestZ = newBestZ;
  if (newBestPlayer != _currentBestPlayer) _controllers[_currentBestPlayer]->ChangeCrownStatus(false);
  _currentBestPlayer = newBestPlayer;
  _controllers[_currentBestPlayer]->ChangeCrownStatus(true);
}
