/*
 * Runs a police officer's day as a chain of states, from watching the road through a stop,
 * inspection or chase to the evening's result. DoEnter resets a state's flags and opens its view,
 * listeners and callbacks set the flags, and DoUpdate returns null to stay or the state to go to.
 * The states share the main controller, with its tracked and stopping cars, and the rig. Where a
 * fade is used, its first callback changes the scene and a second, if given, lets the state end.
 */
#include "Games/DiDur/DiDurStates.h"

#include "Engine/Scene/Time.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

// ------------------------------------------------------------------------------------------------------ stopping a car

DESCRIBE(DiDurStateStart, FIELDS(TimeInState, NextState, DayDoneState))

void DiDurStateStart::DoEnter() {
  _timeRemaining = TimeInState;
  _mainController->Level->OverviewCamera->SetActive(true);
}

Ref<DiDurStateBase> DiDurStateStart::DoUpdate() {
  _timeRemaining -= Time::Step;
  if (_timeRemaining >= 0) return nullptr;
  // Without a DayDoneState the day goes on to NextState even when it is done.
  return DayDoneState && _mainController->IsDayDone() ? DayDoneState : NextState;
}

void DiDurStateStart::DoExit() { _mainController->Level->OverviewCamera->SetActive(false); }

DESCRIBE(DiDurStateAnimateToSpeedMeasuring, FIELDS(NextState))

void DiDurStateAnimateToSpeedMeasuring::DoEnter() {
  _isAnimationDone = false;
  // The flag is set once the clip calls ReportAnimationDone; the rig's turn is not waited for.
  GetRig().AnimateToSpeedMeasuring({this, [this] { _isAnimationDone = true; }});
}

DESCRIBE(DiDurStateWaitingForStop, FIELDS(NextState, DisplayRiseSpeed, StopButton))

void DiDurStateWaitingForStop::DoEnter() {
  _isDone = false;
  // Makes the first car seen count as new, even if it was also the last one measured on an earlier
  // visit.
  _previousTrackedCar = nullptr;
  StopButton->OnClick.AddListener({this, &Self::StopButtonClickListener});
}

Ref<DiDurStateBase> DiDurStateWaitingForStop::DoUpdate() {
  if (_isDone) return NextState;
  const Ref<DiDurRandomCar> car = _mainController->TrackedCar;
  StopButton->Interactable = !!car;
  GetRig().SetLaserVisible(!!car);
  if (car) {
    Measure(car);
  } else {
    GetRig().SetSpeedDisplay({});
  }
  // Stored when null as well, so a car that is lost and found again is measured from zero.
  _previousTrackedCar = car;
  return nullptr;
}

// The reading climbs to the speed the car had when first tracked; later changes of its speed are
// not followed. At 30 km/h per second, a car at 60 shows 30 after one second and 60 after two.
void DiDurStateWaitingForStop::Measure(const Ref<DiDurRandomCar>& car) {
  if (car != _previousTrackedCar) {
    _currentSpeedDisplay = 0;
    _currentSpeedDisplayTarget = car->SpeedInKmph;
  }
  _currentSpeedDisplay = MoveTowards(_currentSpeedDisplay, _currentSpeedDisplayTarget, DisplayRiseSpeed * Time::Step);
  GetRig().AimSpeedMeterAt(car->GetCenterPosition());
  // The text drops the fraction, while the colour compares the full value. With a limit of 50, a
  // car at 60 reads green until the climb reaches 50, then red; exactly 50 is already red.
  GetRig().SetSpeedDisplay(static_cast<int>(_currentSpeedDisplay), _currentSpeedDisplay < _mainController->SpeedLimit);
}

void DiDurStateWaitingForStop::StopButtonClickListener() {
  // The car may have gone since DoUpdate last enabled the button, and a second click must not stop
  // another one.
  if (_isDone || !_mainController->TrackedCar) return;
  _mainController->StopTrackedCar();
  _isDone = true;
}

