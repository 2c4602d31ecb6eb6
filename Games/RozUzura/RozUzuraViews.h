/*
 * These components keep their settings in public fields and are driven from outside: a caller
 * picks a camera view, sets the arrow's direction or changes a count. Camera and arrow apply their
 * fields each frame, whereas the counters update their labels inside the setters. The counters'
 * canvas is hidden on creation, shown by Setup and hidden again by Unsetup.
 */
#pragma once

#include <optional>

#include "Engine/Audio/AudioSource.h"
#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Label.h"
#include "Engine/Rendering/Renderer.h"
#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/SafeEvent.h"
#include "ZidFramework/Effects/TransformTweens.h"

// Follows the truck, with one view for driving and one for the crane.
class RozUzuraCameraController : public engine::Component {
 public:
  // RotationTransform takes a view's angles and offset, CameraTransform its distance. Without a
  // FollowTarget the rig stays where it is.
  engine::Ref<engine::Transform> FollowTarget, RotationTransform, CameraTransform;
  float RotationSpeed = 180, Duration = 0.5f;  // degrees a second; seconds
  engine::Vector3 DefaultEuler, DefaultLocalOffset, PickupEuler, PickupEulerInverted, PickupLocalOffset;
  float DefaultCameraDistance = 0, PickupCameraDistance = 0;  // along z

  void ResetCamera(bool animate) { View(DefaultEuler, DefaultLocalOffset, DefaultCameraDistance, animate); }
  void GoToPickupCamera(bool isInverted, bool animate) {
    View(isInverted ? PickupEulerInverted : PickupEuler, PickupLocalOffset, PickupCameraDistance, animate);
  }
  void OnFrame() override;

 private:
  void View(const engine::Vector3& euler, const engine::Vector3& offset, float distance, bool animate);
  COMPONENT(RozUzuraCameraController, engine::Component)
};

// Points the way, as seen from its reference.
class RozUzuraGpsArrow : public engine::Component {
 public:
  engine::Ref<engine::Transform> ReferenceTransform;
  engine::Ref<engine::Renderer> Renderer;
  // Empty hides the arrow by disabling its renderer.
  std::optional<engine::Vector3> WorldDirectionTarget;
  void OnFrame() override;
  COMPONENT(RozUzuraGpsArrow, engine::Component)
};

// Counts and shows the money and the cars that are left.
class RozUzuraLevelTrackingController : public GameplayBehaviourBase {
 public:
  int StartingCurrency = 0;  // 0 or less: the main controller's stands
  engine::Ref<engine::Canvas> Canvas;
  engine::Ref<RestartableScaleTween> CurrencyChangeTween, CarsRemainingChangeTween;
  engine::Ref<engine::Label> CurrencyTextDisplay, CarsRemainingTextDisplay;
  engine::Ref<engine::AudioSource> MoneyLostSfx, MoneyGainedSfx;
  // Carries no value; listeners read GetCurrentCurrency.
  SafeEvent<> OnCurrencyChanged;

  int GetCurrentCurrency() const { return _currentCurrency; }
  void SetCurrentCurrency(int value);
  // Updates field and label together, without the text, sound, tween and event of
  // SetCurrentCurrency.
  void SetCurrencyNoEvent(int value) { CurrencyTextDisplay->SetNumber(_currentCurrency = value); }
  int GetCarsRemaining() const { return _carsRemaining; }
  void SetCarsRemaining(int value);
  void Show() { Canvas->SetEnabled(true); }
  void Hide() { Canvas->SetEnabled(false); }
  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override { Hide(); }
  void OnCreated() override { Hide(); }

 private:
  // Unsetup leaves both as they are. A later Setup whose StartingCurrency equals the current
  // amount therefore makes no sound and raises no event.
  int _currentCurrency = 0, _carsRemaining = 0;
  COMPONENT(RozUzuraLevelTrackingController, GameplayBehaviourBase)
};
