#pragma once

#include <deque>

#include "Engine/Rendering/Light.h"
#include "Games/DiDur/DiDurChase.h"
#include "Games/DiDur/DiDurLevel.h"
#include "Games/DiDur/DiDurUpgradeManager.h"
#include "ZidFramework/Core/GameplayBehaviours.h"

class DiDurMainController;

// One step of the day. They lie below the main controller; the day begins with the first.
class DiDurStateBase : public engine::Component {
 public:
  bool CanLeadIntoChase = false;  // instead of entering it, the driver may flee
  engine::SceneEvent OnEnter;
  engine::SceneEvent OnExit;

  void Initialize(const engine::Ref<DiDurMainController>& mainController) { _mainController = mainController; }
  void Enter();
  void Exit();
  virtual void DoEnter() = 0;
  virtual void DoExit() {}
  virtual engine::Ref<DiDurStateBase> DoUpdate() = 0;  // the next state, or none to stay

 protected:
  DiDurPlayerRigController& GetRig() const;

  engine::Ref<DiDurMainController> _mainController;
  COMPONENT(DiDurStateBase, engine::Component)
};

// DiDur is a traffic cop's day, seen through his eyes: he measures passing cars, stops them, checks and fines their
// drivers, and chases those who flee. A day is won after so many stops and never lost, and days earn promotions.
class DiDurMainController : public GameplayBehaviourBaseUpdateable {
 public:
  engine::Ref<DiDurDayProgressView> ProgressView;
  engine::Vector2 TimeBetweenCars;  // seconds, least and most
  engine::Vector2 CarSpeedRange;    // metres per second
  engine::Ref<DiDurRandomCar> RandomCarTemplate;
  engine::Ref<engine::CanvasGroup> TransitionCanvasGroup;  // black, over the whole screen
  engine::Ref<DiDurUpgradeManager> UpgradeManager;
  engine::Ref<DiDurStateBase> ChaseChoiceState;
  engine::Ref<engine::Light> SunLight;
  engine::Gradient LightColorGradient;  // over the day
  float ProgressChangeToNightBox = 0.75f;
  engine::Ref<engine::Material> DaySkybox, NightSkybox;
  float SpeedLimit = 0;              // km/h
  float StartTrackingDistance = 20;  // metres from the police car, between which a car is measured
  float EndTrackingDistance = 5;
  engine::Ref<DiDurChasingController> ChasingControllerTemplate;

  engine::Ref<DiDurRandomCar> TrackedCar;
  engine::Ref<DiDurRandomCar> StoppingCar;
  engine::Ref<DiDurLevelDefinition> Level;  // stands until another day is set up
  int CurrentLevelCurrencyEarned = 0;
  bool DoSpawnRandomCars = true;

  bool IsDayDone() const { return _isDayDone; }
  int GetStoppedCarCount() const { return _stoppedCarCount; }
  const engine::Ref<DiDurStateBase>& GetCurrentState() const { return _currentState; }
  const LevelDataSerializable_DiDur& GetDay() const;
  const std::vector<engine::Ref<DiDurLane>>& GetLanes() const { return Level->Lanes; }
  engine::Ref<engine::Transform> GetStopPoint() const { return Level->StopPosition; }
  engine::Ref<engine::Transform> GetInspectionPoint() const { return Level->InspectionPoint; }
  engine::Ref<engine::Transform> GetCarTransform() const { return Level ? Level->PoliceCarTransform : nullptr; }
  engine::Ref<DiDurPlayerRigController> GetPlayerRigController() const { return Level->Player; }
  engine::Ref<DiDurRandomDriver> GetStoppingDriver() const { return StoppingCar ? StoppingCar->Driver : nullptr; }

  void GoToState(engine::Ref<DiDurStateBase> state);
  void EnsureLevelLoaded();
  void ClearCars();
  void StopTrackedCar();
  void ReleaseStoppedCar();
  void CountHandledStops();  // towards the day's progress
  void UpdateDayProgress(float dayProgress);
  void DayDone();
  void FineDriver(int moneyAmount);
  // To black and back, a second each; it ends with the level.
  void FadeTransition(engine::Callback<> afterFadeOut, engine::Callback<> onDone = {});
  engine::Routine FadeRoutine(engine::Callback<> afterFadeOut, engine::Callback<> onDone);

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override;
  void CustomUpdate() override;
  void OnCreated() override;
  void OnFirstFrame() override;
  void OnDrawLines() override;

 private:
  void LoadLevel();
  void SpawnCar();
  void TrackCars();
  engine::Routine FadeToCRT(float alpha);

  int _instantiatedLevelIndex = -1;
  float _countdownToSpawn = 0;
  int _stoppedCarCount = 0;
  bool _isDayDone = false;
  engine::Ref<DiDurStateBase> _currentState;
  std::vector<engine::Ref<DiDurStateBase>> _states;
  std::deque<engine::Ref<DiDurRandomCar>> _incomingCarQueue;
  COMPONENT(DiDurMainController, GameplayBehaviourBaseUpdateable)
};
