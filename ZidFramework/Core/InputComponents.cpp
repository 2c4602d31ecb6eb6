/*
 * Turns presses, drags and keys into values and events for the game, and draws a marker for them.
 * The aim runs as a small state machine driven by CustomUpdate: two swinging sliders are stopped
 * one after the other, the result is sent and the canvas fades. The drag components keep what they
 * saw in the last frame and act on the difference. The tracker view follows the mouse by itself
 * unless code takes it over.
 */
#include "ZidFramework/Core/InputComponents.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Pointer.h"
#include "Engine/Interface/Widgets.h"
#include "ZidFramework/Core/CameraManager.h"
#include "ZidFramework/Core/OverTime.h"

using namespace engine;

// ----------------------------------------------------------------------------------------------------------------- aim

DESCRIBE(InputManagerDoubleAxisAim,
         FIELDS(AimingCanvas, CanvasGroup, FadeTime, SliderHorizontal, HorizontalHandleTransform, SliderVertical,
                VerticalHandleTransform, TargetTransform, CenterTransform, Period),
         OPERATIONS(StartAiming, StopAiming))

void InputManagerDoubleAxisAim::OnCreated() {
  AimingCanvas->SetEnabled(false);
  SliderVertical->GetObject().SetActive(false);
}

void InputManagerDoubleAxisAim::Setup() {
  Super::Setup();
  StartAiming();
}

void InputManagerDoubleAxisAim::Stop() {
  Super::Stop();
  StopAiming(true);
}

void InputManagerDoubleAxisAim::Unsetup(bool isQuittingGameplay) {
  Super::Unsetup(isQuittingGameplay);
  StopAiming(true);
}

void InputManagerDoubleAxisAim::StartAiming() {
  CurrentState = DoubleAxisStateType::Aim1;
  SliderHorizontal->SetValue(0.5f);
  SliderVertical->SetValue(0.5f);
  MoveTarget(HorizontalHandleTransform->GetPosition().x, CenterTransform->GetPosition().y);
  // A fade still running from the last aim would go on lowering the alpha and finally hide the
  // canvas through StopAiming(true).
  StopRoutines("FadeCRT");
  CanvasGroup->Alpha = 1;
  AimingCanvas->SetEnabled(true);
  // At time 0 Swing gives 0.5, the value the slider was just set to, so the movement starts
  // without a jump.
  CurrentTime = 0;
}

void InputManagerDoubleAxisAim::StopAiming(bool instant) {
  if (instant) {
    CurrentState = DoubleAxisStateType::Hidden;
    AimingCanvas->SetEnabled(false);
    SliderVertical->GetObject().SetActive(false);
  } else {
    // Neither branch of CustomUpdate handles Fading, so taps are ignored while the canvas fades;
    // FadeCRT then finishes with the instant form, which hides everything.
    CurrentState = DoubleAxisStateType::Fading;
    StartRoutine(FadeCRT());
  }
}

Routine InputManagerDoubleAxisAim::FadeCRT() {
  co_await OverTime(FadeTime, [this](float t) { CanvasGroup->Alpha = 1 - t; });
  CanvasGroup->Alpha = 0;
  StopAiming(true);
}

void InputManagerDoubleAxisAim::CustomUpdate() {
  // Read once for both steps, and the else-if lets a frame handle only one of them, so a single
  // press cannot complete the whole aim.
  const bool isTapped = PrimaryPointer::IsPressed();
  if (CurrentState == DoubleAxisStateType::Aim1) {
    if (isTapped) {
      SliderVertical->SetValue(0);
      SliderVertical->GetObject().SetActive(true);
      CurrentTime = 0;
      CurrentState = DoubleAxisStateType::Aim2;
    } else {
      SliderHorizontal->SetValue(Swing());
      MoveTarget(HorizontalHandleTransform->GetPosition().x, TargetTransform->GetPosition().y);
    }
  } else if (CurrentState == DoubleAxisStateType::Aim2) {
    if (isTapped) {
      StopAiming(false);
      const Vector3 aim(HorizontalHandleTransform->GetPosition().x, VerticalHandleTransform->GetPosition().y, 0);
      LogError("On fire (", ToText(aim.x, 2), ", ", ToText(aim.y, 2), ", 0.00)");
      // Sent after StopAiming(false), so a listener may call StartAiming at once: that stops the
      // new fade. In the opposite order the fresh aim would be put into Fading.
      OnAimComplete.Invoke(aim);
    } else {
      SliderVertical->SetValue(Swing());
      MoveTarget(TargetTransform->GetPosition().x, VerticalHandleTransform->GetPosition().y);
    }
  }
}

float InputManagerDoubleAxisAim::Swing() {
  Period = std::max(Period, 0.01f);
  // A sine moved into the range 0 to 1. With a Period of 1 it gives 0.5 at the start, 1 at 0.25
  // seconds, 0.5 at 0.5 and 0 at 0.75. The lower bound on Period avoids a division by zero.
  const float value = std::sin(CurrentTime * 2 * Pi / Period) / 2 + 0.5f;
  CurrentTime += Time::Step;
  return value;
}

void InputManagerDoubleAxisAim::MoveTarget(float x, float y) {
  TargetTransform->SetPosition({x, y, TargetTransform->GetPosition().z});
}

// --------------------------------------------------------------------------------------------------- presses and drags

DESCRIBE(InputManagerPressDown)

void InputManagerPressDown::OnTouchBegan(const Vector3& screenSpacePosition) { OnTouch.Invoke(screenSpacePosition); }

