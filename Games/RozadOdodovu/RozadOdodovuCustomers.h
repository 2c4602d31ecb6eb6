#pragma once

#include "Games/RozadOdodovu/RozadOdodovuTasks.h"
#include "ZidFramework/Components/Health.h"
#include "ZidFramework/Components/NavMeshEntities.h"

// Walks from place to place by a shopping list, queues at counters, and leaves at its end or when fed up.
class RozadOdodovuCustomerController : public engine::Component {
 public:
  enum class StateType { Entering, Idle, MovingToDestination, Waiting, Leaving, Left, Stopped };
  struct StringFloatData {
    std::string String;
    float Float = 0;
    RECORD(StringFloatData)
  };

  SafeEvent<StateType> OnStateChanged;
  engine::SceneEvent OnUnsatified;
  engine::SceneEvent OnLeft;

  StateType GetCurrentState() const { return _currentState; }
  float GetWaitTimePerActivity(const std::string& activityID) const;
  int CountCountersAhead() const;  // on the list, and not yet queued at

  void SetActivityList(const std::vector<std::string>& list) { _activityList = list; }
  void Initialize();
  void Stop();
  void ChangeState(StateType state);
  void AssignCurrentActivity();
  void ClearCurrentTask();
  void RandomlyChangeSatisfaction();

  void OnFirstFrame() override { Initialize(); }

 private:
  bool IsQueueing(const std::string& category) const;
  void WalkToTask(const engine::Vector3& position);
  void Leave();
  void OnDestinationReached();
  void MoveUp();
  void OnServed() { _isTaskCompleted = true; }
  void OnSatisfactionLost();
  engine::Routine WaitCRT();

  engine::Ref<RozadOdodovuStatEntityController> _statEntity;
  engine::Ref<NavMeshEntityController> _navMeshEntityController;
  // Seconds at a place, by category. At a counter: the patience at the head of its queue.
  std::vector<StringFloatData> _waitTimePerActivityDestinationList{
      {"DirtyFloor", 3}, {"ShelfAssembly", 3}, {"Cashier", 4.5f}, {"MeatStation", 4.5f}};
  float _waitTimePerActivityDefault = 3;
  std::string _satisfactionStatID = "Satisfaction";
  std::vector<std::string> _queueingTaskCategoryIDList{"Cashier", "MeatStation"};
  float _temporaryRandomChanceToChangeSatisfactionRateWhileWaiting = 0.25f;         // after each activity
  std::vector<float> _randomSatisfactionRatePercentageList{1, 0.5f, 0.25f, 0.05f};  // of the initial value
  std::vector<std::string> _activityList;

  StateType _currentState = StateType::Idle;
  std::size_t _currentActivityIndex = 0;  // the next one
  engine::Ref<RozadOdodovuTaskController> _currentTask;
  bool _didInitialize = false;
  bool _isWaitingToBeTheFirstCustomer = true;
  bool _isTaskCompleted = false;
  COMPONENT(RozadOdodovuCustomerController, engine::Component)
};

// Lets customers in by the timetable, and loses the level when too many have walked out.
class RozadOdodovuCustomerMainController : public GameplayBehaviourBase {
 public:
  SceneEventInt OnWalkoutsLeftChanged;  // until the level is lost

  void Setup() override;
  void Stop() override;
  void Unsetup(bool isQuittingGameplay) override;

 private:
  using Customer = engine::Ref<RozadOdodovuCustomerController>;

  void Watch(const Customer& customer);
  void OnCustomerRequested(const RozadOdodovuLevelCustomerData::CustomerData& entry);
  void OnCustomerUnsatisfied(const RozadOdodovuCustomerController& customer);

  engine::Ref<engine::SceneObject> _customerTemplate;
  int _unsatisfiedCustomerCountToGameOver = 3;

  int _currentUnsatisfiedCustomerCount = 0;
  std::vector<Customer> _customerList;
  COMPONENT(RozadOdodovuCustomerMainController, GameplayBehaviourBase)
};
