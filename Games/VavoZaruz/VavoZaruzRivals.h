#pragma once

#include "Games/VavoZaruz/VavoZaruzCarBase.h"

class VavoZaruzCarAICurve;

// One of a rival's habits.
class VavoZaruzCarAIBehaviourBase : public GameplayBehaviourBase {
 public:
  engine::Ref<VavoZaruzCarAICurve> MyCar;

  virtual bool CustomUpdate() = 0;  // in each physics step; false: the habits after it must wait
  void OnReset() override;
  COMPONENT(VavoZaruzCarAIBehaviourBase, GameplayBehaviourBase)
};

// Moves to a neighbouring lane when a car is in the way.
class VavoZaruzCarAIBehaviourLaneSwitch : public VavoZaruzCarAIBehaviourBase {
 public:
  float TUnitsCarFrontDistanceToChangeLane = 10;
  float XTurningSpeed = 5;  // units a second
  float XLaneCarWidthFactor = 1;
  bool IncludePlayerCar = false;
  bool IsTurning = false;
  float XTargetPosition = 0;
  int CurrentTrackIndex = 0;

  void Setup() override { IsTurning = false; }
  void Unsetup(bool isQuittingGameplay) override {}
  bool CustomUpdate() override;

 private:
  void LookAhead();
  COMPONENT(VavoZaruzCarAIBehaviourLaneSwitch, VavoZaruzCarAIBehaviourBase)
};

// A rival: follows its lane, at a top speed that slowly swings.
class VavoZaruzCarAICurve : public VavoZaruzCarBase {
 public:
  engine::Vector2 TSpeedRange{80, 110};
  engine::Vector2 PeriodRange{1, 2};   // degrees of that swing a second
  engine::Vector2 OffsetRange{-1, 1};  // its phase, in whole turns
  std::vector<engine::Ref<VavoZaruzCarAIBehaviourBase>> CarAIBehaviourList;

  std::string CarName;
  int CarCountryIndex = 0;
  float StartTValue = 0;
  float TCurrentMaxSpeed = 100, TCurrentMaxSpeedPeriod = 1, TCurrentMaxSpeedOffset = 0;
  float ExtraMaxSpeedPlayerFirst = 0;
  float XOffsetToApply = 0;  // what its habits ask for in this step
  SafeEvent<> OnCarSetupFinished;

  bool IsPlayer() override { return false; }
  std::string GetName() override { return CarName; }
  float MaxTSpeedFinal() const override { return ExtraMaxSpeedPlayerFirst + TCurrentMaxSpeed + GetSpeedBonus(); }
  void SidePush(bool isFromLeft) override;

  void Setup() override;
  void Stop() override;
  void Unsetup(bool isQuittingGameplay) override;
  void OnFrame() override;
  void OnPhysicsStep() override;
  void OnCollisionBegin(const engine::Collision& collision) override;

 private:
  void SwingTopSpeed();
  void Advance();
  void AskForRoad() const;
  COMPONENT(VavoZaruzCarAICurve, VavoZaruzCarBase)
};

// A simpler car without lanes, which only keeps turning the way that the road runs.
class VavoZaruzCarAI : public engine::Component {
 public:
  engine::Ref<engine::Transform> MyTransform;
  engine::Ref<engine::Rigidbody> MyRigidbody;
  float ReturnRotationSpeed = 30;  // share of the way a second
  float AccelerationForward = 10, MaxVelocity = 50;
  bool CanUpdate = false;
  bool HasReturnRotation = false;
  float CurrentVelocityForward = 0, RotationSpeedToApply = 0;
  engine::Quaternion ReturnRotation;

  void OnReset() override;
  void OnFrame() override;
  void OnPhysicsStep() override;
  COMPONENT(VavoZaruzCarAI, engine::Component)
};

// Puts the rivals on the grid, ahead of the player, and ranks all cars after each frame.
class VavoZaruzCarAIManager : public GameplayBehaviourBase {
 public:
  inline static Singleton<VavoZaruzCarAIManager> Instance;

  engine::Ref<engine::Transform> MyTransform;
  engine::Ref<engine::SceneObject> CarAITemplate;
  int CarsToSpawnCount = 4;
  int TrackCount = 3;           // lanes
  float OtherCarsSpacing = 20;  // units, on the grid
  float CarScale = 1;
  bool CanUpdate = false;
  std::vector<engine::Ref<VavoZaruzCarAICurve>> CarAIList;
  std::vector<engine::Ref<VavoZaruzCarBase>> CarOrderList;  // the last one first
  int CarOrderCount = 0;

  static bool CarBaseComparer(const engine::Ref<VavoZaruzCarBase>& a, const engine::Ref<VavoZaruzCarBase>& b);
  void RecalculateOrder();
  float GetFirstAIProgress() const;  // 1 at the finish
  void ShiftWorld(const engine::Vector3& offset);
  void SetCanUpdate(bool value);  // of the rivals

  void Setup() override;
  void Stop() override;
  void Unsetup(bool isQuittingGameplay) override;
  void OnLateFrame() override;

 private:
  engine::Ref<VavoZaruzCarAICurve> PutOnGrid(int row, float offset);
  COMPONENT(VavoZaruzCarAIManager, GameplayBehaviourBase)
};

enum class VavoZaruzPlayerFirstModeStateType { Active, Exiting, Inactive };

// Keeps the race close: the rivals are faster while the player leads, and a little longer.
class VavoZaruzCarAIStrategyPlayerFirst : public GameplayBehaviourBaseUpdateable {
 public:
  using Mode = VavoZaruzPlayerFirstModeStateType;

  float ExtraMaxSpeedPlayerFirst = 10;
  float ActiveModeExitTime = 2;  // seconds
  Mode CurrentPlayerFirstMode = Mode::Inactive;

  void SetPlayerMode(Mode mode);
  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override;
  void CustomUpdate() override;

 private:
  engine::Routine CRT();
  COMPONENT(VavoZaruzCarAIStrategyPlayerFirst, GameplayBehaviourBaseUpdateable)
};