void DiDurStateWaitingForStop::DoExit() {
  GetRig().SetLaserVisible(false);
  StopButton->OnClick.RemoveListener({this, &Self::StopButtonClickListener});
}

DESCRIBE(DiDurStateFollowStoppingCar, FIELDS(NextState))

void DiDurStateFollowStoppingCar::DoEnter() {
  _isDone = false;
  _mainController->StoppingCar->OnStopped.AddListener({this, &Self::CarStoppedListener});
  GetRig().SpeedMeterHandsRig->SetActive(false);
  GetRig().SetSirensActive(true);
}

Ref<DiDurStateBase> DiDurStateFollowStoppingCar::DoUpdate() {
  if (_isDone) return NextState;
  // Asked again each frame because LookAt stores a direction, and the car is still moving.
  GetRig().LookAt(_mainController->StoppingCar->GetPosition(), false);
  return nullptr;
}

void DiDurStateFollowStoppingCar::CarStoppedListener() {
  // Taken off here, as the car's event outlives this state's interest in it.
  _mainController->StoppingCar->OnStopped.RemoveListener({this, &Self::CarStoppedListener});
  _isDone = true;
}

void DiDurStateFollowStoppingCar::DoExit() {
  GetRig().SetSirensActive(false);
  GetRig().AnimateToIdle();
}

// ------------------------------------------------------------------------------------------------------ the inspection

DESCRIBE(DiDurStateLaptopOrApproach, FIELDS(Canvas, ApproachButton, LookupButton, LaptopState, ApproachState))

void DiDurStateLaptopOrApproach::OnCreated() {
  // Added once for the life of the state, unlike the listeners that other states add in DoEnter,
  // so DoExit has nothing to remove.
  LookupButton->OnClick.AddListener({this, &Self::LookupButtonListener});
  ApproachButton->OnClick.AddListener({this, &Self::ApproachButtonListener});
}

void DiDurStateLaptopOrApproach::DoEnter() {
  // Otherwise the choice from the previous stop would be returned at once.
  _nextState = nullptr;
  Canvas->SetEnabled(true);
}

DESCRIBE(DiDurStateLookup, FIELDS(NextState, StateTransitionDelay))

void DiDurStateLookup::DoEnter() {
  GetRig().ResetLookAt();
  _isDone = false;
  _remainingDelay = StateTransitionDelay;
  // Six digits, each from 1 to 3, as the upper bound of the range is left out.
  std::string plate;
  while (plate.size() < 6) plate += ToText(Random::Range(1, 4));
  const bool isWanted = _mainController->GetDay().DrawIsWanted(_mainController->GetStoppedCarCount());
  const Ref<DiDurRandomDriver> driver = _mainController->GetStoppingDriver();
  GetRig().Laptop->Setup(plate, driver ? driver->Icon : nullptr, isWanted, {this, [this] { _isDone = true; }});
  GetRig().AnimateIsCheckingLaptop(true);
}

Ref<DiDurStateBase> DiDurStateLookup::DoUpdate() {
  // The delay starts only when the laptop reports it is done. Until then it stays at its full
  // value, and since even 0 is not below 0, the state cannot end early.
  if (_isDone) _remainingDelay -= Time::Step;
  return _remainingDelay < 0 ? NextState : nullptr;
}

DESCRIBE(DiDurStateGetOutOfCar, FIELDS(NextState, StandingHeight))

void DiDurStateGetOutOfCar::DoEnter() {
  _isAtLocation = false;
  _mainController->FadeTransition({this, &Self::StandBesideCar}, {this, [this] { _isAtLocation = true; }});
}

void DiDurStateGetOutOfCar::StandBesideCar() {
  // The move comes before the turn, because LookAt works out its direction from where the rig
  // stands. The turn is instant so that it is not seen after the fade.
  GetRig().SetPosition(_mainController->GetInspectionPoint()->GetPosition() + Vector3::Up * StandingHeight);
  GetRig().LookAt(_mainController->StoppingCar->GetCenterPosition(), true);
}

