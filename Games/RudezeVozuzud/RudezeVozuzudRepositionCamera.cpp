/*
 * Runs the monitor desk, where a single SecurityCamera plays all four and is moved to the mount of
 * the button that is pressed. OnEnabled picks the broken one and its wrong angles, and OnFrame
 * reads the buttons and passes the stick to TurnCamera while the broken one is selected. Its
 * angles live in _realRotation, so looking at another camera and coming back loses no progress.
 * The chore ends when the view comes within 3 degrees of TargetRotation.
 */
#include "Games/RudezeVozuzud/RudezeVozuzudRepositionCamera.h"

#include "Engine/Math/Random.h"
#include "Games/RudezeVozuzud/RudezeVozuzudCore.h"

using namespace engine;

DESCRIBE(RudezeVozuzudRepositionCamera, FIELDS(AimingSpeed, Joystick, AimStick, SecurityCamera, CameraOK, CameraBAD,
                                               CameraNoise, Buttons, ButtonsModel, ButtonMaterials, CameraPointer))

int RudezeVozuzudRepositionCamera::RandomStart() {
  // The upper end is left out, so the draw is 0 to 3, and a 2 is drawn again.
  for (;;)
    if (const int index = Random::Range(0, kCameras); index != kFirstSeen) return index;
}

const Transform& RudezeVozuzudRepositionCamera::GetMount(int index) {
  return *RudezeVozuzudCore::Instance->CamPositions.at(index);
}

// Each mount's first child marks what it should look at, so the same index twice gives that
// camera's proper view.
Quaternion RudezeVozuzudRepositionCamera::LookFrom(int mount, int atTargetOf) {
  return Quaternion::LookRotation(GetMount(atTargetOf).GetChild(0)->GetPosition() - GetMount(mount).GetPosition());
}

void RudezeVozuzudRepositionCamera::OnEnabled() {
  CameraPointer->GetObject().SetActive(false);
  _selected = kFirstSeen;
  SetButton(kFirstSeen, true);
  BrokenCameraNr = RandomStart();
  SecurityCamera->GetTransform().SetPositionAndRotation(GetMount(kFirstSeen).GetPosition(),
                                                        LookFrom(kFirstSeen, kFirstSeen));
  const Vector3 knock{static_cast<float>(Random::Range(-6, 40)), static_cast<float>(Random::Range(140, 220)), 0};
  // The trip through a quaternion brings the angles back into range: a yaw of 30 less 200 is -170,
  // and is read as 190. The roll is then dropped, as the stick cannot correct it.
  _realRotation = Quaternion::Euler(LookFrom(kFirstSeen, BrokenCameraNr).GetEuler() - knock).GetEuler();
  _realRotation.z = 0;
  StartRoutine(EnableInteraciton());
  SecurityCamera->GetObject().SetActive(true);
  TargetRotation = LookFrom(BrokenCameraNr, BrokenCameraNr);
  LogInfo("Target location", TargetRotation.GetEuler(), " realrotation", _realRotation);
  RudezeVozuzudCore::Instance->Joystick->SetActive(true);
}

void RudezeVozuzudRepositionCamera::OnFrame() {
  if (!TakesInput()) return;
  CameraNoise->GetTransform().Rotate({0, 0, 90});
  if (const Hit hit = GetPressed())
    for (int index = 0; index < kCameras; ++index)
      if (index != _selected && hit.Collider->GetObject().Name == ToText(index + 1)) Select(index);
  if (_selected == BrokenCameraNr) TurnCamera();
}

void RudezeVozuzudRepositionCamera::Select(int index) {
  const bool isBroken = index == BrokenCameraNr;
  SecurityCamera->GetTransform().SetPositionAndRotation(
      GetMount(index).GetPosition(), isBroken ? Quaternion::Euler(_realRotation) : LookFrom(index, index));
  ShowVerdict(!isBroken);
  if (isBroken || index == kFirstSeen) RudezeVozuzudCore::Instance->Joystick->SetActive(isBroken);
  CameraPointer->GetObject().SetActive(isBroken);
  SetButton(index, true);
  // Works on the old selection, so it must precede the assignment. OnFrame never passes the
  // selected index, which would otherwise end up released.
  SetButton(_selected, false);
  _selected = index;
  LogInfo("Camera", index + 1, " selected");
  OnStepDone.Invoke();
}

void RudezeVozuzudRepositionCamera::SetButton(int index, bool isPressed) {
  Buttons.at(index)->SetLocalPosition({0, isPressed ? -0.04f : 0, 0});
  ButtonsModel.at(index)->SetSharedMaterial(ButtonMaterials.at(isPressed ? 0 : 1));
}

void RudezeVozuzudRepositionCamera::ShowVerdict(bool isGood) {
  CameraOK->SetEnabled(isGood);
  CameraBAD->SetEnabled(!isGood);
}

void RudezeVozuzudRepositionCamera::TurnCamera() {
  // Serves the pointer alone: 355 counts as -5, so the way to a target of 5 is 10 and not -350.
  const auto unwound = [](float degrees) { return degrees > 350 ? degrees - 360 : degrees; };
  const Vector3 target = TargetRotation.GetEuler();
  const Vector3 way = target - Vector3(unwound(_realRotation.x), unwound(_realRotation.y), 0);
  // A way of pitch alone gives 0 degrees and leaves the pointer down, and a positive yaw alone
  // gives 90.
  CameraPointer->GetTransform().SetRotation(
      Quaternion::AngleAxis(std::atan2(way.y, way.x) * Degrees, Vector3::Forward));
  const Vector2 stick = Joystick->DeltaOffset;
  // Set before the check for a resting stick, so that the model stands upright again when the
  // finger lets go.
  AimStick->SetEuler(Vector3(stick.y, 0, stick.x) * 15);
  if (std::abs(stick.x) <= 0.01f && std::abs(stick.y) <= 0.01f) return;

  _realRotation -= Vector3(stick.y, stick.x, 0) * AimingSpeed;
  SecurityCamera->GetTransform().SetEuler(_realRotation);
  // Pitch and yaw are compared as they are read, from 0 to 360. The roll is always none, and may be read as either end.
  if (Distance(Vector2(SecurityCamera->GetTransform().GetEuler()), Vector2(target)) >= 3) return;
  LogInfo("Correct!");
  ShowVerdict(true);
  StartRoutine(WhenRotatingStops());
}

Routine RudezeVozuzudRepositionCamera::WhenRotatingStops() {
  CameraPointer->GetObject().SetActive(false);
  // Stops OnFrame from turning the camera during the wait, which could start this ending a second
  // time.
  _enableInteraction = false;
  RudezeVozuzudCore::Instance->Joystick->SetActive(false);
  co_await Seconds(1);
  RudezeVozuzudCore::Instance->NextInteraction();
}
