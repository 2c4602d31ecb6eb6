/*
 * Runs the day as a state machine beside a stream of cars. An update spawns cars on a countdown,
 * picks the one being measured and then asks the current state for its successor. StopTrackedCar
 * raises the count of stops, and CountHandledStops turns that count into progress, which drives
 * light, sky and materials and ends the day at 1. Setup has to load the roadside before it enters
 * a state, because the states reach the player's rig through it.
 */
#include "Games/DiDur/DiDurMainController.h"

#include "Engine/Animation/TweenTargets.h"
#include "Engine/Rendering/Environment.h"
#include "Engine/Rendering/Lines.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Geometry/CurveUtilityZid.h"
#include "ZidFramework/Meta/Currency.h"

using namespace engine;

DESCRIBE(DiDurStateBase, FIELDS(CanLeadIntoChase, OnEnter, OnExit))

void DiDurStateBase::Enter() {
  // The state prepares itself before its scene listeners hear of it; Exit goes the other way
  // round, so they are called while the state is still set up.
  DoEnter();
  OnEnter.Invoke();
}

void DiDurStateBase::Exit() {
  OnExit.Invoke();
  DoExit();
}

// Valid only after Initialize and while a Level stands, since both are dereferenced unchecked.
DiDurPlayerRigController& DiDurStateBase::GetRig() const { return *_mainController->GetPlayerRigController(); }

DESCRIBE(DiDurMainController,
         FIELDS(ProgressView, TimeBetweenCars, CarSpeedRange, RandomCarTemplate, TransitionCanvasGroup, UpgradeManager,
                ChaseChoiceState, SunLight, LightColorGradient, ProgressChangeToNightBox, DaySkybox, NightSkybox,
                SpeedLimit, StartTrackingDistance, EndTrackingDistance, ChasingControllerTemplate))

const LevelDataSerializable_DiDur& DiDurMainController::GetDay() const {
  return ThisLevel::GetData<LevelDataSerializable_DiDur>();
}

void DiDurMainController::OnCreated() {
  _states = FindAllInChildren<DiDurStateBase>();
  for (const Ref<DiDurStateBase>& state : _states) state->Initialize(this);
}

void DiDurMainController::OnFirstFrame() {
  Super::OnFirstFrame();
  if (_currentState) return;  // somebody was quicker, and the day has begun
  ProgressView->Canvas->SetEnabled(false);
  // This only puts up the roadside; no state is entered until Setup.
  if (LevelManager::Instance->CurrentLevelData) EnsureLevelLoaded();
}

void DiDurMainController::Setup() {
  EnsureLevelLoaded();
  if (!Level || _states.empty()) return LogError("A day needs a LevelTemplate, and states below its controller");
  Super::Setup();
  // The day before may have been left anywhere, also in a chase.
  DoSpawnRandomCars = true;
  Level->Player->GetObject().SetActive(true);
  Level->Player->DoReset();
  // Unsetup leaves _currentState as it was, so on a later day this first exits the state in which
  // the last one ended.
  GoToState(_states[0]);
}

void DiDurMainController::Unsetup(bool isQuittingGameplay) {
  Super::Unsetup(isQuittingGameplay);
  ProgressView->Canvas->SetEnabled(false);
  TransitionCanvasGroup->Alpha = 0;
  if (Level) Level->Player->SetSirensActive(false);
  ClearCars();
}

void DiDurMainController::EnsureLevelLoaded() {
  _stoppedCarCount = 0;
  _isDayDone = false;
  ClearCars();
  // The same day again keeps its roadside, which is why the materials are restored below.
  if (ThisLevel::GetIndex() != _instantiatedLevelIndex) LoadLevel();
  if (!Level) return;
  Level->RestoreDayMaterials();
  UpdateDayProgress(0);
}

void DiDurMainController::LoadLevel() {
  if (Level) {
    Level->GetObject().SetActive(false);  // its cameras must not see the new day's first frame
    Destroy(&Level->GetObject());
  }
  CurrentLevelCurrencyEarned = 0;
  _instantiatedLevelIndex = ThisLevel::GetIndex();
  const LevelDataSerializable_DiDur& day = GetDay();
  Level = day.LevelTemplate ? Copy(day.LevelTemplate) : nullptr;
  // This only reports the mistake; the day goes on with what it has.
  if (Level && (Level->Lanes.empty() || day.AvailableDrivers.empty() || day.StopCount < 1))
    LogError("Day ", _instantiatedLevelIndex + 1, " needs a lane, a driver and a StopCount of 1 or more");
}

void DiDurMainController::ClearCars() {
  // At zero, the next update that may spawn cars does so at once.
  _countdownToSpawn = 0;
  // The queue alone isn't enough: cars that have passed the police car have left it but still
  // exist.
  for (const Ref<DiDurRandomCar>& car : FindAllInScenes<DiDurRandomCar>()) Destroy(&car->GetObject());
  _incomingCarQueue.clear();
}

void DiDurMainController::CustomUpdate() {
  if (!_currentState) return;
  if (DoSpawnRandomCars) _countdownToSpawn -= Time::Step;
  if (DoSpawnRandomCars && _countdownToSpawn <= 0) SpawnCar();
  if (!_incomingCarQueue.empty()) TrackCars();
  // The state comes last, so it sees the car that was tracked in this same frame.
  if (const Ref<DiDurStateBase> next = _currentState->DoUpdate()) GoToState(next);
}

