/*
 * Spawns the player for a level, swaps it between forms and hands drags down to the form in use.
 * The manager's Setup spawns the controller and initializes it, which at once changes it into a
 * first form. From then on drags, releases and the end of the level pass from the manager through
 * the controller to the current form, and do nothing while there is none. The camera's target is a
 * separate point, which trails the form along z and moves over to a new form only after a wait.
 */
#include "Games/VoredoDov/VoredoDovPlayer.h"

#include "Engine/Platform/Screen.h"
#include "ZidFramework/Core/FollowTargetTransformController.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/InputManagers.h"
#include "ZidFramework/Core/Lists.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

namespace VoredoDov {

DESCRIBE(VoredoDovPlayerController, FIELDS(_possibleForms, _waitTimeBeforeCameraSwitch, _playerFollower),
         OPERATIONS(Transform, SetSteeringFactor, ResetSteeringFactor, StopPlayer))

void VoredoDovPlayerController::Initialize(const Ref<FollowTargetTransformController>& cameraFollow,
                                           const std::vector<VoredoDovTransformationType>& possibleTransformations,
                                           float levelWidth) {
  ThisLevel::Follow(cameraFollow, _playerFollower);
  _levelWidth = levelWidth;
  _possibleTransformations = possibleTransformations;
  if (_possibleTransformations.empty()) {
    LogError("Level ", ThisLevel::GetIndex() + 1, " allows no form: the first one runs");
    // Adds a value-initialized type, which is 0 and so stands for the first entry of
    // _possibleForms.
    _possibleTransformations.emplace_back();
  }
  Transform(GetTransform().GetPosition());
}

void VoredoDovPlayerController::Transform(const Vector3& positionToSet) {
  const Ref<VoredoDovPlayerForm> next = DrawOtherForm();
  // Leaves before anything is changed, so the form in use keeps running when there is no other to
  // draw.
  if (!next) return;
  if (_currentForm) _currentForm->GetObject().SetActive(false);
  _currentForm = next;
  _currentForm->GetObject().SetActive(true);
  _currentForm->Initialize(positionToSet, _levelWidth);
  // The routine reads _currentForm when its wait ends, not when it starts. After two quick changes
  // both waits therefore end on the newer form.
  StartRoutine(SwitchCameraCRT());
}

Ref<VoredoDovPlayerForm> VoredoDovPlayerController::DrawOtherForm() const {
  std::vector<Ref<VoredoDovPlayerForm>> others;
  for (const VoredoDovTransformationType type : _possibleTransformations) {
    // The type's number is the index into _possibleForms, so reordering either one changes which
    // form a level gets. With types 0 and 2 allowed and form 0 in use, only form 2 is left to
    // draw.
    const auto index = static_cast<std::size_t>(type);
    if (index >= _possibleForms.size() || !_possibleForms[index]) {
      LogError("The player has no form ", type);
    } else if (_possibleForms[index] != _currentForm) {
      others.push_back(_possibleForms[index]);
    }
  }
  return AnyOf(others);
}

Routine VoredoDovPlayerController::SwitchCameraCRT() {
  co_await Seconds(_waitTimeBeforeCameraSwitch);
  if (_currentForm) _transformToFollow = &_currentForm->GetTransform();
}

void VoredoDovPlayerController::OnLateFrame() {
  // Only z is taken over, so sideways steering doesn't move the camera's target. Before the first
  // wait has ended there is nothing to follow and the point stays where it is.
  if (_transformToFollow) _playerFollower->SetPosition({0, 0, _transformToFollow->GetPosition().z});
}

void VoredoDovPlayerController::SetSteeringFactor(float factor) {
  if (_currentForm) _currentForm->SetSteeringFactor(factor);
}

void VoredoDovPlayerController::ResetSteeringFactor() {
  if (_currentForm) _currentForm->ResetSteeringFactor();
}

void VoredoDovPlayerController::StopPlayer() {
  if (_currentForm) _currentForm->Stop();
}

DESCRIBE(VoredoDovPlayerManager, FIELDS(_playerSpawnPoint, _playerTemplate, _cameraFollow, _inputManager),
         OPERATIONS(OnDragChanged, OnDragReleased))

void VoredoDovPlayerManager::OnFirstFrame() {
  _inputManager->OnDragChangedDeltaFromLastMove.AddListener({this, &Self::OnDragChanged});
  _inputManager->OnDragOver.AddListener({this, &Self::OnDragReleased});
  GameplayManager::Instance->OnGameOver.AddListener({this, &Self::OnLevelEnded});
  GameplayManager::Instance->OnGameWon.AddListener({this, &Self::OnLevelEnded});
}

void VoredoDovPlayerManager::Setup() {
  const auto& level = ThisLevel::GetData<VoredoDovLevelDataSerializable>();
  _spawnedPlayer = ThisLevel::Spawn<VoredoDovPlayerController>(_playerTemplate, _playerSpawnPoint->GetPosition(),
                                                               Quaternion::Identity);
  _spawnedPlayer->Initialize(_cameraFollow, level.PossibleTransformations, level.LevelWidth * level.kMetresPerUnit);
  // Input opens a frame later, so drags that arrive during the setup frame don't steer.
  ThisLevel::Run(this, OpenInputCRT());
}

Routine VoredoDovPlayerManager::OpenInputCRT() {
  co_await NextFrame();
  _canUpdateInput = true;
}

void VoredoDovPlayerManager::OnDragChanged(const Vector3& delta) {
  // Dividing by the width makes the factor a share of the screen, the same for each resolution:
  // 108 pixels on a screen 1080 wide give 0.1, and a drag to the left gives a negative factor.
  if (_canUpdateInput && _spawnedPlayer && GameplayManager::Instance->IsInGameplay())
    _spawnedPlayer->SetSteeringFactor(delta.x / static_cast<float>(Screen::Width));
}

void VoredoDovPlayerManager::OnDragReleased() {
  // Not tied to _canUpdateInput or to running gameplay, so a finger that lifts after the level's
  // end still resets the steering.
  if (_spawnedPlayer) _spawnedPlayer->ResetSteeringFactor();
}

void VoredoDovPlayerManager::OnLevelEnded(int levelIndex) {
  if (_spawnedPlayer) _spawnedPlayer->StopPlayer();
}

}  // namespace VoredoDov
