/*
 * The camera follows a target every frame, the arrow turns toward a requested direction, and the
 * counters react when their setters are called. Following moves the camera component's own
 * transform, while a change of view tweens RotationTransform and CameraTransform, so both can run
 * together. A new currency value passes through floating text, sound and tween before it is stored
 * and announced.
 */
#include "Games/RozUzura/RozUzuraViews.h"

#include "Engine/Animation/Tween.h"
#include "Engine/Interface/Rectangle.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Scene/Time.h"
#include "Games/RozUzura/RozUzuraTruck.h"
#include "ZidFramework/Core/Flat.h"
#include "ZidFramework/Meta/FloatingTexts.h"

using namespace engine;

// ---------------------------------------------------------------------------------------------------------- the camera

DESCRIBE(RozUzuraCameraController, FIELDS(FollowTarget, RotationTransform, CameraTransform, RotationSpeed, Duration,
                                          DefaultEuler, DefaultLocalOffset, PickupEuler, PickupEulerInverted,
                                          PickupLocalOffset, DefaultCameraDistance, PickupCameraDistance))

void RozUzuraCameraController::OnFrame() {
  if (!FollowTarget) return;
  const Quaternion heading = Quaternion::LookRotation(FollowTarget->GetForward());
  // The position is taken over at once, but the turn is capped: at 180 degrees a second, a frame
  // of 0.02 s turns by at most 3.6 degrees.
  GetTransform().SetPositionAndRotation(
      FollowTarget->GetPosition(), RotateTowards(GetTransform().GetRotation(), heading, Time::Step * RotationSpeed));
}

void RozUzuraCameraController::View(const Vector3& euler, const Vector3& offset, float distance, bool animate) {
  // Tweens still running are finished first, so an earlier view can't pull against the new one.
  CompleteTweensOf(RotationTransform);
  CompleteTweensOf(CameraTransform);
  RotateLocalTo(RotationTransform, Quaternion::Euler(euler), Duration);
  MoveLocalTo(RotationTransform, offset, Duration);
  MoveLocalTo(CameraTransform, Vector3(0, 0, distance), Duration);
  // Without animation the tweens just started are completed at once, so both ways end in the same
  // pose.
  if (animate) return;
  CompleteTweensOf(RotationTransform);
  CompleteTweensOf(CameraTransform);
}

// ----------------------------------------------------------------------------------------------------------- the arrow

DESCRIBE(RozUzuraGpsArrow, FIELDS(ReferenceTransform, Renderer))

void RozUzuraGpsArrow::OnFrame() {
  Renderer->SetEnabled(WorldDirectionTarget.has_value());
  if (!WorldDirectionTarget) return;
  // The direction is expressed in the reference's own axes, so the arrow shows the way relative to
  // how the reference is turned.
  const Vector3 local = ReferenceTransform->ToLocalDirection(*WorldDirectionTarget);
  GetTransform().SetRotation(Quaternion::LookRotation(Flat(local)));
}

// -------------------------------------------------------------------------------------------------------- the counters

DESCRIBE(RozUzuraLevelTrackingController,
         FIELDS(StartingCurrency, Canvas, CurrencyChangeTween, CarsRemainingChangeTween, CurrencyTextDisplay,
                CarsRemainingTextDisplay, MoneyLostSfx, MoneyGainedSfx))

void RozUzuraLevelTrackingController::SetCurrentCurrency(int value) {
  const int change = value - _currentCurrency;
  // An equal value stops here, without text, sound, tween or event.
  if (change == 0) return;
  if (const auto truck = FindInScenes<RozUzuraTruckController>())
    FloatingTextUI::Instance->SpawnScreenSpaceFloatingText(
        ToText(change), nullptr, nullptr, Camera::GetMain()->WorldToScreen(truck->GetTransform().GetPosition()),
        Vector3::Zero, Vector3::Zero, CurrencyTextDisplay->Find<Rectangle>());
  (change < 0 ? MoneyLostSfx : MoneyGainedSfx)->Play();
  CurrencyChangeTween->StartScale();
  // Stored before the event, so listeners that ask for the currency get the new value.
  SetCurrencyNoEvent(value);
  OnCurrencyChanged.Invoke();
}

void RozUzuraLevelTrackingController::SetCarsRemaining(int value) {
  // The old value comes back from the exchange, so setting the same number again doesn't restart
  // the tween.
  if (std::exchange(_carsRemaining, value) == value) return;
  CarsRemainingChangeTween->StartScale();
  CarsRemainingTextDisplay->SetNumber(value);
}

void RozUzuraLevelTrackingController::Setup() {
  if (StartingCurrency > 0) SetCurrentCurrency(StartingCurrency);
  Show();
}
