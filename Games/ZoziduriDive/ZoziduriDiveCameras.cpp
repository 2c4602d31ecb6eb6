/*
 * Turns the cameras in a level's rooms and switches between them. Drags go to the current camera
 * alone, and choosing an index hides the old view and shows the new one. The index is announced by
 * an event, which the caption and the activation controllers follow; both also read it directly
 * when they start.
 */
#include "Games/ZoziduriDive/ZoziduriDiveCameras.h"

#include "Engine/Scene/Scene.h"
#include "ZidFramework/Core/Lists.h"
#include "ZidFramework/Meta/Translated.h"

using namespace engine;

DESCRIBE(ZoziduriDiveCameraController,
         FIELDS(_rotationXTransform, _rotationYTransform, _useRotationSpeed, _rotationAngleSpeed, _xRotationAngleRange,
                _yRotationAngleRange, _invertRotationX, _invertRotationY, _ignoreZeroDelta, _objectToActivate),
         OPERATIONS(SetActive, ResetRotation))

void ZoziduriDiveCameraController::SetActive(bool value) {
  if (_objectToActivate) _objectToActivate->SetActive(value);
}

void ZoziduriDiveCameraController::UpdateRotation(const Vector2& delta) {
  // When the input is a position, zero means the middle of the range; skipping it leaves the
  // camera where it last pointed.
  if (_ignoreZeroDelta && delta.Length() < 0.00001f) return;
  const float down = _invertRotationX ? delta.y : -delta.y, right = _invertRotationY ? -delta.x : delta.x;
  // By speed, an angle of 42 with speed 2 and input 3 would reach 48 and is held at 45 by the
  // default range. By position, inputs of -1 to 1 span the range, so 0.5 lands at three quarters
  // of it, 22.5 degrees.
  const auto turn = [this](float angle, float input, const Vector2& range) {
    return _useRotationSpeed ? Clamp(angle + _rotationAngleSpeed * input, range.x, range.y)
                             : Lerp(range.x, range.y, 0.5f + 0.5f * input);
  };
  TurnTo(turn(_xRotationAngle, down, _xRotationAngleRange), turn(_yRotationAngle, right, _yRotationAngleRange));
}

void ZoziduriDiveCameraController::TurnTo(float pitch, float yaw) {
  // The fields are stored along with the transforms, as the next turn by speed starts from them.
  _rotationXTransform->SetLocalEuler({_xRotationAngle = pitch, 0, 0});
  _rotationYTransform->SetLocalEuler({0, _yRotationAngle = yaw, 0});
}

DESCRIBE(ZoziduriDiveCameraMainController, FIELDS(_mainController, _canMove), OPERATIONS(SetCanMove, SetCameraIndex))

void ZoziduriDiveCameraMainController::OnCreated() { _mainController->OnDragDelta.AddListener({this, &Self::Turn}); }

void ZoziduriDiveCameraMainController::Setup() {
  _cameraControllerList.clear();
  const auto level = FindInScenes<ZoziduriDiveLevelController>();
  for (int i = 0; level && i < level->GetRoomCount(); ++i) {
    // A room without a camera still takes a place, as a null, so that indices keep matching the
    // rooms.
    _cameraControllerList.push_back(level->GetRoomAtIndex(i)->FindInChildren<ZoziduriDiveCameraController>());
    if (!_cameraControllerList.back()) LogError("Room ", i + 1, " has no camera");
  }
}

void ZoziduriDiveCameraMainController::SetCameraIndex(int index) {
  if (!HasIndex(_cameraControllerList, index)) return LogError("There is no camera ", index + 1);
  // Listeners hear of the new index before the views are swapped below. A refused index gets no
  // further than the check above and leaves the old camera on.
  SetCurrentCameraControllerIndex(index);
  const auto previous = std::exchange(_currentCameraController, _cameraControllerList[index]);
  // Choosing the current camera again mustn't switch it off.
  if (previous && previous != _currentCameraController) previous->SetActive(false);
  if (_currentCameraController) _currentCameraController->SetActive(true);
}

void ZoziduriDiveCameraMainController::Turn(Vector2 delta) {
  if (_canMove && _currentCameraController) _currentCameraController->UpdateRotation(delta);
}

DESCRIBE(ZoziduriDiveCameraMainView, FIELDS(_controller, _canvas, _text, _prefix))

void ZoziduriDiveCameraMainView::OnCreated() {
  _canvas->SetEnabled(false);
  _controller->OnCurrentCameraControllerIndexChanged.AddListener({this, &Self::ShowIndex});
}

void ZoziduriDiveCameraMainView::Setup() {
  _canvas->SetEnabled(true);
  ShowIndex(_controller->GetCurrentCameraControllerIndex());
}

// Indices count from 0 but the caption from 1.
void ZoziduriDiveCameraMainView::ShowIndex(int index) { _text->Text = Join(Translated(_prefix), index + 1); }

DESCRIBE(ZoziduriDiveActivationController, FIELDS(_levelController, _roomController, _objectsToActivate))

void ZoziduriDiveActivationController::OnReset() {
  // Only empty references are looked up, so ones set by hand stay.
  if (!_levelController) _levelController = FindInParents<ZoziduriDiveLevelController>();
  if (!_roomController) _roomController = FindInParents<ZoziduriDiveLevelRoomController>();
}

void ZoziduriDiveActivationController::OnFirstFrame() {
  OnReset();  // a room in a file of its own knows of no level
  const auto cameras = FindInScenes<ZoziduriDiveCameraMainController>();
  cameras->OnCurrentCameraControllerIndexChanged.AddListener({this, &Self::ShowIndex});
  ShowIndex(cameras->GetCurrentCameraControllerIndex());
}

void ZoziduriDiveActivationController::ShowIndex(int index) {
  // Comparing rooms rather than numbers means that a room needn't know its own index.
  for (const auto& object : _objectsToActivate)
    object->SetActive(_levelController->GetRoomAtIndex(index) == _roomController);
}
