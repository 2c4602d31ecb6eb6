/*
 * Places the camera for each level and decides whether the swiping hint is shown. The camera's
 * start comes from the middle of the last lane and its end from the size of the grid, and two
 * tweens carry it from one to the other. The hint depends on a stored flag, which is read once at
 * creation and written when a late enough level is won.
 */
#include "Games/Rur3E/Rur3EViews.h"

#include "Games/Rur3E/Rur3ELogicController.h"
#include "ZidFramework/Core/CameraManager.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/StoredValues.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(Rur3E::Rur3ECameraMover, FIELDS(CamY, _levelController, _camEndPosition, _moveDuration, CamYMinMax,
                                         _cameraHeightMultiplier, MoveCameraCurve, OnCameraMovementFinish))
DESCRIBE(Rur3E::Rur3ETutorialController, FIELDS(TutorialGestures, UseTutorial, HideOnFirstTouch, ShowFirstXLevels),
         OPERATIONS(HideGesture, SetDidPlayTutorial, ClearSave, Load, Save))

namespace Rur3E {

void Rur3ECameraMover::Setup() {
  // Both ends must be set before ZoomOutCamera, which starts from where the camera stands and
  // reads the end as it is then.
  SetCameraStartPosition();
  SetCameraEndHeight(FindMaxGridHeight(), FindMaxGridWidth());
  SetCameraEndPosition(FindMaxGridHeight());
  ZoomOutCamera();
}

void Rur3ECameraMover::SetCameraStartPosition() {
  _camStartPos = _levelController->GetCellPosition(FindMiddleEndBlockForCameraStartingPosition()) + Vector3(1.5f, 4, 0);
  GoToStart();
}

void Rur3ECameraMover::GoToStart() {
  CamY->SetPosition(_camStartPos);
  CameraManager::Instance->CameraTransform->SetRotation(_camStartRot);
}

void Rur3ECameraMover::SetCameraEndHeight(int xMax, int yMax) {
  _camEndPosition->SetPosition(
      {0, Clamp(_cameraHeightMultiplier * std::max(xMax, yMax), CamYMinMax.x, CamYMinMax.y), 0});
}

void Rur3ECameraMover::SetCameraEndPosition(int xMax) {
  const Vector3 end = _camEndPosition->GetPosition();
  // Only z changes, so the height set just before is kept. Seven cells, 0 to 6, have their middle
  // at 3.
  _camEndPosition->SetPosition({end.x, end.y, (xMax - 1) * 0.5f});
}

void Rur3ECameraMover::ZoomOutCamera() {
  ThisLevel::Own(MoveLocalTo(CamY, _camEndPosition->GetPosition(), _moveDuration)
                     .Ease(MoveCameraCurve)
                     .OnComplete({this, [this] { OnCameraMovementFinish.Invoke(); }}));
  ThisLevel::Own(RotateLocalTo(CameraManager::Instance->CameraTransform, _camEndPosition->GetRotation(), _moveDuration)
                     .Ease(MoveCameraCurve));
}

void Rur3ETutorialController::OnCreated() {
  Load();
  // Added at creation and not in Setup, so that it is added once and not for each level.
  GameplayManager::Instance->OnGameWon.AddListener({this, &Self::OnGameWon});
}

void Rur3ETutorialController::Setup() {
  TutorialGestures->SetActive(ShouldPlayTutorial());
  if (HideOnFirstTouch) Rur3ELogicController::Instance->OnFirstSwipe.AddListener({this, &Self::HideGesture});
}

void Rur3ETutorialController::OnGameWon(int index) {
  // With ShowFirstXLevels at 2, a win at index 0 changes nothing, and one at index 1 or later ends
  // the tutorial for good, until ClearSave.
  if (!DidPlayTutorial && index >= ShowFirstXLevels - 1) SetDidPlayTutorial(true);
}

void Rur3ETutorialController::SetDidPlayTutorial(bool value) {
  DidPlayTutorial = value;
  Save();
}

void Rur3ETutorialController::Load() { DidPlayTutorial = StoredSettings::GetInt(PPKey_DidPlayTutorial, 0) == 1; }
void Rur3ETutorialController::Save() { Store(PPKey_DidPlayTutorial, DidPlayTutorial ? 1 : 0); }

}  // namespace Rur3E
