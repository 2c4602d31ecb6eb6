/*
 * Turns touches at the desk into button presses, stick movement and camera movement. A press casts
 * a ray and looks for a button or the stick; after that, joystick and drag events pass only while
 * the stick is in use. One setting chooses which of the two inputs moves the camera.
 */
#include "Games/ZoziduriDive/ZoziduriDiveMainController.h"

#include "Games/ZoziduriDive/ZoziduriDiveDesk.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(ZoziduriDiveMainController, FIELDS(_joystickInput, _draggableInput, _raycastCamera, _castLayerMask,
                                            _useDragPositionOffset, _mustHitJoystickTriggerToUseJoystick))

void ZoziduriDiveMainController::OnCreated() {
  _joystickInput->OnJoystickDeltaChanged.AddListener({this, &Self::OnJoystickDeltaChanged});
  _draggableInput->OnDragPressed.AddListener({this, &Self::OnDragPressed});
  _draggableInput->OnDragChangedDeltaFromLastMove.AddListener({this, &Self::OnDragged});
  _draggableInput->OnDragOver.AddListener({this, &Self::OnDragOver});
}

void ZoziduriDiveMainController::Setup() {
  // Without this the guard in OnJoystickDeltaChanged could drop the first offset; LetGoOfStick
  // then restores the normal state.
  _isUsingJoystick = true;
  OnJoystickDeltaChanged(_joystickInput->Joystick->DeltaOffset);
  LetGoOfStick();
  ThisLevel::SpawnTemplate<ZoziduriDiveLevelController>();
}

void ZoziduriDiveMainController::OnDragPressed(Vector3 screenPosition) {
  // The first hit that matches decides, so a button met before the stick wins, and the other way
  // round.
  for (const Hit& hit : CastIntoDesk(*_raycastCamera, screenPosition, _castLayerMask)) {
    if (const auto button = OwnerOf<ZoziduriDiveButtonController>(hit)) {
      button->Press();
      return LetGoOfStick();
    }
    if (_mustHitJoystickTriggerToUseJoystick && OwnerOf<ZoziduriDiveJoystickController>(hit)) {
      _isUsingJoystick = true;
      return;
    }
  }
}

void ZoziduriDiveMainController::OnJoystickDeltaChanged(Vector2 offset) {
  if (!_isUsingJoystick) return;
  // An offset of (0.5, 0.2) goes out as (-0.5, 0.2), to the stick and the camera alike.
  offset.x = -offset.x;
  OnJoystickDelta.Invoke(offset);
  if (!_useDragPositionOffset) OnDragDelta.Invoke(offset);
}

void ZoziduriDiveMainController::OnDragged(Vector3 way) {
  if (_isUsingJoystick && _useDragPositionOffset) OnDragDelta.Invoke(Vector2(way));
}

void ZoziduriDiveMainController::OnDragOver() {
  OnJoystickDeltaChanged({});  // the stick tells it too, but only when it is no longer used
  OnJoystickRelease.Invoke();
  LetGoOfStick();
}