void DiDurMainController::SpawnCar() {
  _countdownToSpawn = Random::Range(TimeBetweenCars.x, TimeBetweenCars.y);
  const Ref<DiDurLane> lane = DiDurRandomUtilities::Pick(GetLanes());
  if (!lane) return;
  const Ref<DiDurRandomCar> car = Copy(RandomCarTemplate);
  car->Speed = Random::Range(CarSpeedRange.x, CarSpeedRange.y);
  car->FollowLane(lane->Points, true);
  // Cars queue in the order they were spawned, so the front is the oldest, whatever their speeds.
  _incomingCarQueue.push_back(car);

  car->Driver = GetDay().GetRandomDriver();
  if (!car->Driver) return;
  Transform& person = Copy(car->Driver->DriverTemplate, car->GetPersonPositioner())->GetTransform();
  // Clears the offsets of the template, so that the driver sits exactly at the positioner.
  person.SetLocalPosition({});
  person.SetLocalRotation(Quaternion::Identity);
  person.SetLocalScale({1, 1, 1});
}

void DiDurMainController::TrackCars() {
  const auto distance = [&] { return Distance(_incomingCarQueue[0]->GetPosition(), GetCarTransform()->GetPosition()); };
  // The empty and null checks must come before distance(), which dereferences the front. With 20
  // and 5, a car at 30 metres waits, at 12 it is tracked, and at 4 it is dropped for good and the
  // next one is looked at.
  while (!_incomingCarQueue.empty() && (!_incomingCarQueue[0] || distance() <= EndTrackingDistance))
    _incomingCarQueue.pop_front();
  TrackedCar = !_incomingCarQueue.empty() && distance() < StartTrackingDistance ? _incomingCarQueue[0] : nullptr;
}

void DiDurMainController::GoToState(Ref<DiDurStateBase> state) {
  if (_currentState) _currentState->Exit();
  // The count must already include the car in question, so StopTrackedCar has to run before a
  // state that can lead into a chase. For other states the draw has no effect.
  const bool flees = GetDay().DrawWillRunAway(_stoppedCarCount);
  _currentState = state->CanLeadIntoChase && flees ? ChaseChoiceState : state;
  _currentState->Enter();
}

void DiDurMainController::StopTrackedCar() {
  // Needs a TrackedCar, which is null while no car is in range.
  ++_stoppedCarCount;
  const Vector3 stop = GetStopPoint()->GetPosition();
  // The middle point lies 5 units behind the stop, so the curve comes in along the parking
  // direction: for a stop at z 0 that faces along z, it is at z -5.
  const Vector3 points[] = {TrackedCar->GetPosition(), stop - GetStopPoint()->GetForward() * 5, stop};
  TrackedCar->FollowLane(CurveUtilityZid::BezierCubicPrecalculatePositions(points, 8, 3), false);
  StoppingCar = TrackedCar;
}

void DiDurMainController::ReleaseStoppedCar() {
  // Without a stopped car the progress stays as it is.
  if (!StoppingCar) return;
  Destroy(&StoppingCar->GetObject());
  CountHandledStops();
}

void DiDurMainController::CountHandledStops() {
  // The casts avoid integer division, which would make 3 of 4 stops 0 instead of 0.75. Stops
  // beyond StopCount stay at 1.
  UpdateDayProgress(
      Clamp01(static_cast<float>(_stoppedCarCount) / static_cast<float>(std::max(GetDay().StopCount, 1))));
}

void DiDurMainController::UpdateDayProgress(float dayProgress) {
  ProgressView->SetDayProgress(dayProgress);
  Level->SetDayProgress(dayProgress);
  SunLight->Color = LightColorGradient.Evaluate(dayProgress);
  // At the default threshold the night sky begins at exactly 0.75, as the comparison is strict.
  Environment::Current().Sky = dayProgress < ProgressChangeToNightBox ? DaySkybox : NightSkybox;
  // Later stops arrive here with 1 again; DayDone ignores the repeats.
  if (dayProgress >= 1) DayDone();
}

void DiDurMainController::DayDone() {
  if (_isDayDone) return;  // a day counts once towards a badge
  _isDayDone = true;
  UpgradeManager->ReportDayDone();
}

void DiDurMainController::FineDriver(int moneyAmount) {
  // The fine goes both into the day's own sum and to the player's currency.
  CurrentLevelCurrencyEarned += moneyAmount;
  CurrencyController::Instance->AddCurrency(moneyAmount);
}

void DiDurMainController::FadeTransition(Callback<> afterFadeOut, Callback<> onDone) {
  ThisLevel::Run(this, FadeRoutine(std::move(afterFadeOut), std::move(onDone)));
}

// The callbacks are taken by value, so they live in the routine across its waits. The first runs
// while the screen is black, which hides what it changes; the second waits until the view is
// clear.
Routine DiDurMainController::FadeRoutine(Callback<> afterFadeOut, Callback<> onDone) {
  co_await FadeToCRT(1);
  if (afterFadeOut) afterFadeOut();
  co_await FadeToCRT(0);
  if (onDone) onDone();
}

Routine DiDurMainController::FadeToCRT(float alpha) {
  const Tween fade = ThisLevel::Own(FadeTo(TransitionCanvasGroup, alpha, 1));
  while (fade.IsPlaying()) co_await NextFrame();
}

void DiDurMainController::OnDrawLines() {
  // There is no car to draw around until a level is loaded.
  if (!GetCarTransform()) return;
  for (const float radius : {StartTrackingDistance, EndTrackingDistance})
    Lines::Sphere(GetCarTransform()->GetPosition(), radius);
}
