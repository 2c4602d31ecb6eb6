#pragma once

#include "Engine/Animation/Tween.h"
#include "Engine/Audio/AudioSource.h"
#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/SafeEvent.h"

// Tells of presses on its collider.
class RozUzura3DUiElement : public engine::Component {
 public:
  engine::SceneEvent OnDown, OnUp;
  void OnPointerDown(const engine::PointerEvent&) override { OnDown.Invoke(); }
  void OnPointerUp(const engine::PointerEvent&) override { OnUp.Invoke(); }
  COMPONENT(RozUzura3DUiElement, engine::Component)
};

// A lever that springs back to its middle.
class RozUzura3DUiJoystick : public engine::Component {
 public:
  engine::Ref<engine::Transform> TargetTransform;
  engine::Vector3 LocalPositionMin, LocalPositionMax;
  float Scale = 3;            // value for a screen's width of drag
  engine::Vector2 Map{0, 1};  // the direction that counts

  float GetValue() const { return _value; }  // -1 to 1
  void DoReset() { Set(0); }
  void OnPointerDown(const engine::PointerEvent&) override;
  void OnFrame() override;
  void OnDisabled() override;

 private:
  void Set(float value);
  float _value = 0;
  engine::Vector2 _mouseDownPosition;
  bool _isSteering = false;
  COMPONENT(RozUzura3DUiJoystick, engine::Component)
};

// Is turned about its middle, and is the accelerator too.
class RozUzura3DUiSteeringWheel : public engine::Component {
 public:
  float SteeringWheelRotationMax = 90;  // degrees

  bool IsSteeringPressed() const { return _isSteering; }
  float GetSteeringAngleFactor() const { return _factor; }  // -1 to 1, positive to the left
  static float ToNormalizedAngleRange(float angle) { return engine::DeltaAngle(0, angle); }
  void OnPointerDown(const engine::PointerEvent&) override;
  void OnFrame() override;
  void OnDisabled() override { Release(); }

 private:
  void Turn(float angle);
  void Release();
  engine::Vector2 _mouseDownPosition;
  bool _isSteering = false;
  float _factor = 0;
  COMPONENT(RozUzura3DUiSteeringWheel, engine::Component)
};

// A sliding switch.
class RozUzura3DUiToggle : public engine::Component {
 public:
  engine::Ref<engine::Transform> Transform;  // stands in its on position
  engine::Vector3 LocalPositionOffset;       // from there to off
  engine::Ref<engine::AudioSource> ButtonPressSfx;
  SafeEvent<bool> OnToggleSwitch;

  bool GetValue() const { return _value; }
  void Switch();
  void SetValue(bool value);  // at once, and silently

 private:
  engine::Vector3 GetPlace();
  bool _value = false, _isInitialized = false;
  engine::Vector3 _localPositionOn;
  COMPONENT(RozUzura3DUiToggle, engine::Component)
};

// Tilts away and back to swap the driving controls for the crane's.
class RozUzuraConsoleController : public GameplayBehaviourBaseUpdateable {
 public:
  engine::Ref<RozUzura3DUiSteeringWheel> SteeringWheel;
  engine::Ref<RozUzura3DUiToggle> ReverseToggle;  // on: forward
  engine::Ref<RozUzura3DUiJoystick> HorizontalJoystick, VerticalJoystick;
  engine::Ref<engine::Transform> ConsoleTransform;
  float AngleDisplayed = 0, AngleHidden = 0;  // degrees about x
  engine::Ref<engine::SceneObject> DrivingConsole, ArmConsole;
  engine::Tween RunningTween;

  void Hide(bool doAnimate) { Tilt(true, doAnimate); }
  void Show(bool doAnimate) { Tilt(false, doAnimate); }
  void ShowDrivingConsole() { SwapTo(true); }
  void ShowArmConsole() { SwapTo(false); }
  void Setup() override;
  void CustomUpdate() override {}
  void OnCreated() override;

 private:
  void Tilt(bool isHidden, bool doAnimate);
  engine::Tween TweenTo(bool isHidden);
  void SwapTo(bool isDriving);
  bool _isHidden = true;
  COMPONENT(RozUzuraConsoleController, GameplayBehaviourBaseUpdateable)
};
