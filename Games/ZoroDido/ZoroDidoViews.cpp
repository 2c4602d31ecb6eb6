/*
 * Dresses a ride with camera moves, a progress bar, landing texts and dirt from turns. The camera
 * and the texts add themselves to the player's OnGroundedWithFallHeight in Setup, while the
 * progress view reads the player's position on its updates. These three need the main controller
 * set up before them, and stay idle if it has no player. The dirt stands apart: it works only from
 * the turn value given to ApplyTurningFactor.
 */
#include "Games/ZoroDido/ZoroDidoViews.h"

#include "Engine/Scene/Time.h"
#include "ZidFramework/Core/OverTime.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Meta/FloatingTexts.h"

using namespace engine;

// ---------------------------------------------------------------------------------------------------------- the camera

DESCRIBE(ZoroDidoCameraController, FIELDS(MainController, CameraPositionTransform, BumpScalingHeightRange, BumpRange,
                                          BumpCurve, BumpDuration, FallingDistance, DistanceChangeSpeed))

void ZoroDidoCameraController::Setup() {
  _normalDistanceCache = CameraPositionTransform->GetLocalPosition().y;
  if (const auto& player = MainController->PlayerInstance)
    player->OnGroundedWithFallHeight.AddListener({this, &Self::OnGroundedWithFallHeight});
}

void ZoroDidoCameraController::Unsetup(bool isQuittingGameplay) {
  // A bump cut short never gets to clear this itself, and OnFrame would then stay idle in the next
  // ride.
  _isBumping = false;
  CameraPositionTransform->SetLocalPosition({});
}

void ZoroDidoCameraController::OnFrame() {
  const auto& player = MainController->PlayerInstance;
  if (!player || _isBumping) return;
  const bool isFalling = player->IsDriving() && !player->IsGrounded;  // the ground is only felt for while driving
  const Vector3 place = CameraPositionTransform->GetLocalPosition();
  // Only the height moves, and at a limited speed: from 0 to -10 at 50 metres per second takes 0.2
  // s.
  Approach({place.x, isFalling ? FallingDistance : _normalDistanceCache, place.z});
}

void ZoroDidoCameraController::Approach(const Vector3& place) {
  CameraPositionTransform->SetLocalPosition(
      MoveTowards(CameraPositionTransform->GetLocalPosition(), place, Time::Step * DistanceChangeSpeed));
}

void ZoroDidoCameraController::OnGroundedWithFallHeight(float height) {
  if (height <= BumpScalingHeightRange.x) return;
  // With the default ranges, a fall of 25 lies halfway from 0 to 50, so the bump is halfway from 0
  // to 3, which is 1.5.
  CurrentTiltOffset = VectorUtilityZid::Lerp(BumpRange, VectorUtilityZid::InverseLerp(BumpScalingHeightRange, height));
  ThisLevel::Rerun(_tiltRoutine, this, BumpRoutine());
}

Routine ZoroDidoCameraController::BumpRoutine() {
  // Keeps OnFrame from pulling the same transform towards its own height while the bump runs.
  _isBumping = true;
  co_await OverTime(BumpDuration,
                    [&](float t) { Approach(Vector3::Up * (CurrentTiltOffset * BumpCurve.Evaluate(t))); });
  // The curve need not end at 0, and Approach may lag behind it, so what is left of the offset is
  // dropped outright.
  CameraPositionTransform->SetLocalPosition({});
  _isBumping = false;
}

// ------------------------------------------------------------------------------------------------------------ progress

DESCRIBE(ZoroDidoProgressView, FIELDS(MainController, Canvas, Slider, LevelNumberText, CurrentSliderValueType))

void ZoroDidoProgressView::Setup() {
  Super::Setup();
  LevelNumberText->SetNumber(ThisLevel::GetIndex() + 1);
  Slider->SetValue(0);
  ThisLevel::Show(Canvas);
  PlayerController = MainController->PlayerInstance;
  if (!PlayerController) return;
  // The main controller has a player only once the level and its start were found, so both can be
  // used from here without a test.
  const auto finish = MainController->LevelInstance->FindInChildren<ZoroDidoEndTrigger>();
  if (!finish) LogError("The level ", MainController->LevelInstance->Name, " has no finish");
  StartPos = MainController->StartTransform->GetPosition();
  EndPos = finish ? finish->GetTransform().GetPosition() : StartPos;
  LastPos = PlayerController->RootTransform->GetPosition();
}

void ZoroDidoProgressView::CustomUpdate() {
  if (!PlayerController || !PlayerController->IsDriving()) return;
  const Vector3 here = PlayerController->RootTransform->GetPosition();
  if (std::exchange(LastPos, here) == here) return;
  // Either range may run from high to low. By height, a start at 100, a finish at 20 and a bike at
  // 60 give 0.5; by distance, 50 left of 200 gives 0.75, and riding away from the finish lowers
  // it.
  Slider->SetValue(CurrentSliderValueType == SliderValueType::YDistance
                       ? InverseLerp(StartPos.y, EndPos.y, here.y)
                       : InverseLerp(Distance(StartPos, EndPos), 0.0f, Distance(here, EndPos)));
}

// -------------------------------------------------------------------------------------------------------------- praise

DESCRIBE(ZoroDidoPlayerFloatingTextController,
         FIELDS(MainController, FloatingTextRootTransform, FloatingTextTemplate, MinHeightForText, LandTextList,
                SpawnCrashTexts, CrashTextList, clip, source))

void ZoroDidoPlayerFloatingTextController::Setup() {
  LandTextIndices.Clear();
  if (const auto& player = MainController->PlayerInstance)
    player->OnGroundedWithFallHeight.AddListener({this, &Self::OnGroundedWithFallHeight});
}

void ZoroDidoPlayerFloatingTextController::OnGroundedWithFallHeight(float height) {
  // The same test as the player's own for a crash, so a fatal drop is never praised, even with the
  // crash texts off or empty.
  if (height >= MainController->PlayerInstance->FallHeightThreshold) {
    if (SpawnCrashTexts && !CrashTextList.empty()) Show(ListUtilityZid::GetAtRandomIndex(CrashTextList));
  } else if (height >= MinHeightForText && !LandTextList.empty()) {
    Show(LandTextList[LandTextIndices.Draw(static_cast<int>(LandTextList.size()))]);
    if (source) source->PlayOnce(clip);
  }
}

void ZoroDidoPlayerFloatingTextController::Show(const std::string& text) const {
  ThisLevel::Own(
      FloatingTextUI::Instance->SpawnScreenSpaceFloatingText(text, FloatingTextRootTransform, FloatingTextTemplate));
}

// ---------------------------------------------------------------------------------------------------------------- dirt

DESCRIBE(ZoroDidoTurningVFXController,
         FIELDS(PS, PSTransform, RateOverDistanceMultiplier, UseRateAngleRange, RateAngleRange, RateAngleCurve),
         OPERATIONS(ApplyTurningFactor))

void ZoroDidoTurningVFXController::ApplyTurningFactor(float t) {
  // A turn of -1.8 degrees in the default range of 0 to 3.6 reads the curve at 0.5. The sign plays
  // no part in the amount and only picks the side below, here -90 degrees.
  const float amount = UseRateAngleRange
                           ? RateAngleCurve.Evaluate(VectorUtilityZid::InverseLerp(RateAngleRange, std::abs(t)))
                           : std::abs(t);
  PS->Emission.RateOverDistance.SetMultiplier(amount * RateOverDistanceMultiplier);
  PSTransform->SetLocalEuler({0, Sign(t) * 90.0f, 0});
}
