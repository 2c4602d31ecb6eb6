/*
 * Judges the player's taps while a trick's clip plays, and breaks the yoyo off its rope at a miss.
 * TapTimeStart opens a window by clearing _canClickBad; a tap in it goes to Hit, which sets the
 * flag again, so that a second tap is a miss. A stray tap and a window that runs out without a hit
 * both end in FailedPart. That hands the yoyo from the animator to a rigidbody, and _myRigidbody
 * then marks the trick as broken.
 */
#include "Games/VudeZurezi/VudeZureziLvlController.h"

#include "Engine/Animation/TweenTargets.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Core/PrimaryPointer.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(VudeZureziLvlController::SignalTime, FIELDS(RearrangeRopePivots))
DESCRIBE(VudeZureziLvlController,
         FIELDS(TrickAnimator, SignalList, FailAnimationTime, YoYo, TapTime, RopeRender, YoyoBhaviour, YoyoSpin,
                YoyoMateriaL, YoyoGlow),
         FIELDS(YoyoBluredTexture, YoyoNormalTexture, RadialTrans, TapImage, TutCanvas, TutText, TutAnimator),
         OPERATIONS(TapTimeStart, AnimationDone, SetSpinON, SetSpinOFF, RearrangeRopeRenderer, TutStart, FailedPart))

void VudeZureziLvlController::OnFirstFrame() {
  TrickAnimator->SetEnabled(true);
  _canClickBad = true;
  _interactionOff = VudeZurezi_Core::Instance->Level == 0;  // without windows, every tap would be a miss
  VudeZureziCameraController& camera = *VudeZurezi_Core::Instance->CameraController;
  camera.JointsToCalculateView = RopeRender->LinePoligon;
  camera.SetEnabled(true);
  _radialImg = RadialTrans->Find<Image>();
  _radialStartSize = RadialTrans->GetSize();
  _lastYoYoPos = YoYo->GetPosition();
  SetSpinOFF();  // all tricks share the material, and the last may have broken off in a spin
}

void VudeZureziLvlController::OnFrame() {
  if (_isSpining) Spin();
  if (_interactionOff) return;
  if (PrimaryPointer::IsPressed()) {
    if (_canClickBad) {
      Miss();
    } else {
      Hit();
    }
  }
  // Stored after the tap is judged: a break in this frame needs the place of the frame before to
  // work out the yoyo's speed.
  _lastYoYoPos = YoYo->GetPosition();
}

void VudeZureziLvlController::AnimationDone() {
  VudeZurezi_Core::Instance->CameraController->SetEnabled(false);
  VudeZurezi_Core::Instance->NextTrick();
}

// ---------------------------------------------------------------------------------------------------------------- taps

void VudeZureziLvlController::TapTimeStart() {
  if (VudeZurezi_Core::Instance->Level < 1) return;
  LogInfo("Tap time start ", TapTime);
  _canClickBad = false;
  StartRoutine(WindowCRT());
}

Routine VudeZureziLvlController::WindowCRT() {
  TapImage->GetObject().SetActive(true);
  // A hit doesn't close the window early. As all windows share _signal, one has to end before the
  // next opens, or the first to end would use up the other's hit.
  co_await Seconds(TapTime);
  if (!_signal) {
    LogInfo("Fail2");
    FailedPart();
  }
  _signal = false;
  TapImage->GetObject().SetActive(false);
}

void VudeZureziLvlController::Hit() {
  _signal = _canClickBad = true;
  StartRoutine(GlowCRT());
  VudeZurezi_Core::Instance->SetMessage(true);
  KillTweensOf(_radialImg);
  KillTweensOf(RadialTrans);
  _radialImg->Color = Color::White;
  RadialTrans->SetSize(_radialStartSize);
  ColorTo(_radialImg, Color::White.WithAlpha(0), 0.8f);
  SizeTo(RadialTrans, {300, 300}, 1);
}

Routine VudeZureziLvlController::GlowCRT() {
  YoyoGlow->Play();
  co_await Seconds(0.2f);
  YoyoGlow->Stop();
}

void VudeZureziLvlController::Miss() {
  _canClickBad = false;
  LogInfo("Fail");
  FailedPart();
}

void VudeZureziLvlController::TutStart() {
  if (VudeZurezi_Core::Instance->Level == 0) StartRoutine(TutorialCRT());
}

