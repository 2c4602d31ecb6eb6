/*
 * Runs a level as two states that _isInPickUpState tells apart: while driving, the wheel and the
 * toggle steer the truck, and while lifting, the joysticks move the crane. Events lead from one to
 * the other. Entering a car's indicator stops the truck and brings up the crane's controls,
 * storing the car gives the driving controls back, and delivering it either shows the remaining
 * indicators again or wins the level. Rewards go through the tracking controller, whose change
 * event loses the level once no money is left.
 */
#include "Games/RozUzura/RozUzuraMainController.h"

#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(RozUzuraMainController,
         FIELDS(_playerTemplate, _rozUzuraCamera, _console, CarDeliveredEffect, AlignedWithCarEffect, CarStoredEffect,
                InstructionsSceneObject, CarDeliveredCurrencyReward, CarAlignedCurrencyReward, CarStoredCurrencyReward,
                StartCurrency, GpsArrow))

void RozUzuraMainController::OnCreated() {
  _console->Hide(false);
  _levelTrackingController = FindInScenes<RozUzuraLevelTrackingController>();
  _levelTrackingController->OnCurrencyChanged.AddListener({this, &Self::OnCurrencyChanged});
}

void RozUzuraMainController::Setup() {
  Super::Setup();
  _levelInstance = ThisLevel::SpawnTemplate<RozUzuraLevel>();
  RozUzuraGoal& start = *_levelInstance->StartPosition;
  start.OnCarDelivered.AddListener({this, &Self::OnCarDelivered});
  // The goal stays off until OnCarStored turns it on, so the truck doesn't set it off where it
  // starts.
  start.GetObject().SetActive(false);
  SpawnTruck(start.GetTransform());
  WatchCars();
  if (StartCurrency > 0) _levelTrackingController->SetCurrencyNoEvent(StartCurrency);
}

void RozUzuraMainController::Unsetup(bool isQuittingGameplay) {
  Super::Unsetup(isQuittingGameplay);
  _console->Hide(true);
  GpsArrow->WorldDirectionTarget.reset();
}

void RozUzuraMainController::CustomUpdate() {
  if (_isInPickUpState) {
    _playerInstance->ArmController->Input = {-_console->HorizontalJoystick->GetValue(),
                                             _console->VerticalJoystick->GetValue()};
    return GpsArrow->WorldDirectionTarget.reset();
  }
  const RozUzura3DUiSteeringWheel& wheel = *_console->SteeringWheel;
  // Holding the wheel gives full throttle, 1 forward or -1 in reverse, and letting go gives 0.
  _playerInstance->TargetSpeed = !wheel.IsSteeringPressed() ? 0 : _console->ReverseToggle->GetValue() ? 1 : -1;
  _playerInstance->RotationFactor = -wheel.GetSteeringAngleFactor();
  PointTheWay();
}

void RozUzuraMainController::SpawnTruck(const Transform& start) {
  _playerInstance = ThisLevel::Spawn(_playerTemplate, start.GetPosition(), start.GetRotation());
  _playerInstance->ArmController->OnArmTouch.AddListener({this, &Self::OnArmTouch});
  _playerInstance->OnCarStored.AddListener({this, &Self::OnCarStored});
  _rozUzuraCamera->ResetCamera(false);
  _rozUzuraCamera->FollowTarget = &_playerInstance->GetTransform();
  _rozUzuraCamera->GetTransform().SetRotation(start.GetRotation());
  _isInPickUpState = false;
  _console->ShowDrivingConsole();
}

void RozUzuraMainController::WatchCars() {
  _levelCars = _levelInstance->GetCars();
  if (_levelCars.empty()) LogError("Level ", ThisLevel::GetIndex() + 1, " has no car to tow");
  for (const auto& car : _levelCars)
    car->Indicator->OnEnterIndicator.AddListener({this, [this, car] { OnEnterIndicator(*car->Indicator); }});
  _levelCarsRemaining = static_cast<int>(_levelCars.size());
  _levelTrackingController->SetCarsRemaining(_levelCarsRemaining);
  _pickedCarTarget = nullptr;
}

