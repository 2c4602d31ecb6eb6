#pragma once

// The steps of a day, in the order in which they come.

#include "Games/DiDur/DiDurMainController.h"

// A look at the roadside from above.
class DiDurStateStart : public DiDurStateBase {
 public:
  float TimeInState = 0;  // seconds
  engine::Ref<DiDurStateBase> NextState;
  engine::Ref<DiDurStateBase> DayDoneState;  // optional: instead, when the day's last driver has fled

  void DoEnter() override;
  void DoExit() override;
  engine::Ref<DiDurStateBase> DoUpdate() override;

 private:
  float _timeRemaining = 0;
  COMPONENT(DiDurStateStart, DiDurStateBase)
};

// The officer raises the speed gun.
class DiDurStateAnimateToSpeedMeasuring : public DiDurStateBase {
 public:
  engine::Ref<DiDurStateBase> NextState;

  void DoEnter() override;
  engine::Ref<DiDurStateBase> DoUpdate() override { return _isAnimationDone ? NextState : nullptr; }

 private:
  bool _isAnimationDone = false;
  COMPONENT(DiDurStateAnimateToSpeedMeasuring, DiDurStateBase)
};

// Cars are measured until the player stops one.
class DiDurStateWaitingForStop : public DiDurStateBase {
 public:
  engine::Ref<DiDurStateBase> NextState;
  float DisplayRiseSpeed = 30;  // km/h per second
  engine::Ref<engine::Button> StopButton;

  void StopButtonClickListener();
  void DoEnter() override;
  void DoExit() override;
  engine::Ref<DiDurStateBase> DoUpdate() override;

 private:
  void Measure(const engine::Ref<DiDurRandomCar>& car);

  bool _isDone = false;
  engine::Ref<DiDurRandomCar> _previousTrackedCar;
  float _currentSpeedDisplayTarget = 0;
  float _currentSpeedDisplay = 0;
  COMPONENT(DiDurStateWaitingForStop, DiDurStateBase)
};

// The sirens sound while the car pulls over.
class DiDurStateFollowStoppingCar : public DiDurStateBase {
 public:
  engine::Ref<DiDurStateBase> NextState;

  void CarStoppedListener();
  void DoEnter() override;
  void DoExit() override;
  engine::Ref<DiDurStateBase> DoUpdate() override;

 private:
  bool _isDone = false;
  COMPONENT(DiDurStateFollowStoppingCar, DiDurStateBase)
};

// The choice between looking the plate up and walking over.
class DiDurStateLaptopOrApproach : public DiDurStateBase {
 public:
  engine::Ref<engine::Canvas> Canvas;
  engine::Ref<engine::Button> ApproachButton, LookupButton;
  engine::Ref<DiDurStateBase> LaptopState, ApproachState;

  void LookupButtonListener() { _nextState = LaptopState; }
  void ApproachButtonListener() { _nextState = ApproachState; }
  void OnCreated() override;
  void DoEnter() override;
  void DoExit() override { Canvas->SetEnabled(false); }
  engine::Ref<DiDurStateBase> DoUpdate() override { return _nextState; }

 private:
  engine::Ref<DiDurStateBase> _nextState;
  COMPONENT(DiDurStateLaptopOrApproach, DiDurStateBase)
};

// The player types the plate into the laptop.
class DiDurStateLookup : public DiDurStateBase {
 public:
  engine::Ref<DiDurStateBase> NextState;
  float StateTransitionDelay = 1;  // seconds

  void DoEnter() override;
  void DoExit() override { GetRig().AnimateIsCheckingLaptop(false); }
  engine::Ref<DiDurStateBase> DoUpdate() override;

 private:
  bool _isDone = false;
  float _remainingDelay = 0;
  COMPONENT(DiDurStateLookup, DiDurStateBase)
};

// Behind a fade, the officer gets to the stopped car.
class DiDurStateGetOutOfCar : public DiDurStateBase {
 public:
  engine::Ref<DiDurStateBase> NextState;
  float StandingHeight = 0.62f;  // metres over the inspection point

  void DoEnter() override;
  void DoExit() override { GetRig().AnimateToIdle(); }
  engine::Ref<DiDurStateBase> DoUpdate() override { return _isAtLocation ? NextState : nullptr; }

 private:
  void StandBesideCar();

  bool _isAtLocation = false;
  COMPONENT(DiDurStateGetOutOfCar, DiDurStateBase)
};

