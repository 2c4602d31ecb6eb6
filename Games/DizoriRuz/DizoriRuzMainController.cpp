/*
 * Runs a level in which one drag steers two characters. The finger's controller turns drags into
 * shares of the screen width and passes them to the pair's controller, which spawns both, moves
 * them in opposite directions and reports progress. The level is won when the player reaches the
 * finish line and lost at the first death. Setup clears what the last level left before anything
 * new is spawned.
 */
#include "Games/DizoriRuz/DizoriRuzMainController.h"

#include <algorithm>

#include "Engine/Platform/Screen.h"
#include "Publishing/Sdk/SDKManager.h"
#include "ZidFramework/Components/Ragdoll.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

// ------------------------------------------------------------------------------------------------------------ the pair

DESCRIBE(DizoriRuzCharacterMainController::TemplateData, FIELDS(PlayerTemplate, CloneTemplate, LevelIndicesList))
DESCRIBE(DizoriRuzCharacterMainController,
         FIELDS(_straightRunnerLevelController, _cameraController, _playerRootTransform, _templateDataList,
                _playerSpawnTransform, _disableObstaclesOnGameStop),
         OPERATIONS(Move))

void DizoriRuzCharacterMainController::Setup() {
  Super::Setup();
  _finalPositionZ = 0;
  _obstacleList.clear();
  _didMovePlayers = false;
  OnProgressChanged.Invoke(0);

  const TemplateData* templates = FindTemplates();
  // Without a pair ReadLevelCRT does not run either, so _finalPositionZ stays 0 and CustomUpdate
  // leaves the player alone.
  if (!templates) return;
  _playerController = Spawn(templates->PlayerTemplate, 1);
  _cloneController = Spawn(templates->CloneTemplate, -1);
  ThisLevel::Follow(_cameraController, _playerController->GetCameraTargetTransform());
  if (const auto sync = _playerController->FindInChildren<GenericRagdollSyncController>())
    sync->OtherSync = _cloneController->FindInChildren<GenericRagdollSyncController>();
  ThisLevel::Run(this, ReadLevelCRT());
}

const DizoriRuzCharacterMainController::TemplateData* DizoriRuzCharacterMainController::FindTemplates() const {
  const int levelCount = static_cast<int>(LevelManager::Instance->LevelDataManager->LevelData.size());
  // The index wraps round the level list: with 10 levels, 12 becomes 2. The minimum of 1 avoids a
  // division by zero when the list is empty.
  const int index = ThisLevel::GetIndex() % std::max(levelCount, 1);
  for (const TemplateData& data : _templateDataList)
    if (std::ranges::count(data.LevelIndicesList, index) > 0) return &data;
  LogError("No pair of templates lists the level index ", index);
  return _templateDataList.empty() ? nullptr : &_templateDataList.front();
}

Ref<DizoriRuzCharacterController> DizoriRuzCharacterMainController::Spawn(const Ref<SceneObject>& original,
                                                                          float side) {
  // A side of -1 mirrors x alone: from a spawn point at x = 1.5 the player starts at 1.5 and the
  // clone at -1.5, level in height and z.
  const Vector3 position = Scale(_playerSpawnTransform->GetPosition(), Vector3(side, 1, 1));
  const auto character = ThisLevel::Spawn<DizoriRuzCharacterController>(
      original, position, _playerSpawnTransform->GetRotation(), _playerRootTransform);
  character->OnDie.AddListener({this, &Self::OnDie});
  return character;
}

// By then the level is built, wherever its builder stands in the list, and the last one is gone.
Routine DizoriRuzCharacterMainController::ReadLevelCRT() {
  co_await NextFrame();
  // Until this is set, progress stays 0 and the level cannot be won.
  _finalPositionZ = _straightRunnerLevelController->FinishLineTransform->GetPosition().z;
  if (_disableObstaclesOnGameStop) _obstacleList = FindAllInScenes<DizoriRuzMovingObstacleController>();
}

void DizoriRuzCharacterMainController::Move(float x) {
  if (!_playerController) return;
  // The first drag sets both running; later ones only steer.
  if (!std::exchange(_didMovePlayers, true)) {
    _playerController->StartRunning();
    _cloneController->StartRunning();
  }
  _playerController->Move(x);
  _cloneController->Move(-x);
}

void DizoriRuzCharacterMainController::CustomUpdate() {
  // Progress is measured from z = 0, not from the spawn point, and by the player alone: at z = 50
  // with the finish at 200 it is 0.25.
  const float progress = _finalPositionZ > 0 ? Clamp01(_playerController->GetPositionZ() / _finalPositionZ) : 0;
  OnProgressChanged.Invoke(progress);
  if (progress >= 1) GameplayManager::Instance->GameWon();
}

void DizoriRuzCharacterMainController::OnDie() {
  // Stop changes only a character that runs, so the dead one stays Dead and the other becomes
  // Lost. If that one is hit later it still dies, and this method runs again with both dead.
  _playerController->Stop(false);
  _cloneController->Stop(false);
  if (_playerController->IsDead() && _cloneController->IsDead()) {  // they fall as mirror images, too
    _playerController->ResetZOffset();
    _cloneController->ResetZOffset();
    const auto sync = _playerController->FindInChildren<GenericRagdollSyncController>();
    if (sync && sync->OtherSync) sync->SetIsSyncing(true);
  }
  GameplayManager::Instance->GameOver();
}

void DizoriRuzCharacterMainController::Stop() {
  Super::Stop();
  for (const auto& obstacle : _obstacleList)
    if (obstacle) obstacle->SetEnabled(false);
  for (const auto& character : {_playerController, _cloneController})
    if (character) character->Stop(true);
}

// ---------------------------------------------------------------------------------------------------------- the finger

DESCRIBE(DizoriRuzMainController, FIELDS(_inputController, _characterMainController))

void DizoriRuzMainController::OnCreated() {
  _inputController->OnDragChangedDeltaFromLastMove.AddListener({this, &Self::OnDragDelta});
}

void DizoriRuzMainController::Setup() { StartRoutine(AllowMovingCRT()); }

Routine DizoriRuzMainController::AllowMovingCRT() {
  // Drags are dropped for two frames, while ReadLevelCRT waits one before it reads the finish
  // line.
  co_await NextFrame();
  co_await NextFrame();
  _canMove = true;
}

void DizoriRuzMainController::Stop() {
  // A Stop within those two frames would otherwise be followed by _canMove turning true.
  StopRoutines("AllowMovingCRT");
  _canMove = false;
}

void DizoriRuzMainController::OnDragDelta(const Vector3& delta) {
  // A drag of 108 pixels on a screen 1080 wide gives 0.1, so the same share of the screen steers
  // equally far at each resolution.
  if (_canMove) _characterMainController->Move(delta.x / static_cast<float>(Screen::Width));
}

void DizoriRuzMainController::OnFocus(bool hasFocus) {
  if (hasFocus) SDKManager::Instance->ShowInters();
}
