#pragma once

#include "Engine/Rendering/Camera.h"
#include "ZidFramework/Core/InputManagers.h"

// At a security desk the player looks through the cameras of a building, one room at a time, and springs that room's
// traps. The level is won when every intruder has been hit, and is never lost.
class ZoziduriDiveMainController : public GameplayBehaviourBase {
 public:
  SafeEvent<engine::Vector2> OnJoystickDelta;  // for the desk's stick; x to the right
  SafeEvent<engine::Vector2> OnDragDelta;      // for the camera
  SafeEvent<> OnJoystickRelease;

  void Setup() override;  // before that of the cameras, and theirs before that of the buttons
  void Unsetup(bool isQuittingGameplay) override {}
  void OnCreated() override;

 private:
  void OnJoystickDeltaChanged(engine::Vector2 offset);
  void OnDragPressed(engine::Vector3 screenPosition);
  void OnDragged(engine::Vector3 way);
  void OnDragOver();
  void LetGoOfStick() { _isUsingJoystick = !_mustHitJoystickTriggerToUseJoystick; }

  engine::Ref<GameplayBehaviourInputManagerJoystick> _joystickInput;
  engine::Ref<GameplayBehaviourInputManagerDraggable> _draggableInput;
  engine::Ref<engine::Camera> _raycastCamera;
  engine::LayerMask _castLayerMask = engine::LayerMask::All();
  bool _useDragPositionOffset = true;  // the camera turns by the finger's way; off: by the stick's offset
  bool _mustHitJoystickTriggerToUseJoystick = false;
  bool _isUsingJoystick = false;
  COMPONENT(ZoziduriDiveMainController, GameplayBehaviourBase)
};
