#include "Games/Quarnovex/QuarnovexMainController.h"

#include "Engine/Platform/Screen.h"
#include "Engine/Scene/Scene.h"
#include "Games/DedivudodAri2/DedivudodAri2LevelController.h"
#include "Games/Quarnovex/QuarnovexEvolution.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/InputManagers.h"

using namespace engine;

DESCRIBE(QuarnovexMainController, FIELDS(_playerTemplate, CameraRootTransform, _playerSpawnPosition, _levelController,
                                         _inputController, GameState))

void QuarnovexMainController::OnCreated() {
  _inputController->OnDragChangedDeltaFromLastMove.AddListener({this, &QuarnovexMainController::OnDragged});
}

void QuarnovexMainController::OnDragged(Vector3 delta) {
  if (GameplayManager::Instance->IsInGameplay())
    _playerInstance->MoveDeltaXLocal(delta.x / static_cast<float>(Screen::Width));
}

void QuarnovexMainController::Setup() {
  const Ref<SceneObject> player = Copy(_playerTemplate, _playerSpawnPosition->GetPosition(), Quaternion::Identity);
  _playerInstance = player->Find<QuarnovexPlayerController>();
  CameraRootTransform->SetParent(_playerInstance->CurveAlignedTransform);
  CameraRootTransform->SetLocalPosition(Vector3::Zero);
  CameraRootTransform->SetLocalRotation(Quaternion::Identity);
  _playerInstance->Setup(_levelController);
  player->Find<QuarnovexPlayerEvolutionController>()->Setup();
  GameState->ChangeToThisState();
}

void QuarnovexMainController::Stop() { CameraRootTransform->SetParent(nullptr); }

void QuarnovexMainController::Unsetup(bool isQuittingGameplay) {
  CameraRootTransform->SetParent(nullptr);
  CameraRootTransform->SetPositionAndRotation(Vector3::Zero, Quaternion::Identity);
  if (!_playerInstance) return;
  _playerInstance->GetObject().SetActive(false);
  Destroy(&_playerInstance->GetObject());
  QuarnovexPlayerEvolutionController::instance = nullptr;  // the next runner may come before the frame has ended
}
