/*
 * Declares the rig that the day's states steer: settings and scene references are public, while
 * targets, callbacks and the siren handle are private. The small inline calls act at once, whereas
 * walking and smooth turning go on over later frames through OnFrame.
 */
#pragma once

#include <optional>

#include "Engine/Animation/Animator.h"
#include "Engine/Audio/AudioSource.h"
#include "Engine/Math/Gradient.h"
#include "Engine/Rendering/Renderer.h"
#include "Games/DiDur/DiDurLaptop.h"

class DiDurGpsController;

// The officer's eyes and hands. The day's states tell it where to look and what to hold up.
class DiDurPlayerRigController : public engine::Component {
 public:
  // Names of the Animator's bool parameters, which must match them exactly. AnimateToIdle clears
  // all five, so a new one has to be added there too.
  static constexpr const char* IsMeasuringSpeed = "IsMeasuringSpeed";
  static constexpr const char* IsGettingOutOfCar = "IsGettingOutOfCar";
  static constexpr const char* IsCheckingLicense = "IsCheckingLicense";
  static constexpr const char* IsAlchoTesting = "IsAlchoTest";
  static constexpr const char* IsCheckingLaptop = "IsCheckingLaptop";

  engine::Ref<engine::Animator> Animator;
  engine::Ref<engine::SceneObject> Laser;
  float WalkingSpeed = 2;  // metres per second
  engine::Ref<engine::MeshRenderer> SirensRenderer;
  engine::Gradient SirensGradient;
  // Time for one pass through the gradient in one direction; at 0 the colour stays at the
  // gradient's start.
  float SirensPeriod = 0;  // seconds
  engine::Ref<engine::AudioSource> SirensAudio;
  engine::Ref<engine::SceneObject> SpeedMeterHandsRig, StopSignHandsRig, GunHandsRig, DrivingHandsRig,
      AlchotestHandsRig;
  std::string DefaultSpeedText = "XX";
  engine::Ref<engine::Label> SpeedText;
  engine::Ref<engine::Image> LicenseImage;
  engine::Ref<engine::Label> LicenseName, AlchoText, LicenseAge;
  engine::Ref<DiDurLaptopController> Laptop;
  engine::Ref<DiDurGpsController> Gps;

  // Tells what SetAnimatorIsPlaying last stored, without asking the Animator itself.
  bool GetAnimatorIsPlaying() const { return _isAnimatorPlaying; }
  void SetAnimatorIsPlaying(bool value);
  void AnimateToSpeedMeasuring(engine::Callback<> onDone);
  void AnimateIsCheckingLaptop(bool isChecking) { Animate(IsCheckingLaptop, isChecking); }
  void AnimateCheckingLicense(bool isChecking) { Animate(IsCheckingLicense, isChecking); }
  void AnimateAlchoTest(bool isChecking) { Animate(IsAlchoTesting, isChecking); }
  void GetOutOfCar(engine::Callback<> onDone);
  void AnimateToIdle();
  void GoToIdle();
  void DoReset();

  // For the clips to call.
  void ReportAnimationDone();
  // Stays up until GoToIdle or a state hides it.
  void ShowSpeedMeter() { SpeedMeterHandsRig->SetActive(true); }
  void ShowAlchotest() { AlchotestHandsRig->SetActive(true); }

  void LookAt(const engine::Vector3& position, bool isInstant);
  void ResetLookAt();
  // Does not cancel a walk: a stored target still draws the rig on from the new place.
  void SetPosition(const engine::Vector3& position) { GetTransform().SetPosition(position); }
  void WalkPath(const engine::Vector3& position, engine::Callback<> onDone);

  void AimSpeedMeterAt(const engine::Vector3& position) { Laser->GetTransform().LookAt(position); }
  void SetLaserVisible(bool value) { Laser->SetActive(value); }
  // Without a value the default text appears in white and isAllowed has no effect.
  void SetSpeedDisplay(std::optional<int> value, bool isAllowed = false);
  void SetAlchoDisplay(std::optional<float> value, float redValue = 1);
  void SetLicenseData(const engine::Ref<engine::Sprite>& stoppingDriverIcon, int age, const std::string& name);
  void SetSirensActive(bool areActive);
  engine::Routine SirensRoutine();

  void OnCreated() override;
  void OnFrame() override;

 private:
  void Animate(const char* parameter, bool value);
  void Walk();

  engine::RoutineHandle _sirensRoutine;
  engine::Callback<> _animationEndCallback;
  // World rotation, not relative to the parent.
  engine::Quaternion _targetRotation;
  engine::Callback<> _walkedToTargetCallback;
  // Empty while the rig is not walking.
  std::optional<engine::Vector3> _targetWalkPosition;
  bool _isAnimatorPlaying = true;
  COMPONENT(DiDurPlayerRigController, engine::Component)
};
