#pragma once

#include "Games/RozUzura/RozUzuraConsole.h"
#include "Games/RozUzura/RozUzuraLevel.h"
#include "Games/RozUzura/RozUzuraViews.h"

// The player drives a tow truck to each parked car, lifts it onto the bed with the crane and brings it to the start.
// Hard knocks cost money, and without money the level is lost.
class RozUzuraMainController : public GameplayBehaviourBaseUpdateable {
 public:
  engine::Ref<engine::SceneObject> CarDeliveredEffect, AlignedWithCarEffect, CarStoredEffect, InstructionsSceneObject;
  int CarDeliveredCurrencyReward = 100, CarAlignedCurrencyReward = 25, CarStoredCurrencyReward = 50;
  int StartCurrency = 250;
  engine::Ref<RozUzuraGpsArrow> GpsArrow;

  void OnCreated() override;
  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override;
  void CustomUpdate() override;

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
