/*
 * Spawns the runner, hangs the camera root on it, sets up its level and evolution, connects
 * dragging to its sideways movement, and finally switches the game state. Stop takes the camera
 * root off the runner again.
 */
#include "Games/Quarnovex/QuarnovexMainController.h"

#include "Games/DedivudodAri2/DedivudodAri2LevelController.h"
#include "Games/Quarnovex/QuarnovexEvolution.h"
#include "ZidFramework/Core/InputManagers.h"
#include "ZidFramework/Core/PrimaryPointer.h"
#include "ZidFramework/Core/StateMachine.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(QuarnovexMainController, FIELDS(_playerTemplate, CameraRootTransform, _playerSpawnPosition, _levelController,
                                         _inputController, GameState))

void QuarnovexMainController::Setup() {
  _playerInstance = ThisLevel::Spawn<QuarnovexPlayerController>(_playerTemplate, _playerSpawnPosition->GetPosition(),
                                                                Quaternion::Identity);
  ThisLevel::Restore(CameraRootTransform);
  CameraRootTransform->SetParent(_playerInstance->CurveAlignedTransform);
  // Position and rotation are local, so they are reset after the change of parent; the camera root
  // then lies exactly on the runner's transform.
  CameraRootTransform->SetLocalPosition(Vector3::Zero);
  CameraRootTransform->SetLocalRotation(Quaternion::Identity);
  _playerInstance->Setup(_levelController);
  // The result isn't checked, so the player template must carry this component.
  _playerInstance->Find<QuarnovexPlayerEvolutionController>()->Setup();
  SteerByDrag(_inputController, {_playerInstance, &QuarnovexPlayerController::MoveDeltaXLocal});
  // Comes last, so that the state finds a runner that is set up and can be steered.
  GameState->ChangeToThisState();
}

void QuarnovexMainController::Stop() { CameraRootTransform->SetParent(nullptr); }
