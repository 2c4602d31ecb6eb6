/*
 * Pays currency for coins that a collector touches and for distance travelled. A touch is handled
 * on both sides: the trigger raises its own events and may count locally, while the pickup checks
 * that it may be taken, pays through SpawnCurrency and raises its events. A coin that flies to the
 * counter itself moves in OnFrame and pays in EndWithLevel. The distance tracker raises an event
 * per stretch, and its currency listener starts a CurrencyFlight for each.
 */
#include "ZidFramework/Meta/CurrencyPickups.h"

#include "Engine/Interface/Rectangle.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Core/CameraManager.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Meta/Currency.h"

using namespace engine;

DESCRIBE(CurrencyPickupTrigger, FIELDS(CollectOnPickup, CountLocally, LocalCount, PickupID, OnPickup))

void CurrencyPickupTrigger::OnTriggerEnter(Collider& other) {
  const Ref<CurrencyPickupController> pickup = other.Find<CurrencyPickupController>();
  if (!pickup) return;
  OnPickup.Invoke(other.GetTransform().GetPosition());
  // The local count grows by the touched pickup's amount, without asking for PickupID or
  // CollectOnPickup.
  if (!CountLocally) return;
  LocalCount += pickup->CurrencyAmount;
  OnPickupCountLocally.Invoke();
}

DESCRIBE(CurrencyPickupController,
         FIELDS(CurrencyAmount, UseFloatingText, InstantlyAddCurrency, FlyToUI, DisplayCurrencyAmountTextIfSingle,
                UseCustomCurrencySpawnOffset, CustomCurrencySpawnOffset, MyTransform, DestroyOnTriggerEnter,
                UsePickupTriggerPosition, UsePickupID, PickupID, FlyToUITime, FlyToUICurve, FlyToUICameraDistance,
                OnPickedUpAmount, OnPickedUpPosition, OnPickedUp),
         OPERATIONS(DirectlyAddCurrencyAmount, Invoke, InvokeOnPickedUpPosition))

void CurrencyPickupController::OnReset() {
  if (!MyTransform) MyTransform = &GetTransform();
}

void CurrencyPickupController::OnTriggerEnter(Collider& other) {
  const Ref<CurrencyPickupTrigger> trigger = OwnerOf<CurrencyPickupTrigger>(other);
  if (!trigger || IsPickedUp || (UsePickupID && trigger->PickupID != PickupID)) return;
  // Set before Pickup runs, so that a further touch, or a listener that causes one, can't pay a
  // second time.
  IsPickedUp = true;
  Pickup(trigger);
}

void CurrencyPickupController::Pickup(const Ref<CurrencyPickupTrigger>& trigger) {
  const Vector3 position = (UsePickupTriggerPosition ? trigger->GetTransform() : GetOwn()).GetPosition();
  if (trigger->CollectOnPickup) SpawnCurrency(position);
  RaisePickedUp(position);
  if (DestroyOnTriggerEnter) Destroy(&GetObject());
}

void CurrencyPickupController::DirectlyAddCurrencyAmount(int amount) {
  CurrencyAmount = amount;
  CurrencyController::Instance->AddCurrency(amount);
  RaisePickedUp(GetOwn().GetPosition());
}

void CurrencyPickupController::Invoke(int amount) {
  CurrencyAmount = amount;
  SpawnCurrency(GetOwn().GetPosition());
  RaisePickedUp(GetOwn().GetPosition());
}

void CurrencyPickupController::InvokeOnPickedUpPosition() { OnPickedUpPosition.Invoke(GetOwn().GetPosition()); }

void CurrencyPickupController::RaisePickedUp(const Vector3& position) {
  OnPickedUpAmount.Invoke(CurrencyAmount);
  OnPickedUpPosition.Invoke(position);
  OnPickedUp.Invoke();
  OnCurrencyPickedUp->Invoke();
}

void CurrencyPickupController::SpawnCurrency(const Vector3& position) {
  // The first one that is on wins: UseFloatingText and InstantlyAddCurrency together pay once, by
  // text. With none on, nothing is paid. The position matters to the text alone; a coin that flies
  // itself starts from its own place.
  if (UseFloatingText) {
    CurrencyFlight{CurrencyAmount, DisplayCurrencyAmountTextIfSingle, UseCustomCurrencySpawnOffset,
                   CustomCurrencySpawnOffset}
        .Start(position);
  } else if (InstantlyAddCurrency) {
    CurrencyController::Instance->AddCurrency(CurrencyAmount);
  } else if (FlyToUI) {
    IsFlyingToUI = true;
    FlyToUIStartPosition = GetOwn().GetPosition();
  }
}

