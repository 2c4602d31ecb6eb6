/*
 * Starts and ends a level of the game. Setup spawns the level, then the player at the level's
 * start, and ties the camera and the drag input to the player's runner. Unsetup takes the camera
 * off the runner and puts it in a fixed place, and also runs once on creation.
 */
#include "Games/VidodivarAve/VidodivarAveMainController.h"

#include "Games/VidodivarAve/VidodivarAveCameraController.h"
#include "Games/VidodivarAve/VidodivarAveLevel.h"
#include "Games/VidodivarAve/VidodivarAveLevelRunner.h"
#include "Games/VidodivarAve/VidodivarAvePlayer.h"
#include "ZidFramework/Core/CameraManager.h"
#include "ZidFramework/Core/InputManagers.h"
#include "ZidFramework/Core/PrimaryPointer.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(VidodivarAveMainController, FIELDS(_playerTemplate, _detonationDelay, _winDelay))

void VidodivarAveMainController::OnCreated() {
  Instance = this;
  _inputController = Find<GameplayBehaviourInputManagerDraggable>();
  Unsetup(false);
}

void VidodivarAveMainController::Setup() {
  const Ref<Transform> home = &GetTransform();
  // The level has to come first: the player and its runner look it up through its Instance while
  // they are created.
  const auto level = ThisLevel::SpawnTemplate<VidodivarAveLevelController>(Vector3(), Quaternion::Identity, home);
  if (!level) return;
  const Ref<VidodivarAveLevelRunner> runner =
      ThisLevel::Spawn(_playerTemplate, level->GetPlayerStartPosition(), level->GetPlayerStartRotation(), home)
          ->GetRunner();
  // The target is set before the camera controller is enabled, because enabling makes it jump to
  // its target.
  VidodivarAveCameraController::Instance->SetFollowTarget(runner->GetPathTracker());
  VidodivarAveCameraController::Instance->SetEnabled(true);
  SteerByDrag(_inputController, {runner, &VidodivarAveLevelRunner::Swerve});
}

void VidodivarAveMainController::Unsetup(bool isQuittingGameplay) {
  VidodivarAveCameraController::Instance->ClearFollowTarget();
  VidodivarAveCameraController::Instance->SetEnabled(false);
  CameraManager::Instance->CameraTransform->SetPositionAndRotation({0, 2.5f, -10}, Quaternion::Identity);
}