DESCRIBE(HorizontalPositionInput,
         FIELDS(MinMaxXLimits, UseKeyboardAxisRaw, CurrentValue, InitialValue, Speed, TouchInputSpeed,
                KeyboardInputSpeed, CanUseInput),
         OPERATIONS(ResetPosition))

void HorizontalPositionInput::OnFrame() {
  if (!CanUseInput) return _drag.Reset();
  _axis = UseKeyboardAxisRaw ? Input::GetRawAxis("Horizontal") : Input::GetAxis("Horizontal");
  // A drag is a distance already covered, so it is added once and without a time factor. The axis
  // is a rate and is only stored here; OnPhysicsStep applies it: with the default speeds, a full
  // axis and a step of 0.02 seconds it adds 2.
  if (const float way = _drag.TakePixels().x; way != 0) Add(TouchInputSpeed * Speed * way);
}

void HorizontalPositionInput::OnPhysicsStep() {
  if (CanUseInput && _axis != 0) Add(Speed * KeyboardInputSpeed * Time::Step * _axis);
}

void HorizontalPositionInput::Add(float value) {
  // The limits come first, then one turn is taken off: 355 plus 10 becomes 5 under the default
  // limits. Exactly 360 stays, while -360 becomes 0. Limits of -5 to 5 never reach the wrap.
  CurrentValue = Clamp(CurrentValue + value, MinMaxXLimits.x, MinMaxXLimits.y);
  if (CurrentValue > 360) {
    CurrentValue -= 360;
  } else if (CurrentValue <= -360) {
    CurrentValue += 360;
  }
}

DESCRIBE(ProxyMovableMouseInputController, FIELDS(IProxyMovableBehaviour, Speed))

void ProxyMovableMouseInputController::Setup() {
  Super::Setup();
  // Makes the first held frame after a setup differ from the last hold, so it only records the
  // position.
  _hold = 0;
}

void ProxyMovableMouseInputController::CustomUpdate() {
  const int lastHold = std::exchange(_hold, PrimaryPointer::GetHold());
  if (_hold == 0) return;
  const Vector3 last = std::exchange(_last, CameraManager::Instance->GetCurrentMousePositionZ0());
  // Moves only if the hold is the same as in the last frame. When a new one begins, _last still
  // has the old place: from x = 2 to a press at x = 9 the thing would jump by 7.
  if (_hold == lastHold) IProxyMovableBehaviour->MoveBy(Vector2(_last - last) * Speed);
}

DESCRIBE(PointerDownHandler, FIELD_AS(_onPointerDown, "OnPointerDown"))

Vector3 CrossMobileInputUtilityZid::GetFirstMouseTouchPosition() { return Vector3(Input::GetMousePosition()); }

// -------------------------------------------------------------------------------------------------------------- marker

DESCRIBE(InputTrackerView,
         FIELDS(Canvas, Transform, PressedImage, UnpressedImage, IsManuallyControlled, IsTrackingInputMousePosition,
                IsChangingImagesOnButtonPress, TweenTime, TweenCurve, OnPressed, OnReleased),
         OPERATIONS(SetPressed, SetPosition, TweenToPosition))

void InputTrackerView::OnFirstFrame() { ShowPressed(false); }

// Changes the images without raising OnPressed or OnReleased, which is why OnFirstFrame uses it
// instead of SetPressed.
void InputTrackerView::ShowPressed(bool value) {
  PressedImage->SetEnabled(value);
  UnpressedImage->SetEnabled(!value);
}

void InputTrackerView::SetPressed(bool value) {
  ShowPressed(value);
  (value ? OnPressed : OnReleased).Invoke();
}

void InputTrackerView::SetPosition(const Vector3& screenSpacePosition) {
  // A running tween would otherwise move the marker away again on its next step.
  StopRoutines("TweenCRT");
  Transform->SetPosition(screenSpacePosition);
}

void InputTrackerView::TweenToPosition(const Vector3& screenSpacePosition) {
  StopRoutines("TweenCRT");
  _tweenTargetPosition = screenSpacePosition;
  StartRoutine(TweenCRT());
}

Routine InputTrackerView::TweenCRT() {
  // Kept in the routine's own frame, which outlives the wait below, so the lambda may capture it
  // by reference.
  const Vector3 start = Transform->GetPosition();
  co_await OverTime(
      TweenTime, [&](float t) { Transform->SetPosition(Lerp(start, _tweenTargetPosition, TweenCurve.Evaluate(t))); });
  // Lands exactly on the target even if TweenCurve does not end at 1.
  Transform->SetPosition(_tweenTargetPosition);
  OnTweenFinished.Invoke();
}

void InputTrackerView::OnFrame() {
  if (IsManuallyControlled) return;
  // While tracking is on, this overwrites each frame what SetPosition or a tween has set; code
  // that moves the marker needs IsManuallyControlled, or tracking turned off.
  if (IsTrackingInputMousePosition) Transform->SetPosition(Vector3(Input::GetMousePosition()));
  if (!IsChangingImagesOnButtonPress) return;
  if (Input::IsMousePressed(0)) {
    SetPressed(true);
  } else if (Input::IsMouseReleased(0)) {
    SetPressed(false);
  }
}

DESCRIBE(InputTrackerViewDrunmo, FIELDS(_animator, _speed), OPERATIONS(Press, Release))

void InputTrackerViewDrunmo::OnCreated() { _animator->SetFloat("Speed", _speed); }
// The animator needs states named "Press" and "Release" and a float "Speed". The speed is handed
// over once, on creation, so later changes to _speed do not reach it.
void InputTrackerViewDrunmo::Press() { _animator->Play("Press"); }
void InputTrackerViewDrunmo::Release() { _animator->Play("Release"); }