void CurrencyPickupController::OnFrame() {
  if (!IsFlyingToUI) return;
  FlyToUICurrentTime += Time::Step;
  // A FlyToUITime of 0 gives a share of 1 without a division. With 0.5, 0.2 seconds give 0.4.
  const float share = FlyToUICurrentTime < FlyToUITime ? FlyToUICurrentTime / FlyToUITime : 1;
  const float way = Clamp01(FlyToUICurve.Evaluate(share));
  const Vector3 counter = CurrencyVisualController::Instance->TargetRectTransform->GetTransform().GetPosition();
  // The counter's place is turned into a ray anew in each frame, so the coin still meets it when
  // the camera moves.
  const Ray ray = CameraManager::Instance->Camera->ScreenToRay({counter.x, counter.y});
  GetOwn().SetPosition(Lerp(FlyToUIStartPosition, ray.At(FlyToUICameraDistance), way));
  // The curve's value decides the end, not the time, so FlyToUICurve has to reach 1 for the flight
  // to pay by itself.
  if (way >= 1) EndWithLevel();
}

void CurrencyPickupController::EndWithLevel() {
  // Clearing the flag in the same step makes repeated calls pay once; a coin that isn't flying is
  // left alone.
  if (!std::exchange(IsFlyingToUI, false)) return;
  CurrencyController::Instance->AddCurrency(CurrencyAmount);
  Destroy(&GetObject());
}

// ----------------------------------------------------------------------------------------------- for the way travelled

DESCRIBE(DistancePassedTriggerController,
         FIELDS(_canTrack, TargetTransform, TargetDistance, CurrentDistance, DistanceAxisScale,
                OnDistancePassedSceneEvent),
         OPERATIONS(SetCanTrack))

void DistancePassedTriggerController::OnFirstFrame() {
  if (_canTrack) _lastPosition = TargetTransform->GetPosition();
}

void DistancePassedTriggerController::SetCanTrack(bool value) {
  // Setting the same value again must not move _lastPosition, or the way since the last late frame
  // would be lost.
  if (value == _canTrack) return;
  _canTrack = value;
  _lastPosition = TargetTransform->GetPosition();
}

void DistancePassedTriggerController::OnLateFrame() {
  if (!_canTrack) return;
  const Vector3 position = TargetTransform->GetPosition();
  CurrentDistance += Scale(position - _lastPosition, DistanceAxisScale).Length();
  _lastPosition = position;
  // With a target of 0 the loop below would subtract nothing and never end.
  if (TargetDistance <= 0) return;
  constexpr float kMostAtOnce = 100;  // a target that is carried to the other end of the world has not walked there
  // A TargetDistance of 2 caps the distance at 200, hence at 99 events in one frame.
  CurrentDistance = std::min(CurrentDistance, kMostAtOnce * TargetDistance);
  // A distance of 5 with a target of 2 raises two events and keeps 1 for later frames; exactly 2
  // still waits.
  while (CurrentDistance > TargetDistance) {
    CurrentDistance -= TargetDistance;
    OnDistancePassed.Invoke(position);
    OnDistancePassedSceneEvent.Invoke();
  }
}

DESCRIBE(CurrencyDistancePassedController,
         FIELDS(CurrencyAmountPerDistance, DisplayCurrencyAmountTextIfSingle, DistanceController,
                UseCustomCurrencySpawnOffset, CustomCurrencySpawnOffset))

void CurrencyDistancePassedController::OnReset() {
  if (!DistanceController) DistanceController = FindInChildren<DistancePassedTriggerController>(true);
}

void CurrencyDistancePassedController::OnFirstFrame() {
  DistanceController->OnDistancePassed.AddListener({this, &Self::OnDistancePassed});
}

void CurrencyDistancePassedController::OnDistancePassed(Vector3 position) {
  CurrencyFlight{CurrencyAmountPerDistance, DisplayCurrencyAmountTextIfSingle, UseCustomCurrencySpawnOffset,
                 CustomCurrencySpawnOffset}
      .Start(position);
}
