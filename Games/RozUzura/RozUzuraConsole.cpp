/*
 * Turns presses on a modelled console into values that other code polls. The joystick and the
 * wheel remember where a press began and, while the pointer is held, work out their value afresh
 * from that point; letting go brings them back to zero. The toggle flips its value, tells its
 * listeners and slides to its new place. The controller tilts the whole console and finishes its
 * running tween before it starts another, so that two tilts don't turn the same transform at once.
 */
#include "Games/RozUzura/RozUzuraConsole.h"

#include "Engine/Platform/Screen.h"
#include "Engine/Rendering/Camera.h"
#include "ZidFramework/Core/PrimaryPointer.h"

using namespace engine;

namespace {
Vector2 PointerInScreenWidths() { return PrimaryPointer::GetPosition() / static_cast<float>(Screen::Width); }
}  // namespace

DESCRIBE(RozUzura3DUiElement, FIELDS(OnDown, OnUp))

DESCRIBE(RozUzura3DUiJoystick, FIELDS(TargetTransform, LocalPositionMin, LocalPositionMax, Scale, Map),
         OPERATIONS(DoReset))

void RozUzura3DUiJoystick::OnPointerDown(const PointerEvent&) {
  _mouseDownPosition = PointerInScreenWidths();
  _isSteering = true;
}

void RozUzura3DUiJoystick::OnFrame() {
  if (!PrimaryPointer::IsHeld()) _isSteering = false;
  // With Scale 3, a drag of a quarter of the screen's width along Map gives 0.75, and a third or
  // more gives the full 1. At rest this sets 0 and so holds the lever in its middle.
  Set(_isSteering ? Clamp(Dot(Map, PointerInScreenWidths() - _mouseDownPosition) * Scale, -1.f, 1.f) : 0);
}

void RozUzura3DUiJoystick::OnDisabled() {
  _isSteering = false;
  _value = 0;
}

void RozUzura3DUiJoystick::Set(float value) {
  _value = value;
  TargetTransform->SetLocalPosition(Lerp(LocalPositionMin, LocalPositionMax, value * 0.5f + 0.5f));
}

DESCRIBE(RozUzura3DUiSteeringWheel, FIELDS(SteeringWheelRotationMax))

void RozUzura3DUiSteeringWheel::OnPointerDown(const PointerEvent&) {
  _mouseDownPosition = PointerInScreenWidths();
  _isSteering = true;
}

void RozUzura3DUiSteeringWheel::OnFrame() {
  if (!_isSteering) return;
  if (!PrimaryPointer::IsHeld()) return Release();
  // The wheel can move on the screen as the console tilts, so its centre is found anew in each
  // frame of steering.
  const Vector2 center =
      Vector2(FindInParents<Camera>()->WorldToScreen(GetTransform().GetPosition())) / static_cast<float>(Screen::Width);
  Turn(Clamp(SignedAngle(_mouseDownPosition - center, PointerInScreenWidths() - center), -SteeringWheelRotationMax,
             SteeringWheelRotationMax));
}

void RozUzura3DUiSteeringWheel::Release() {
  _isSteering = false;
  Turn(0);
}

void RozUzura3DUiSteeringWheel::Turn(float angle) {
  const Vector3 euler = GetTransform().GetLocalEuler();
  GetTransform().SetLocalEuler({euler.x, -angle, euler.z});
  // 45 of 90 degrees gives 0.5. A maximum of 0 gives 0 rather than a division by zero.
  _factor = SteeringWheelRotationMax > 0 ? angle / SteeringWheelRotationMax : 0;
}

DESCRIBE(RozUzura3DUiToggle, FIELDS(Transform, LocalPositionOffset, ButtonPressSfx), OPERATIONS(Switch, SetValue))

Vector3 RozUzura3DUiToggle::GetPlace() {
  // The on position must be read before the toggle is first moved, so both Switch and SetValue get
  // their place from here.
  if (!std::exchange(_isInitialized, true)) _localPositionOn = Transform->GetLocalPosition();
  return _value ? _localPositionOn : _localPositionOn + LocalPositionOffset;
}

void RozUzura3DUiToggle::Switch() {
  ButtonPressSfx->Play();
  _value = !_value;
  OnToggleSwitch.Invoke(_value);
  CompleteTweensOf(Transform);
  MoveLocalTo(Transform, GetPlace(), 0.2f);
}

void RozUzura3DUiToggle::SetValue(bool value) {
  _value = value;
  // A slide still under way would overwrite the position that is set here.
  KillTweensOf(Transform);
  Transform->SetLocalPosition(GetPlace());
}

DESCRIBE(RozUzuraConsoleController,
         FIELDS(SteeringWheel, ReverseToggle, HorizontalJoystick, VerticalJoystick, ConsoleTransform, AngleDisplayed,
                AngleHidden, DrivingConsole, ArmConsole),
         OPERATIONS(Hide, Show))

void RozUzuraConsoleController::OnCreated() {
  Hide(false);
  DrivingConsole->SetActive(false);
  ArmConsole->SetActive(false);
}

void RozUzuraConsoleController::Setup() {
  Super::Setup();
  ReverseToggle->SetValue(true);
}

void RozUzuraConsoleController::Tilt(bool isHidden, bool doAnimate) {
  RunningTween.Complete(true);
  if (doAnimate) {
    RunningTween = TweenTo(isHidden);
    return;
  }
  _isHidden = isHidden;
  ConsoleTransform->SetLocalEuler({isHidden ? AngleHidden : AngleDisplayed, 0, 0});
}

Tween RozUzuraConsoleController::TweenTo(bool isHidden) {
  return RotateLocalTo(ConsoleTransform, Quaternion::Euler(isHidden ? AngleHidden : AngleDisplayed, 0, 0), 1)
      .OnComplete({this, [this, isHidden] { _isHidden = isHidden; }});
}

void RozUzuraConsoleController::SwapTo(bool isDriving) {
  RunningTween.Complete(true);
  const Sequence swap = NewSequence();
  // A console that is already hidden swaps its controls at once and just tilts in.
  if (!_isHidden) swap.Append(TweenTo(true));
  swap.Call({this, [this, isDriving] {
               DrivingConsole->SetActive(isDriving);
               ArmConsole->SetActive(!isDriving);
             }});
  RunningTween = swap.Append(TweenTo(false));
}