DESCRIBE(DiDurStateInspectionMenu, FIELDS(Canvas, CheckLicenseButton, AlchoTestButton, NextState))

void DiDurStateInspectionMenu::DoEnter() {
  Canvas->SetEnabled(true);
  _isDone = false;
  CheckLicenseButton->OnClick.AddListener({this, &Self::ChecklicenseButtonListener});
  AlchoTestButton->OnClick.AddListener({this, &Self::AlchoTestButtonListener});
  const Ref<DiDurRandomDriver> driver = _mainController->GetStoppingDriver();
  // The menu still works without a driver, since the listeners are already in place; only the
  // licence keeps its earlier contents.
  if (!driver) return;
  const auto& names = LevelDataSerializable_DiDur::MaleNames;
  const int age = driver->GetRandomAge();
  // The index runs from 0 to size - 1, so the list of names must not be empty.
  GetRig().SetLicenseData(driver->Icon, age, names[Random::Range(0, static_cast<int>(names.size()))]);
}

void DiDurStateInspectionMenu::ChecklicenseButtonListener() {
  Canvas->SetEnabled(false);
  GetRig().AnimateCheckingLicense(true);
  _isDone = true;
}

void DiDurStateInspectionMenu::AlchoTestButtonListener() {
  Canvas->SetEnabled(false);
  GetRig().AnimateAlchoTest(true);
  // The state stays until this routine sets _isDone, while the licence button ends it at once.
  ThisLevel::Run(this, AnimateAlchoTestFill());
}

Routine DiDurStateInspectionMenu::AnimateAlchoTestFill() {
  GetRig().SetAlchoDisplay({});
  co_await Seconds(1.5f);
  // Rises by 0.4 a second, so a target of 1.0 takes 2.5 seconds. MoveTowards lands on the target
  // without passing it, which ends the loop.
  const float target = Random::Range(0.2f, 1.4f);
  for (float value = 0; value < target;) {
    value = MoveTowards(value, target, 0.4f * Time::Step);
    GetRig().SetAlchoDisplay(value, 1);
    co_await NextFrame();
  }
  _isDone = true;
}

void DiDurStateInspectionMenu::DoExit() {
  Canvas->SetEnabled(false);
  CheckLicenseButton->OnClick.RemoveListener({this, &Self::ChecklicenseButtonListener});
  AlchoTestButton->OnClick.RemoveListener({this, &Self::AlchoTestButtonListener});
}

DESCRIBE(DiDurStateEndInspectionChoice, FIELDS(Canvas, FineButton, LetGoButton, ArrestButton, DayDoneState, NextState))

void DiDurStateEndInspectionChoice::OnCreated() {
  LetGoButton->OnClick.AddListener({this, &Self::LetGoButtonListener});
  FineButton->OnClick.AddListener({this, &Self::FineButtonListener});
  ArrestButton->OnClick.AddListener({this, &Self::ArrestButtonListener});
}

void DiDurStateEndInspectionChoice::DoEnter() {
  _isOpen = true;
  _isDone = false;
  Canvas->SetEnabled(true);
}

void DiDurStateEndInspectionChoice::Decide(int fine) {
  // One verdict per visit: a second click during the fade would otherwise fine the driver again
  // and start another fade. Listeners stay attached between visits, so this also drops clicks
  // while the state is closed.
  if (!_isOpen) return;
  _isOpen = false;
  if (fine > 0) _mainController->FineDriver(fine);
  _mainController->FadeTransition({this, &Self::ReturnToPoliceCar}, {this, [this] { _isDone = true; }});
}

void DiDurStateEndInspectionChoice::ReturnToPoliceCar() {
  Canvas->SetEnabled(false);
  GetRig().DoReset();
  _mainController->ReleaseStoppedCar();
  _mainController->Level->OverviewCamera->SetActive(true);
}