// The licence, or an alcohol test.
class DiDurStateInspectionMenu : public DiDurStateBase {
 public:
  engine::Ref<engine::Canvas> Canvas;
  engine::Ref<engine::Button> CheckLicenseButton, AlchoTestButton;
  engine::Ref<DiDurStateBase> NextState;

  void ChecklicenseButtonListener();
  void AlchoTestButtonListener();
  void DoEnter() override;
  void DoExit() override;
  engine::Ref<DiDurStateBase> DoUpdate() override { return _isDone ? NextState : nullptr; }

 private:
  engine::Routine AnimateAlchoTestFill();

  bool _isDone = false;
  COMPONENT(DiDurStateInspectionMenu, DiDurStateBase)
};

// The verdict: let go, fine or arrest.
class DiDurStateEndInspectionChoice : public DiDurStateBase {
 public:
  static constexpr int kFine = 50;

  engine::Ref<engine::Canvas> Canvas;
  engine::Ref<engine::Button> FineButton, LetGoButton, ArrestButton;
  engine::Ref<DiDurStateBase> DayDoneState, NextState;

  void LetGoButtonListener() { Decide(0); }
  void FineButtonListener() { Decide(kFine); }
  void ArrestButtonListener() { Decide(0); }
  void OnCreated() override;
  void DoEnter() override;
  void DoExit() override;
  engine::Ref<DiDurStateBase> DoUpdate() override;

 private:
  void Decide(int fine);
  void ReturnToPoliceCar();

  bool _isOpen = false;  // the buttons stay in view until the screen is black, but only the first counts
  bool _isDone = false;
  COMPONENT(DiDurStateEndInspectionChoice, DiDurStateBase)
};

// The driver flees; in slow motion the player chooses whether to go after him.
class DiDurChaseChoiceState : public DiDurStateBase {
 public:
  engine::Ref<engine::Canvas> Canvas;
  engine::Ref<engine::Button> IgnoreButton, GoToChaseButton;
  float TimeScaleMorph = 0.2f;
  engine::Ref<DiDurStateBase> IgnoreState, ChaseState;

  void IgnoreButtonListener();
  void GoToChaseButtonListener() { _returnState = ChaseState; }
  void OnCreated() override;
  void DoEnter() override;
  void DoExit() override;
  engine::Ref<DiDurStateBase> DoUpdate() override;

 private:
  engine::Ref<DiDurStateBase> _returnState;
  COMPONENT(DiDurChaseChoiceState, DiDurStateBase)
};

// The chase takes the place of the roadside for a while.
class DiDurStateChase : public DiDurStateBase {
 public:
  engine::Ref<DiDurStateBase> NextState;
  float ExitDelay = 2;  // seconds

  void CarChaseEndListener();
  void DoEnter() override;
  void DoExit() override;
  engine::Ref<DiDurStateBase> DoUpdate() override;

 private:
  void BeginChase();
  void ReturnToRoadside();

  bool _isDone = false;
  engine::Ref<engine::SceneObject> _fleeingCar;  // as it was stopped, with its driver
  engine::Ref<DiDurChasingController> _chase;
  float _startingDistance = 0;
  float _delayRemaining = 0;
  COMPONENT(DiDurStateChase, DiDurStateBase)
};

// The day's earnings and the way to the next badge. It is left through the game's flow.
class DiDurStateDayEnd : public DiDurStateBase {
 public:
  engine::Ref<engine::Canvas> Canvas;
  engine::Ref<DiDurStateBase> NextState;  // not followed
  std::string CurrencyEarnedPrefix = "$";
  engine::Ref<engine::Label> CurrencyEarnedText;
  engine::Ref<engine::CanvasGroup> UnlockCanvasGroup;
  std::vector<engine::Ref<engine::Image>> UnlockTokens;  // one for each day of a badge, each in a slot of its own
  engine::Ref<engine::Sprite> UnlockTokenEmpty, UnlockTokenFilled;
  engine::Ref<engine::Image> NextUnlockImage;
  engine::Ref<engine::Button> ContinueButton, ReplayButton;

  void ContinueButtonClickListener();
  void ReplayButtonClickListener();
  void DoEnter() override;
  void DoExit() override;
  engine::Ref<DiDurStateBase> DoUpdate() override { return nullptr; }

 private:
  void ShowPromotion();

  bool _doContinue = false;  // one of the two was pressed
  COMPONENT(DiDurStateDayEnd, DiDurStateBase)
};
