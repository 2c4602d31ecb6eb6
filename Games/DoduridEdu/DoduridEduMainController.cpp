/*
 * Runs a round from spawning the sausage to stopping it, and in between hands it the sideways drag
 * and backs the camera off as it grows. Setup must come first, because it makes the player
 * instance that the other methods drive; without one they leave the sausage and the camera alone.
 */
#include "Games/DoduridEdu/DoduridEduMainController.h"

#include "Engine/Scene/Time.h"
#include "Games/DoduridEdu/DoduridEduPlayerController.h"
#include "ZidFramework/Core/CameraManager.h"
#include "ZidFramework/Core/FollowTargetTransformController.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(DoduridEduMainController,
         FIELDS(_playerTemplate, _followController, _finishLineTransform, _cameraZoomSpeed, _cameraScaleAddPerSegment))

void DoduridEduMainController::Setup() {
  Super::Setup();
  _isGameOver = false;
  ThisLevel::Restore(&CameraManager::Instance->GetTransform());  // the score board turns it
  ThisLevel::Restore(CameraManager::Instance->CameraTransform);
  _playerInstance = ThisLevel::Spawn(_playerTemplate);
  _playerInstance->SetCanMove(true);
  _playerInstance->FinishLineZ = _finishLineTransform->GetPosition().z;
  ThisLevel::Follow(_followController, &_playerInstance->GetTransform());
}

void DoduridEduMainController::Stop() {
  Super::Stop();
  if (_playerInstance) _playerInstance->SetCanMove(false);
  _isGameOver = true;
}

void DoduridEduMainController::CustomUpdate() {
  if (_playerInstance) _playerInstance->AddTargetPosition(_drag.TakeScreenWidths().x);
}

void DoduridEduMainController::OnFrame() {
  Super::OnFrame();
  if (!_isGameOver && _playerInstance) ZoomOut();
}

// Each axis keeps whichever offset is larger in size, so losing segments doesn't bring the camera
// back. With (0, 0.1, -0.2) per segment, 20 segments need (0, 2, -4); a camera at (0, 3, -3) then
// heads for (0, 3, -4).
void DoduridEduMainController::ZoomOut() {
  Transform& camera = *CameraManager::Instance->CameraTransform;
  const Vector3 now = camera.GetLocalPosition();
  const Vector3 needed = _cameraScaleAddPerSegment * _playerInstance->GetSegmentCount();
  const auto farther = [](float a, float b) { return std::abs(a) > std::abs(b) ? a : b; };
  const Vector3 target{farther(now.x, needed.x), farther(now.y, needed.y), farther(now.z, needed.z)};
  camera.SetLocalPosition(MoveTowards(now, target, Time::Step * _cameraZoomSpeed));
}