Routine VudeZureziLvlController::TutorialCRT() {
  FadeTo(TutCanvas, 1, 1);
  co_await Seconds(1);
  TutAnimator->SetEnabled(true);
  TutText->SetActive(true);
  // The clip runs on during the fade and halts here, a second after TutStart, so the call has to
  // come that much before the pose to be held.
  TrickAnimator->SetFloat("Speed", 0);
  co_await Until(PrimaryPointer::IsPressed);
  VudeZurezi_Core::Instance->SetMessage(true);
  FadeTo(TutCanvas, 0, 1);
  co_await Seconds(1);
  TutText->SetActive(false);  // a trick may ask once more
  TrickAnimator->SetFloat("Speed", 1);
}

// ----------------------------------------------------------------------------------------------------------- the break

void VudeZureziLvlController::FailedPart() {
  if (_myRigidbody) return;  // broken already
  VudeZurezi_Core::Instance->CameraController->SetEnabled(false);
  VudeZurezi_Core::Instance->SetMessage(false);
  _interactionOff = true;
  LogInfo("Event animation fire");
  TrickAnimator->SetEnabled(false);  // so its clip puts no closing ring away any more
  if (const auto ring = Find<VudeZureziUIcontroller>()) ring->ResetAndTurnOff();
  // The animator has to be off by now, or it could go on moving the yoyo against its rigidbody.
  // BreakRope comes afterwards because it passes _myRigidbody on.
  ReleaseYoyo();
  BreakRope();
  ThisLevel::LoseAfter(FailAnimationTime);
}

void VudeZureziLvlController::ReleaseYoyo() {
  _myRigidbody = YoYo->GetObject().FindOrAdd<Rigidbody>();
  _myRigidbody->Interpolation = Interpolation::Interpolate;
  _myRigidbody->Detection = CollisionDetection::Continuous;
  _myRigidbody->UseGravity = false;
  // Lets the yoyo fly on as the clip moved it: 0.1 units in a step of 0.02 seconds give 5 units a
  // second. With time stopped the step is 0 and can't be divided by.
  if (Time::Step > 0) _myRigidbody->SetVelocity((YoYo->GetPosition() - _lastYoYoPos) / Time::Step);
}

void VudeZureziLvlController::BreakRope() {
  const Ref<Transform> root = &NewObject("Rope Root", YoYo)->GetTransform();
  const Ref<Transform> end = &NewObject("Rope breakpoint", root)->GetTransform();
  // The loose end starts at the rope's first point, which has to be read before the next line
  // replaces the list.
  if (!RopeRender->LinePoligon.empty()) end->SetPosition(RopeRender->LinePoligon.front()->GetPosition());
  RopeRender->LinePoligon = {end, YoYo};
  YoyoBhaviour->RopeRoot = root;
  YoyoBhaviour->MyRigidbody = _myRigidbody;
  YoyoBhaviour->RotationSpeed = YoyoSpin;
  YoyoBhaviour->SetEnabled(true);
  MoveLocalTo(end, {0, 1.5f, 0}, 0.4f);
}

void VudeZureziLvlController::OnPhysicsStep() {
  // Takes the place of the gravity that ReleaseYoyo turns off; as an acceleration, the pull
  // doesn't depend on the mass.
  if (_myRigidbody) _myRigidbody->AddForce({0, -60, 0}, ForceMode::Acceleration);
}

// --------------------------------------------------------------------------------------------------------------- looks

void VudeZureziLvlController::SetSpinning(bool value) {
  _isSpining = value;
  YoyoMateriaL->SetTexture(value ? YoyoBluredTexture : YoyoNormalTexture);
}

void VudeZureziLvlController::Spin() {
  // Wrapping keeps the offset from growing without end and losing precision. On a repeating
  // texture it doesn't show, as whole turns drop out: -1000.25 becomes -0.25.
  _spinAmount = std::fmod(_spinAmount - YoyoSpin * Time::Step, 1000.f);
  YoyoMateriaL->SetTextureOffset({YoyoMateriaL->GetTextureOffset().x, _spinAmount});
}

void VudeZureziLvlController::RearrangeRopeRenderer() {
  if (_currentSignal >= SignalList.size()) return LogError("The trick ", GetObject().Name, " has no more rope layouts");
  RopeRender->LinePoligon = SignalList[_currentSignal++].RearrangeRopePivots;
}