Ref<DiDurStateBase> DiDurStateEndInspectionChoice::DoUpdate() {
  if (!_isDone) return nullptr;
  // Asked only after the fade, when ReturnToPoliceCar has already released the car.
  return _mainController->IsDayDone() ? DayDoneState : NextState;
}

void DiDurStateEndInspectionChoice::DoExit() {
  _isOpen = false;
  Canvas->SetEnabled(false);
}

// ---------------------------------------------------------------------------------------------------------- the flight

DESCRIBE(DiDurChaseChoiceState, FIELDS(Canvas, IgnoreButton, GoToChaseButton, TimeScaleMorph, IgnoreState, ChaseState))

void DiDurChaseChoiceState::OnCreated() {
  IgnoreButton->OnClick.AddListener({this, &Self::IgnoreButtonListener});
  GoToChaseButton->OnClick.AddListener({this, &Self::GoToChaseButtonListener});
}

void DiDurChaseChoiceState::DoEnter() {
  _returnState = nullptr;
  Time::Scale = TimeScaleMorph;
  Canvas->SetEnabled(true);
  const Ref<DiDurRandomCar> car = _mainController->StoppingCar;
  // Without a car the choice is still offered, only nobody is seen to drive off.
  if (!car) return;
  // He is seen to drive off, but is still there to be released when the player has chosen.
  const Vector3 far = car->GetPosition() + _mainController->GetStopPoint()->GetForward() * 300;
  // A lane of two points, from where the car stands to 300 units along the stop point's forward
  // direction.
  car->FollowLane({car->GetPosition(), far}, false);
  car->SetEnabled(true);
}

void DiDurChaseChoiceState::IgnoreButtonListener() {
  _returnState = IgnoreState;
  GetRig().DoReset();
  _mainController->ReleaseStoppedCar();
}

Ref<DiDurStateBase> DiDurChaseChoiceState::DoUpdate() {
  Time::Scale = TimeScaleMorph;  // a pause ends at full speed
  return _returnState;
}

void DiDurChaseChoiceState::DoExit() {
  // Restores normal speed for whichever state follows; the slow motion must not leak into it.
  Time::Scale = 1;
  Canvas->SetEnabled(false);
}

DESCRIBE(DiDurStateChase, FIELDS(NextState, ExitDelay))

void DiDurStateChase::DoEnter() {
  _isDone = false;
  _delayRemaining = ExitDelay;
  _mainController->DoSpawnRandomCars = false;
  const Ref<DiDurRandomCar> stopped = _mainController->StoppingCar;
  // The copy has to be made before ClearCars takes the stopped car away. It stays hidden until
  // BeginChase hands it to the chase.
  _fleeingCar = stopped && stopped->GetModel() ? ThisLevel::Spawn(stopped->GetModel()) : nullptr;
  if (_fleeingCar) _fleeingCar->SetActive(false);
  _mainController->ClearCars();
  _mainController->FadeTransition({this, &Self::BeginChase});
}

void DiDurStateChase::BeginChase() {
  GetRig().DoReset();
  GetRig().GetObject().SetActive(false);
  _chase = ThisLevel::Spawn(_mainController->ChasingControllerTemplate);
  // Serves as the full scale for the GPS: from a start of 80, a distance of 20 gives 0.25, and 0
  // means the car is reached.
  _startingDistance = _chase->GetDistance();
  if (_fleeingCar) {
    _fleeingCar->SetActive(true);
    _chase->EnemyCarToSpawn = _fleeingCar;
  }
  _chase->Gps->Play();
  _chase->Lanes = _mainController->Level->ChaseLanes;
  _chase->OnCarChaseEnd.AddListener({this, &Self::CarChaseEndListener});
  // DoUpdate and DoExit both test _chase, so once this has run neither of them touches the chase
  // again.
  ThisLevel::AtEnd({this, [this] { _chase = nullptr; }});
}

void DiDurStateChase::CarChaseEndListener() {
  _chase->PlayerAnimator->SetEnabled(true);
  _isDone = true;
}

