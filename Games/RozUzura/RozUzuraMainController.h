#pragma once

#include <optional>

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Label.h"
#include "Engine/Rendering/Renderer.h"
#include "Games/RozUzura/RozUzuraConsole.h"
#include "Games/RozUzura/RozUzuraTruck.h"
#include "ZidFramework/Effects/TransformTweens.h"

// Where the truck starts, and where it brings the cars.
class RozUzuraGoal : public engine::Component {
 public:
  SafeEvent<> OnCarDelivered;
  void OnTriggerEnter(engine::Collider& other) override;
  COMPONENT(RozUzuraGoal, engine::Component)
};

// The root of a level's template.
class RozUzuraLevel : public engine::Component {
 public:
  engine::Ref<RozUzuraGoal> StartPosition;
  std::vector<engine::Ref<RozUzuraParkedCar>> GetCars() { return FindAllInChildren<RozUzuraParkedCar>(); }
  COMPONENT(RozUzuraLevel, engine::Component)
};

// Marks what stands in the way.
class RozUzuraObstacle : public engine::Component {
  COMPONENT(RozUzuraObstacle, engine::Component)
};

// Follows the truck, with one view for driving and one for the crane.
class RozUzuraCameraController : public engine::Component {
 public:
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
  SafeEvent<> OnCurrencyChanged;

  int GetCurrentCurrency() const { return _currentCurrency; }
  void SetCurrentCurrency(int value);
  void SetCurrencyNoEvent(int value) { CurrencyTextDisplay->SetNumber(_currentCurrency = value); }
  int GetCarsRemaining() const { return _carsRemaining; }
  void SetCarsRemaining(int value);
  void Show() { Canvas->SetEnabled(true); }
  void Hide() { Canvas->SetEnabled(false); }
  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override { Hide(); }
  void OnCreated() override { Hide(); }

 private:
  int _currentCurrency = 0, _carsRemaining = 0;
  COMPONENT(RozUzuraLevelTrackingController, GameplayBehaviourBase)
};

// The player drives a tow truck to each parked car, lifts it onto the bed with the crane and brings it to the start.
// Hard knocks cost money, and without money the level is lost.
class RozUzuraMainController : public GameplayBehaviourBaseUpdateable {
 public:
  engine::Ref<engine::SceneObject> CarDeliveredEffect, AlignedWithCarEffect, CarStoredEffect, InstructionsSceneObject;
  int CarDeliveredCurrencyReward = 100, CarAlignedCurrencyReward = 25, CarStoredCurrencyReward = 50;
  int StartCurrency = 250;
  engine::Ref<RozUzuraGpsArrow> GpsArrow;

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override;
  void CustomUpdate() override;
  void OnCreated() override;

 private:
  void SpawnTruck(const engine::Transform& start);
  void WatchCars();
  void PointTheWay();
  void OnEnterIndicator(RozUzuraParkedCarIndicator& indicator);
  void OnArmTouch(engine::Ref<engine::Rigidbody> body);
  void OnCarStored();
  void OnCarDelivered();
  void OnCurrencyChanged();
  void ShowIndicators(bool areShown);
  void Reward(const engine::Ref<engine::SceneObject>& effect, int money);

  engine::Ref<RozUzuraTruckController> _playerTemplate, _playerInstance;
  engine::Ref<RozUzuraCameraController> _rozUzuraCamera;
  engine::Ref<RozUzuraConsoleController> _console;
  engine::Ref<RozUzuraLevel> _levelInstance;
  engine::Ref<RozUzuraLevelTrackingController> _levelTrackingController;
  std::vector<engine::Ref<RozUzuraParkedCar>> _levelCars;
  engine::Ref<RozUzuraParkedCar> _pickedCarTarget;
  int _levelCarsRemaining = 0;
  bool _isInPickUpState = false;
  COMPONENT(RozUzuraMainController, GameplayBehaviourBaseUpdateable)
};
