#pragma once

#include "Engine/Rendering/Camera.h"
#include "Games/Zovoroz/ChopperCamera.h"

// A yaw button of the cockpit, tagged "Platform".
class ChopperButtonScript : public engine::Component {
 public:
  SceneEventFloat OnButtonPressed;  // in each frame that it is held
  SceneEventFloat OnButtonReleased;

  void Press() { OnButtonPressed.Invoke(_rotationDirection); }
  void Release() { OnButtonReleased.Invoke(0); }

 private:
  float _rotationDirection = 0;  // -1 to 1
  COMPONENT(ChopperButtonScript, engine::Component)
};

// Tilts the model of the cockpit's stick. It does so within its parent, since the cockpit turns with the view.
class ChopperJoystickMover : public engine::Component {
 public:
  void ControllerMoved(const engine::Vector3& direction);
  void ControllerReleased() { _joystickActive = false; }

  void OnLateFrame() override;

 private:
  void TurnTowards(const engine::Quaternion& goal);

  float _maxAngle = 0;           // degrees
  float _rotationLerpSpeed = 0;  // share of the way per second

  bool _joystickActive = false;
  COMPONENT(ChopperJoystickMover, engine::Component)
};

// Lets the finger work the cockpit: its stick, tagged "Waypoint", and its buttons.
class ChopperInputManager : public GameplayBehaviourBase {
 public:
  SceneEventVector3 OnDragMoved;  // the stick in each frame that it is held, and zero once when it is let go

  void ControllerPressed(const engine::Vector3& pos);
  void ControllerMoved(const engine::Vector3& direction);  // pixels from the press
  void ControllerReleased();

  void Setup() override {}
  void Stop() override { ControllerReleased(); }
  void Unsetup(bool isQuittingGameplay) override { ControllerReleased(); }

  void OnFirstFrame() override;
  void OnFrame() override;

 private:
  void Select(const engine::Ref<ChopperButtonScript>& button);

  engine::Ref<GameplayBehaviourInputManagerDraggable> _dragManager;
  float _deltaScaler = 0;  // deflection for a drag across the screen
  engine::Ref<ChopperCameraController> _cameraController;

  engine::Ref<engine::Camera> _camera;
  engine::Vector3 _currentControllerDirection;
  engine::Ref<ChopperButtonScript> _currentlySelectedButton;
  bool _joystickCanMove = false;
  COMPONENT(ChopperInputManager, GameplayBehaviourBase)
};

// A flat pad in place of the cockpit's stick. It reports in every frame, zero when idle.
class ChopperOnScreenJoystick : public GameplayBehaviourBase {
 public:
  SceneEventVector3 OnJoystickMoved;
  SceneEventBool OnJoystickStateChanged;

  void OnPressed();
  void OnReleased() { OnJoystickStateChanged.Invoke(_joystickPressed = false); }
  void ChangeLocalPos(const engine::Vector3& delta) { _joypadTransform->SetLocalPosition(delta * _maxDistance); }

  void Setup() override {}
  void Unsetup(bool isQuittingGameplay) override { OnReleased(); }

  void OnFrame() override;

 private:
  engine::Ref<engine::Transform> _joypadTransform;  // the knob
  float _maxDistance = 0;                           // that it moves
  float _deltaScaler = 0;                           // deflection for a drag across the screen

  bool _joystickPressed = false;
  engine::Vector2 _initialPosition;
  COMPONENT(ChopperOnScreenJoystick, GameplayBehaviourBase)
};