Ref<DiDurStateBase> DiDurStateChase::DoUpdate() {
  // There is no chase yet while the opening fade runs, as BeginChase creates it.
  if (_chase) _chase->Gps->SetEnemyDistance(InverseLerp(0.f, _startingDistance, _chase->GetDistance()));
  if (_isDone) _delayRemaining -= Time::Step;
  return _delayRemaining < 0 ? NextState : nullptr;
}

void DiDurStateChase::DoExit() {
  // The state is already left when ReturnToRoadside runs, so _chase and _fleeingCar must keep
  // their values until then.
  if (_chase) _mainController->FadeTransition({this, &Self::ReturnToRoadside});
}

void DiDurStateChase::ReturnToRoadside() {
  _chase->OnCarChaseEnd.RemoveListener({this, &Self::CarChaseEndListener});
  Destroy(&_chase->GetObject());
  Destroy(_fleeingCar);
  // Undoes the stop made in DoEnter, which kept new cars off the emptied road.
  _mainController->DoSpawnRandomCars = true;
  GetRig().GetObject().SetActive(true);
  _mainController->CountHandledStops();  // the car itself went when the chase began
}

// --------------------------------------------------------------------------------------------------------- the evening

DESCRIBE(DiDurStateDayEnd,
         FIELDS(Canvas, NextState, CurrencyEarnedPrefix, CurrencyEarnedText, UnlockCanvasGroup, UnlockTokens,
                UnlockTokenEmpty, UnlockTokenFilled, NextUnlockImage, ContinueButton, ReplayButton))

void DiDurStateDayEnd::DoEnter() {
  _doContinue = false;
  GetRig().DoReset();
  _mainController->Level->OverviewCamera->SetActive(true);  // it is off after a driver has fled
  ShowPromotion();
  CurrencyEarnedText->Text = Join(CurrencyEarnedPrefix, _mainController->CurrentLevelCurrencyEarned);
  Canvas->SetEnabled(true);
  ContinueButton->OnClick.AddListener({this, &Self::ContinueButtonClickListener});
  ReplayButton->OnClick.AddListener({this, &Self::ReplayButtonClickListener});
}

void DiDurStateDayEnd::ShowPromotion() {
  const DiDurUpgradeManager& ranks = *_mainController->UpgradeManager;
  const Ref<Sprite> badge = ranks.GetNextLevelBadge();
  // With no further badge to earn, the whole group is hidden and the tokens are left alone.
  DiDurLaptopController::SetActive(UnlockCanvasGroup, !!badge);
  if (!badge) return;
  NextUnlockImage->Sprite = badge;
  // Lit tokens are the days already served: with 5 required and 3 remaining, the first two light
  // up. The parent slots are shown separately, one for each day the badge takes, so unlit days
  // still have a visible place.
  for (int day = 0; day < std::ssize(UnlockTokens); ++day) {
    UnlockTokens[day]->SetEnabled(day < ranks.DaysRequiredTillNextLevel - ranks.DaysRemainingTillNextLevel);
    UnlockTokens[day]->GetTransform().GetParent()->GetObject().SetActive(day < ranks.DaysRequiredPerBadge);
  }
}

void DiDurStateDayEnd::ContinueButtonClickListener() {
  // The win is reported before the shared way out below sets _doContinue, so it counts once
  // however often the buttons are pressed.
  if (!_doContinue) GameplayManager::Instance->GameWon();
  ReplayButtonClickListener();
}

void DiDurStateDayEnd::ReplayButtonClickListener() {
  if (_doContinue) return;
  _doContinue = true;
  // The day is left through the game's own state change, as DoUpdate here returns null throughout.
  GameLogic::Instance->ChangeState<GameStatePostOver>();
}

void DiDurStateDayEnd::DoExit() {
  Canvas->SetEnabled(false);
  ContinueButton->OnClick.RemoveListener({this, &Self::ContinueButtonClickListener});
  ReplayButton->OnClick.RemoveListener({this, &Self::ReplayButtonClickListener});
}
