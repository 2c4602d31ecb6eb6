/*
 * Sets up a round and decides its end. Setup spawns the level, reads the goal from it, then spawns
 * the player and hands it that goal; from then on the player wins by reaching it and loses by
 * dying. Drags go through the main controller to the bat, and watchers in the level find the
 * player themselves and act on its position.
 */
#include "Games/ZizivozoVid/ZizivozoVidMainController.h"

#include "Engine/Platform/Screen.h"
#include "ZidFramework/Core/FillOwn.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(ZizivozoVidPlayerController,
         FIELDS(_transform, _batController, _movingEntity, _healthEntityController, OnBlockadeEnterRange,
                OnBlockadeExitRange, OnStop),
         OPERATIONS(GameOver))

void ZizivozoVidPlayerController::OnReset() {
  FillOwn(*this, _transform);
  FillOwn(*this, _batController);
  FillOwn(*this, _movingEntity);
  FillOwn(*this, _healthEntityController);
}

void ZizivozoVidPlayerController::Setup(float goalZ) {
  // Until this is set the goal lies at infinity, so OnFrame can't win.
  _goalZ = goalZ;
  _healthEntityController->OnDied.AddListener({this, &Self::GameOver});
}

// Reached both through death and directly from a blockade, so listeners of OnStop must bear
// repeated calls.
void ZizivozoVidPlayerController::GameOver() {
  GameplayManager::Instance->GameOver();
  OnStop.Invoke();
}

void ZizivozoVidPlayerController::OnFrame() {
  if (GetPosition().z < _goalZ) return;
  _movingEntity->Stop();
  GameplayManager::Instance->GameWon();
  OnStop.Invoke();
}

// ----------------------------------------------------------------------------------------------------------- the level

DESCRIBE(ZizivozoVidMainController, FIELDS(_playerTemplate, _followController, _inputController, _finishLineTransform))

void ZizivozoVidMainController::OnCreated() {
  _inputController->OnDragChangedDeltaFromLastMove.AddListener({this, &Self::OnDragDelta});
}

void ZizivozoVidMainController::Setup() {
  _levelInstance = ThisLevel::SpawnTemplate();
  if (!_levelInstance) return;
  const Transform& level = _levelInstance->GetTransform();
  // The finish line and the player both need the goal, so without one no player is spawned.
  if (level.GetChildCount() == 0) return LogError("The level ", _levelInstance->Name, " has no child for its goal");
  const float goalZ = level.GetChild(0)->GetPosition().z;

  _playerInstance = ThisLevel::Spawn<ZizivozoVidPlayerController>(_playerTemplate);
  if (!_playerInstance) return;
  ThisLevel::Follow(_followController, _playerInstance->GetMyTransform());
  _finishLineTransform->SetPosition({0, 0, goalZ});
  _playerInstance->Setup(goalZ);
}

void ZizivozoVidMainController::OnDragDelta(const Vector3& delta) {
  // Both axes are divided by the height, so a swing doesn't depend on the resolution: 192 pixels
  // on a screen 1920 high give 0.1.
  if (_playerInstance && GameplayManager::Instance->IsInGameplay())
    _playerInstance->RotateBat(Vector3(delta.x, delta.y, 0) / static_cast<float>(Screen::Height));
}

DESCRIBE(ZizivozoVidPlayerWatcher)

void ZizivozoVidPlayerWatcher::OnPhysicsStep() {
  if (_player) {
    Step(_player->GetPosition());
  } else {
    // A watcher can run before the player is spawned, so the search repeats in each physics step
    // until it succeeds. Step is first called one step later.
    _player = FindInScenes<ZizivozoVidPlayerController>();
  }
}
