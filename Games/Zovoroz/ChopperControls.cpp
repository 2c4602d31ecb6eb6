/*
 * Turns presses and drags into steering. On a press the input manager casts a ray into the cockpit
 * and lets the tag it hits decide between button and stick. OnFrame() then repeats what is held
 * until the release, and meanwhile drags don't turn the camera. The flat joystick gives the same
 * kind of deflection from its own press point, and the mover just tilts the visible stick.
 */
#include "Games/Zovoroz/ChopperControls.h"

#include "Engine/Platform/Screen.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Core/CameraManager.h"
#include "ZidFramework/Core/PrimaryPointer.h"

using namespace engine;

DESCRIBE(ChopperButtonScript, FIELDS(OnButtonPressed, OnButtonReleased, _rotationDirection), OPERATIONS(Press, Release))
DESCRIBE(ChopperJoystickMover, FIELDS(_maxAngle, _rotationLerpSpeed), OPERATIONS(ControllerMoved, ControllerReleased))
DESCRIBE(ChopperInputManager, FIELDS(OnDragMoved, _dragManager, _deltaScaler, _cameraController))
DESCRIBE(ChopperOnScreenJoystick,
         FIELDS(OnJoystickMoved, OnJoystickStateChanged, _joypadTransform, _maxDistance, _deltaScaler),
         OPERATIONS(OnPressed, OnReleased, ChangeLocalPos))

namespace {

// With a scaler of 2, 250 pixels of 1000 give 0.5, while 900 would give 1.8 and are cut to 1.
// Cutting the length rather than each axis keeps the direction.
Vector3 DeflectionOf(const Vector2& pixels, float scaler) {
  return ClampLength(Vector3(pixels.x / Screen::Width, pixels.y / Screen::Height, 0) * scaler, 1);
}

}  // namespace

void ChopperJoystickMover::ControllerMoved(const Vector3& direction) {
  // A zero direction counts as letting go, so OnLateFrame() brings the stick upright.
  _joystickActive = direction != Vector3::Zero;
  TurnTowards(Quaternion::Euler(_maxAngle * direction.y, 0, -_maxAngle * direction.x));
}

void ChopperJoystickMover::OnLateFrame() {
  if (!_joystickActive && GetTransform().GetLocalRotation() != Quaternion::Identity) TurnTowards(Quaternion::Identity);
}

void ChopperJoystickMover::TurnTowards(const Quaternion& goal) {
  // Goes a share of the remaining way in each call, so the turn slows down as it nears the goal.
  GetTransform().SetLocalRotation(Slerp(GetTransform().GetLocalRotation(), goal, _rotationLerpSpeed * Time::Step));
}

void ChopperInputManager::OnFirstFrame() {
  _camera = CameraManager::Instance->Camera;
  _dragManager->OnDragPressed.AddListener({this, &Self::ControllerPressed});
  _dragManager->OnDragChangedDelta.AddListener({this, &Self::ControllerMoved});
  _dragManager->OnDragOver.AddListener({this, &Self::ControllerReleased});
}

// A press that hits neither tag leaves the camera free to turn with the drag.
void ChopperInputManager::ControllerPressed(const Vector3& pos) {
  const Hit hit = Physics::Raycast(_camera->ScreenToRay(Vector2(_dragManager->GetCurrentDraggedPosition())));
  if (!hit) return;
  const SceneObject& control = hit.Collider->GetObject();
  if (control.Tag == "Platform") {
    _cameraController->SetRotationStopped(true);
    Select(control.Find<ChopperButtonScript>());
  } else if (control.Tag == "Waypoint") {
    _cameraController->SetRotationStopped(true);
    _joystickCanMove = true;
  }
}

void ChopperInputManager::Select(const Ref<ChopperButtonScript>& button) {
  // Choosing the held button again doesn't release it. Choosing none releases whatever is held.
  if (_currentlySelectedButton && _currentlySelectedButton != button) _currentlySelectedButton->Release();
  _currentlySelectedButton = button;
  if (button) button->Press();
}

void ChopperInputManager::ControllerMoved(const Vector3& direction) {
  // Stored even when the stick isn't held, since OnFrame() sends it only while _joystickCanMove is
  // set.
  _currentControllerDirection = DeflectionOf(Vector2(direction), _deltaScaler);
}

void ChopperInputManager::ControllerReleased() {
  _cameraController->SetRotationStopped(false);
  _currentControllerDirection = {};
  Select(nullptr);
  // Stop() and Unsetup() come here too, perhaps with nothing held. Clearing the flag in the same
  // step sends the closing zero once for each hold.
  if (std::exchange(_joystickCanMove, false)) OnDragMoved.Invoke(Vector3());
}

// Repeats in each frame, so that a finger that rests without moving goes on steering.
void ChopperInputManager::OnFrame() {
  if (_joystickCanMove) OnDragMoved.Invoke(_currentControllerDirection);
  if (_currentlySelectedButton) _currentlySelectedButton->Press();
}

void ChopperOnScreenJoystick::OnPressed() {
  // The stick's middle is wherever the finger lands, so a press by itself gives no deflection.
  _initialPosition = PrimaryPointer::GetPosition();
  _joystickPressed = true;
  OnJoystickStateChanged.Invoke(true);
}

void ChopperOnScreenJoystick::OnFrame() {
  // Comes before the report, so the frame of the release already sends zero. It answers to a
  // release anywhere, so listeners may hear false without a true before it.
  if (Input::IsMouseReleased(0)) OnReleased();  // the pad is of the interface
  OnJoystickMoved.Invoke(_joystickPressed ? DeflectionOf(PrimaryPointer::GetPosition() - _initialPosition, _deltaScaler)
                                          : Vector3());
}
