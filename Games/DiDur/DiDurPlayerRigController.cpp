/*
 * Moves, turns and animates the player's rig, and feeds its speed, alcohol and licence displays
 * and the sirens. WalkPath and LookAt store a target, and OnFrame brings the rig closer to it
 * frame by frame. Walks and animations each have one stored callback, which a later request
 * replaces without calling it. DoReset drops the walk and puts the rig back, idle, at its parent's
 * origin.
 */
#include "Games/DiDur/DiDurPlayerRigController.h"

#include <utility>

#include "Engine/Scene/Time.h"
#include "Games/DiDur/DiDurChase.h"
#include "ZidFramework/Core/Flat.h"

using namespace engine;

DESCRIBE(DiDurPlayerRigController,
         FIELDS(Animator, Laser, WalkingSpeed, SirensRenderer, SirensGradient, SirensPeriod, SirensAudio,
                SpeedMeterHandsRig, StopSignHandsRig, GunHandsRig, DrivingHandsRig, AlchotestHandsRig, DefaultSpeedText,
                SpeedText, LicenseImage, LicenseName, AlchoText, LicenseAge, Laptop, Gps),
         OPERATIONS(ReportAnimationDone, ShowSpeedMeter, ShowAlchotest, SetSirensActive, AnimateToIdle, GoToIdle,
                    DoReset))

void DiDurPlayerRigController::OnCreated() {
  _targetRotation = GetTransform().GetRotation();
  SetSpeedDisplay({});
}

void DiDurPlayerRigController::OnFrame() {
  GetTransform().SetRotation(RotateTowards(GetTransform().GetRotation(), _targetRotation, 180 * Time::Step));
  if (_targetWalkPosition) Walk();
}

void DiDurPlayerRigController::Walk() {
  SetPosition(MoveTowards(GetTransform().GetPosition(), *_targetWalkPosition, WalkingSpeed * Time::Step));
  if (Distance(GetTransform().GetPosition(), *_targetWalkPosition) >= 0.1f) return;
  // Target and callback are both cleared before the call, so the callback may start the next
  // WalkPath without having it wiped here.
  _targetWalkPosition.reset();
  if (const Callback<> onDone = std::exchange(_walkedToTargetCallback, {})) onDone();
}

void DiDurPlayerRigController::WalkPath(const Vector3& position, Callback<> onDone) {
  // The rig keeps its own height; a target at another height could hold the distance above 0.1 for
  // good.
  _targetWalkPosition = Vector3(position.x, GetTransform().GetPosition().y, position.z);
  _walkedToTargetCallback = std::move(onDone);
}

void DiDurPlayerRigController::SetAnimatorIsPlaying(bool value) {
  // The Animator is touched only when the value changes.
  if (std::exchange(_isAnimatorPlaying, value) != value) Animator->SetEnabled(value);
}

void DiDurPlayerRigController::Animate(const char* parameter, bool value) {
  SetAnimatorIsPlaying(true);
  Animator->SetBool(parameter, value);
}

void DiDurPlayerRigController::AnimateToSpeedMeasuring(Callback<> onDone) {
  _animationEndCallback = std::move(onDone);
  // A point one unit to the rig's left, so this is a quarter turn from wherever it faces now.
  LookAt(GetTransform().GetPosition() - GetTransform().GetRight(), false);
  Animate(IsMeasuringSpeed, true);
}

void DiDurPlayerRigController::GetOutOfCar(Callback<> onDone) {
  _animationEndCallback = std::move(onDone);
  Animate(IsGettingOutOfCar, true);
}

void DiDurPlayerRigController::ReportAnimationDone() {
  // Emptied before the call, so a second report from the same clip does nothing.
  if (const Callback<> onDone = std::exchange(_animationEndCallback, {})) onDone();
}

void DiDurPlayerRigController::AnimateToIdle() {
  for (const char* parameter :
       {IsMeasuringSpeed, IsGettingOutOfCar, IsCheckingLicense, IsAlchoTesting, IsCheckingLaptop})
    Animate(parameter, false);
}

void DiDurPlayerRigController::GoToIdle() {
  for (const Ref<SceneObject>& hands : {AlchotestHandsRig, DrivingHandsRig, SpeedMeterHandsRig, StopSignHandsRig})
    if (hands) hands->SetActive(false);
  SetAnimatorIsPlaying(true);
  Animator->CrossFade("Idle", 0);
}

void DiDurPlayerRigController::DoReset() {
  _targetWalkPosition.reset();
  _walkedToTargetCallback = {};
  SetSpeedDisplay({});
  AnimateToIdle();
  GoToIdle();
  GetTransform().SetLocalPosition({});
  GetTransform().SetLocalRotation(Quaternion::Identity);
  // Read after the reset, or OnFrame would turn the rig back to its old target.
  _targetRotation = GetTransform().GetRotation();
}

void DiDurPlayerRigController::LookAt(const Vector3& position, bool isInstant) {
  _targetRotation = Quaternion::LookRotation(Flat(position - GetTransform().GetPosition()));
  if (isInstant) GetTransform().SetRotation(_targetRotation);
}

void DiDurPlayerRigController::ResetLookAt() {
  const Ref<Transform> seat = GetTransform().GetParent();
  _targetRotation = seat ? seat->GetRotation() : Quaternion::Identity;
}

void DiDurPlayerRigController::SetSpeedDisplay(std::optional<int> value, bool isAllowed) {
  SpeedText->Color = !value ? Color::White : isAllowed ? Color::Green : Color::Red;
  SpeedText->Text = value ? ToText(*value) : DefaultSpeedText;
}

void DiDurPlayerRigController::SetAlchoDisplay(std::optional<float> value, float redValue) {
  AlchoText->GetObject().SetActive(value.has_value());
  if (!value) return;
  // With redValue 1, a value of 0.5 is halfway from green to red.
  AlchoText->Color = Lerp(Color::Green, Color::Red, InverseLerp(0.f, redValue, *value));
  AlchoText->Text = ToText(*value, 1);
}

void DiDurPlayerRigController::SetLicenseData(const Ref<Sprite>& stoppingDriverIcon, int age, const std::string& name) {
  LicenseImage->Sprite = stoppingDriverIcon;
  LicenseAge->Text = ToText(age);
  LicenseName->Text = name;
}

void DiDurPlayerRigController::SetSirensActive(bool areActive) {
  // The old routine goes first, so switching on twice never leaves two loops running.
  StopRoutine(_sirensRoutine);
  if (areActive) {
    _sirensRoutine = StartRoutine(SirensRoutine());
  } else {
    SirensAudio->Stop();
    SirensRenderer->GetObject().SetActive(false);
  }
}

Routine DiDurPlayerRigController::SirensRoutine() {
  SirensAudio->Play();
  const Ref<Material> material = SirensRenderer->GetSharedMaterial();
  SirensRenderer->GetObject().SetActive(true);
  // Starts mid-gradient and runs there and back in two periods: with a period of 2, the fraction
  // is 0.5 at first, 1 after one second and 0 after three. The loop has no end of its own;
  // SetSirensActive stops it.
  for (float t = SirensPeriod * 0.5f;; t += Time::Step) {
    material->SetColor(SirensGradient.Evaluate(SirensPeriod > 0 ? PingPong(t, SirensPeriod) / SirensPeriod : 0));
    co_await NextFrame();
  }
}
