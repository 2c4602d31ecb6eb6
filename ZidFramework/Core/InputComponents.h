#pragma once

#include "Engine/Math/Curve.h"
#include "Engine/Scene/SceneEvent.h"
#include "ZidFramework/Core/InputManagers.h"
#include "ZidFramework/Core/PrimaryPointer.h"
#include "ZidFramework/Core/Singleton.h"

namespace engine {
class Animator;
class Canvas;
class CanvasGroup;
class Image;
class Slider;
}  // namespace engine

// Aims in two steps: a slider swings from side to side until the player taps, then one swings up and down until the
// next tap.
class InputManagerDoubleAxisAim : public GameplayBehaviourBaseUpdateable {
 public:
  enum class DoubleAxisStateType { Hidden, Aim1, Aim2, Fading };

  DoubleAxisStateType CurrentState = DoubleAxisStateType::Hidden;
  engine::Ref<engine::Canvas> AimingCanvas;
  engine::Ref<engine::CanvasGroup> CanvasGroup;
  float FadeTime = 1;  // seconds, after the second tap
  engine::Ref<engine::Slider> SliderHorizontal;
  engine::Ref<engine::Transform> HorizontalHandleTransform;
  engine::Ref<engine::Slider> SliderVertical;
  engine::Ref<engine::Transform> VerticalHandleTransform;
  engine::Ref<engine::Transform> TargetTransform;  // the crosshair
  engine::Ref<engine::Transform> CenterTransform;  // its height in the first step
  float CurrentTime = 0;                           // seconds in this step
  float Period = 1;                                // seconds for a full swing, at least 0.01
  SafeEvent<engine::Vector3> OnAimComplete;        // where the crosshair is, as seen on the canvas

  void StartAiming();
  void StopAiming(bool instant);

  void OnCreated() override;
  void Setup() override;
  void Stop() override;
  void Unsetup(bool isQuittingGameplay) override;
  void CustomUpdate() override;

 private:
  float Swing();  // of this moment, 0 to 1; goes on with the time
  void MoveTarget(float x, float y);
  engine::Routine FadeCRT();
  COMPONENT(InputManagerDoubleAxisAim, GameplayBehaviourBaseUpdateable)
};

// Only tells where touches begin.
class InputManagerPressDown : public GameplayBehaviourInputManagerBase {
 public:
  SafeEvent<engine::Vector3> OnTouch;  // pixels on the screen

  void OnTouchBegan(const engine::Vector3& screenSpacePosition) override;
  COMPONENT(InputManagerPressDown, GameplayBehaviourInputManagerBase)
};

// A value that drags to the side and the keys for left and right change.
class HorizontalPositionInput : public engine::Component {
 public:
  engine::Vector2 MinMaxXLimits{-1000, 1000};
  bool UseKeyboardAxisRaw = false;
  float CurrentValue = 0;  // above 360 it goes on from 0, below -360 likewise
  float InitialValue = 0;
  float Speed = 1;                 // for both
  float TouchInputSpeed = 1;       // per pixel
  float KeyboardInputSpeed = 100;  // per second
  bool CanUseInput = true;

  void ResetPosition() { CurrentValue = InitialValue; }
  void OnFrame() override;
  void OnPhysicsStep() override;

 private:
  void Add(float value);

  RelativeDrag _drag;
  float _axis = 0;  // -1 to 1
  COMPONENT(HorizontalPositionInput, engine::Component)
};

class IProxyMovable {
 public:
  virtual void MoveBy(const engine::Vector2& v) = 0;  // in the world

 protected:
  ~IProxyMovable() = default;
};

// Lets the player drag a movable thing over the plane z = 0.
class ProxyMovableMouseInputController : public GameplayBehaviourBaseUpdateable {
 public:
  engine::Ref<IProxyMovable> IProxyMovableBehaviour;
  float Speed = 1;  // times the finger's

  void Setup() override;
  void CustomUpdate() override;

 private:
  engine::Vector3 _last;  // where the finger was, in the world
  int _hold = 0;          // by which it was there
  COMPONENT(ProxyMovableMouseInputController, GameplayBehaviourBaseUpdateable)
};

// Tells designers' event "OnPointerDown" when its element of the interface is pressed.
class PointerDownHandler : public engine::Component {
 public:
  void OnPointerDown(const engine::PointerEvent& event) override { _onPointerDown.Invoke(); }

 private:
  engine::SceneEvent _onPointerDown;
  COMPONENT(PointerDownHandler, engine::Component)
};

namespace CrossMobileInputUtilityZid {

engine::Vector3 GetFirstMouseTouchPosition();  // of the finger that plays, or the mouse; pixels

}

// A marker on the screen that shows where and when the player touches, or where he should: code may move and press it.
class InputTrackerView : public engine::Component {
 public:
  inline static Singleton<InputTrackerView> Instance;

  engine::Ref<engine::Canvas> Canvas;
  engine::Ref<engine::Transform> Transform;
  engine::Ref<engine::Image> PressedImage;
  engine::Ref<engine::Image> UnpressedImage;
  bool IsManuallyControlled = false;  // by code alone
  bool IsTrackingInputMousePosition = true;
  bool IsChangingImagesOnButtonPress = true;
  float TweenTime = 0.5f;  // seconds
  engine::Curve TweenCurve = engine::Curve::EaseInOut();
  SafeEvent<> OnTweenFinished;
  engine::SceneEvent OnPressed;
  engine::SceneEvent OnReleased;

  void SetPressed(bool value);
  // Pixels on the screen.
  void SetPosition(const engine::Vector3& screenSpacePosition);
  void TweenToPosition(const engine::Vector3& screenSpacePosition);

  void OnFirstFrame() override;
  void OnFrame() override;

 private:
  void ShowPressed(bool value);
  engine::Routine TweenCRT();

  engine::Vector3 _tweenTargetPosition;
  COMPONENT(InputTrackerView, engine::Component)
};

// A marker with an animation for each.
class InputTrackerViewDrunmo : public engine::Component {
 public:
  void Press();
  void Release();
  void OnCreated() override;

 private:
  engine::Ref<engine::Animator> _animator;
  float _speed = 1;
  COMPONENT(InputTrackerViewDrunmo, engine::Component)
};
