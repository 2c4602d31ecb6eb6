/*
 * Sets up a level with its stick and turns finger drags into sideways slides. Setup spawns the
 * level first, since its first child gives the stick's position. Input listeners are added once
 * and stay across levels, so each drag is checked against the stick and the state of the game. At
 * the end the stick gets a last kick and is free to tumble.
 */
#include "Games/VovareRezize/VovareRezizeMainController.h"

#include "ZidFramework/Core/CameraManager.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(VovareRezizeLevelDataMono, FIELDS(TargetColorIndex))
DESCRIBE(VovareRezizeMainController, FIELDS(_playerTemplate, _inputManager, _stickWinBounceForceScale, _stickWinForce,
                                            _useReleaseForce, _stickReleaseForce))

void VovareRezizeMainController::OnCreated() {
  _inputManager->OnDragChangedDeltaFromLastMove.AddListener({this, &Self::OnDragChangedDelta});
  _inputManager->OnDragReleased.AddListener({this, &Self::OnDragReleased});
}

void VovareRezizeMainController::Setup() {
  _levelInstance = ThisLevel::SpawnTemplate();
  // An empty object stands in, because the goal controllers search the level without a null check.
  if (!_levelInstance) _levelInstance = ThisLevel::Own(NewObject("Empty Level"));
  const Transform& level = _levelInstance->GetTransform();
  if (level.GetChildCount() == 0) LogError("Level ", ThisLevel::GetIndex() + 1, " has no place for the stick to begin");
  const Vector3 start = level.GetChildCount() > 0 ? level.GetChild(0)->GetPosition() : level.GetPosition();
  _stickInstance = ThisLevel::Spawn<VovareRezizeStickController>(_playerTemplate, start, Quaternion::Identity);
}

void VovareRezizeMainController::Stop() {
  // Scales only the bounces to come: by default 30 becomes 60 and 5 becomes 10. The win kick below
  // keeps its own size.
  _stickInstance->ScaleForces(_stickWinBounceForceScale);
  _stickInstance->AddForce(_stickWinForce);
  _stickInstance->UnlockZRotation();
}

bool VovareRezizeMainController::IsSteering() const {
  return _stickInstance && GameplayManager::Instance->IsInGameplay();
}

void VovareRezizeMainController::OnDragChangedDelta(const Vector3& delta) {
  if (!IsSteering()) return;
  // Both points are projected onto the plane z = 0, so their difference is in world units, not
  // pixels.
  const Vector3 now = CameraManager::Instance->GetZ0WorldPosition(_inputManager->GetCurrentDraggedPosition());
  const Vector3 before = CameraManager::Instance->GetZ0WorldPosition(_inputManager->GetPreviousDraggedPosition());
  _stickInstance->Rotate(now.x - before.x);
}

void VovareRezizeMainController::OnDragReleased() {
  if (_useReleaseForce && IsSteering()) _stickInstance->AddForce(_stickReleaseForce, false);
}