void RozUzuraMainController::PointTheWay() {
  const auto wayTo = [&](const Component& goal) {
    return goal.GetTransform().GetPosition() - _playerInstance->GetTransform().GetPosition();
  };
  // A chosen target is kept while its Ref is set, so that the arrow doesn't jump between cars as
  // the truck moves. Distances are summed along the axes: 3 along x and 4 along z count as 7.
  if (!_pickedCarTarget)
    _pickedCarTarget =
        LeastOf(_levelCars, [&](RozUzuraParkedCar& car) { return std::abs(wayTo(car).x) + std::abs(wayTo(car).z); });
  if (_playerInstance->CarStoreArea->HoldsCar()) {
    GpsArrow->WorldDirectionTarget = wayTo(*_levelInstance->StartPosition);
  } else if (_pickedCarTarget) {
    GpsArrow->WorldDirectionTarget = wayTo(*_pickedCarTarget);
  }
}

void RozUzuraMainController::OnEnterIndicator(RozUzuraParkedCarIndicator& indicator) {
  if (!IsUpdatingInGameplay() || _isInPickUpState || _playerInstance->CarStoreArea->HoldsCar()) return;
  // The indicator must still exist here, as the truck lines up with its transform. AlignWith also
  // tells the camera whether the truck stands the other way round.
  _rozUzuraCamera->GoToPickupCamera(_playerInstance->AlignWith(indicator.GetTransform()), true);
  Destroy(&indicator.GetObject());
  _playerInstance->Stop();
  // This sets the arm searching, and from now on CustomUpdate feeds the joysticks to it.
  _isInPickUpState = _playerInstance->ArmController->DoGrabWithArm = true;
  Reward(AlignedWithCarEffect, CarAlignedCurrencyReward);
  _console->ShowArmConsole();
}

void RozUzuraMainController::OnArmTouch(Ref<Rigidbody> body) {
  // With the search off and a body held, the arm's OnFrame goes over from Search to Carry.
  _playerInstance->ArmController->DoGrabWithArm = false;
  _playerInstance->ArmController->SetGrabbedObject(body);
}

void RozUzuraMainController::OnCarStored() {
  _isInPickUpState = _playerInstance->ArmController->DoGrabWithArm = false;
  // CustomUpdate writes the arm's input only while lifting, so the last joystick values would
  // otherwise keep the crane moving during the drive.
  _playerInstance->ArmController->Input = Vector2::Zero;
  _playerInstance->Go();
  _rozUzuraCamera->ResetCamera(true);
  Reward(CarStoredEffect, CarStoredCurrencyReward);
  _levelInstance->StartPosition->GetObject().SetActive(true);
  ShowIndicators(false);
  _console->ShowDrivingConsole();
}

void RozUzuraMainController::OnCarDelivered() {
  _levelInstance->StartPosition->GetObject().SetActive(false);
  // With two cars, the first delivery leaves 1, which shows the indicators and pays the reward.
  // The second leaves 0 and goes on to the win below.
  _levelTrackingController->SetCarsRemaining(--_levelCarsRemaining);
  InstructionsSceneObject->SetActive(false);
  if (_levelCarsRemaining > 0) {
    ShowIndicators(true);
    return Reward(CarDeliveredEffect, CarDeliveredCurrencyReward);
  }
  _playerInstance->Stop();
  GameplayManager::Instance->GameWon();
  GpsArrow->WorldDirectionTarget.reset();
}

void RozUzuraMainController::OnCurrencyChanged() {
  // Exactly 0 already loses. From 250, with nothing earned, ten knocks at 25 each lead there.
  if (_levelTrackingController->GetCurrentCurrency() > 0 || !IsUpdatingInGameplay()) return;
  _console->Hide(true);
  _playerInstance->Stop();
  GameplayManager::Instance->GameOver();
  GpsArrow->WorldDirectionTarget.reset();
}

void RozUzuraMainController::ShowIndicators(bool areShown) {
  // A car is destroyed on delivery and its indicator as soon as the truck has lined up with it, so
  // either may be gone.
  for (const auto& car : _levelCars)
    if (car && car->Indicator) car->Indicator->GetObject().SetActive(areShown);
}

void RozUzuraMainController::Reward(const Ref<SceneObject>& effect, int money) {
  // The effect is optional, and the money is paid without it too.
  if (effect) Copy(effect, Ref<Transform>(&_playerInstance->GetTransform()));
  _levelTrackingController->SetCurrentCurrency(_levelTrackingController->GetCurrentCurrency() + money);
}
