/*
 * Runs the baking step as a chain of routines and events. The step starts the piece's turn; when
 * that ends, the heat swings and the dial takes input; the player's stop freezes the heat and
 * bakes the piece's colour with it; then the piece turns back and the next state is chosen. The
 * manager holds the heat and reports its changes to the dial, while the state controller moves the
 * chain on from each finished event.
 */
#include "Games/DezarAred3E/DezarAred3EBaking.h"

#include "Engine/Math/Random.h"
#include "ZidFramework/Core/OverTime.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

DESCRIBE(DezarAred3EBakingManager,
         FIELDS(GlassBlowCarveController, RotateTransform, StartRotation, EndRotation, RotationDuration, RotationCurve,
                IsChangingBakingValue, BakingColorStart, BakingColorEnd, BakingValueSinPeriod, BakedMaterial,
                BakingDuration, BakingCurve, _bakingValue))
DESCRIBE(DezarAred3EBakingStateController, FIELDS(RootObjectToChangeActive, ZavedozBakingManager))
DESCRIBE(DezarAred3EBakingStateView,
         FIELDS(GraphicRaycaster, TargetTransform, FireTransform, FireRepivotTransform, AngleRange, TargetAngleRange))

void DezarAred3EBakingManager::SetBakingValue(float value) {
  _bakingValue = value;
  OnBakingValueChanged.Invoke(value);
}

void DezarAred3EBakingManager::CustomUpdate() {
  // The sine is brought into 0 to 1: at one swing a second, a time of 0.25 s gives 1 and 0.75 s
  // gives 0. The phase follows the game's clock, not the moment at which the swing began.
  if (IsChangingBakingValue)
    SetBakingValue(0.5f + 0.5f * static_cast<float>(std::sin(2 * Pi * BakingValueSinPeriod * Time::Now)));
}

void DezarAred3EBakingManager::ApplyBaking() {
  // The heat must stand still first, for BakeCRT reads it in each frame and once more at its end.
  IsChangingBakingValue = false;
  StartRoutine(BakeCRT());
}

void DezarAred3EBakingManager::Unsetup(bool isQuittingGameplay) {
  Super::Unsetup(isQuittingGameplay);
  // A turn or bake cut short here doesn't raise its finished event.
  StopAllRoutines();
  IsChangingBakingValue = false;
  // The colour is set on the material itself and would otherwise carry over to the next piece.
  ShowBaked(0);
}

void DezarAred3EBakingManager::ShowBaked(float share) {
  if (BakedMaterial) BakedMaterial->SetColor(Lerp(BakingColorStart, BakingColorEnd, share));
}

Routine DezarAred3EBakingManager::TurnCRT(Vector3 from, Vector3 to) {
  return Glide(RotationDuration, RotationCurve, Quaternion::Euler(from), Quaternion::Euler(to),
               [this](const Quaternion& turn) { RotateTransform->SetRotation(turn); });
}

Routine DezarAred3EBakingManager::RotateToEndCRT() {
  // Not awaited: a piece that still lies gets upright while it turns to the kiln.
  GlassBlowCarveController->RotateToVertical();
  co_await TurnCRT(StartRotation, EndRotation);
  IsChangingBakingValue = true;
  SetBakingValue(0.5f);
  OnRotationToEndFinished.Invoke();
}

Routine DezarAred3EBakingManager::BakeCRT() {
  // The curve scales the heat: at 0.8, a curve value of 0.5 shows a share of 0.4.
  co_await OverTime(BakingDuration, [&](float t) { ShowBaked(_bakingValue * BakingCurve.Evaluate(t)); });
  ShowBaked(_bakingValue);
  // Gives the final colour a frame of its own before the listeners go on.
  co_await NextFrame();
  OnBakingFinished.Invoke();
}

Routine DezarAred3EBakingManager::RotateToStartCRT() {
  co_await TurnCRT(EndRotation, StartRotation);
  OnRotationToStartFinished.Invoke();
}

// ------------------------------------------------------------------------------------------------------------ the step

void DezarAred3EBakingStateController::Initialize() {
  using Step = DezarAred3EBakingStateController;
  Super::Initialize();
  RootObjectToChangeActive->SetActive(false);
  ZavedozBakingManager->OnRotationToStartFinished.AddListener({this, &Step::OnRotationToStartFinished});
  ZavedozBakingManager->OnBakingFinished.AddListener({this, &Step::OnBakingFinished});
  ZavedozBakingManager->OnRotationToEndFinished.AddListener({this, &Step::OnRotationToEndFinished});
}

void DezarAred3EBakingStateController::StartState() {
  Setup();
  RootObjectToChangeActive->SetActive(true);
  ZavedozBakingManager->RotateToEnd();
}

void DezarAred3EBakingStateController::EndState() {
  Stop();
  RootObjectToChangeActive->SetActive(false);
}

void DezarAred3EBakingStateController::Unsetup(bool isQuittingGameplay) {
  Super::Unsetup(isQuittingGameplay);
  // A turn may have been cut short halfway.
  ZavedozBakingManager->ResetRotationInstant();
}

void DezarAred3EBakingStateController::Next() {
  // Locked before the bake starts, so that a second press can't start another.
  Cast<DezarAred3EBakingStateView>(View)->SetInteractive(false);
  ZavedozBakingManager->ApplyBaking();
}

void DezarAred3EBakingStateController::OnRotationToEndFinished() {
  Cast<DezarAred3EBakingStateView>(View)->SetInteractive(true);
  Show();
}

void DezarAred3EBakingStateController::OnBakingFinished() {
  Hide();
  ZavedozBakingManager->RotateToStart();
}

// ------------------------------------------------------------------------------------------------------------ the dial

void DezarAred3EBakingStateView::Initialize() {
  Super::Initialize();
  Cast<DezarAred3EBakingStateController>(Controller)
      ->ZavedozBakingManager->OnBakingValueChanged.AddListener({this, &Self::OnBakingValueChangedListener});
}

void DezarAred3EBakingStateView::Show() {
  Super::Show();
  Point(*TargetTransform, Random::Range(TargetAngleRange.x, TargetAngleRange.y));
}

void DezarAred3EBakingStateView::OnBakingValueChangedListener(float value) {
  Point(*FireTransform, value);
  // Set after the needle has turned, since that turn takes its child along.
  FireRepivotTransform->SetRotation(Quaternion::Identity);
}

void DezarAred3EBakingStateView::Point(Transform& hand, float heat) const {
  // With the default range a heat of 0.5 points at 0 degrees and 0.75 at 18.5.
  hand.SetEuler({0, 0, Lerp(AngleRange.x, AngleRange.y, heat)});
}
