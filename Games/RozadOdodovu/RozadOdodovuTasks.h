#pragma once

#include <map>

#include "Engine/Physics/Collider.h"
#include "Games/RozadOdodovu/RozadOdodovuLevel.h"
#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/SceneEvents.h"

class RozadOdodovuCustomerController;

// A place in the store where work turns up: a spill, a shelf, a counter with its queue. Each time it is completed or
// fails is one run.
class RozadOdodovuTaskController : public engine::Component {
 public:
  enum class StateType { Inactive, Active, FailedVisible, FailedHidden, CompletedVisible, CompletedHidden };
  using Customer = engine::Ref<RozadOdodovuCustomerController>;

  SceneEventFloat OnTimeToFailFactorChanged, OnTimeToCompleteFactorChanged;  // 0 to 1
  SceneEventBool OnHasWorkerChanged, OnIsWorkingChanged, OnHasCustomersChanged;
  engine::SceneEvent OnCustomersReduced, OnTaskFailed, OnTaskCompleted, OnActivate;
  SafeEvent<engine::Ref<RozadOdodovuTaskController>> OnTaskFailedEvent, OnTaskCompletedEvent, OnActivateWithTask;
  SafeEvent<StateType> OnCurrentStateChanged;

  const std::string& GetCategory() const { return _category; }
  engine::Transform& GetWorkTransform() const { return *_transform; }
  engine::Transform& GetCustomerTransform() const { return *_customerTransform; }
  const std::string& GetExecutionAnimation() const { return _executionAnimation; }
  float GetStaminaCost() const { return _staminaCost; }
  bool IsPermanentTask() const { return _isPermanentTask; }
  StateType GetCurrentState() const { return _currentState; }
  bool IsActive() const { return _currentState == StateType::Active; }
  bool HasWorker() const { return _hasWorker; }
  bool IsWorking() const { return _isWorking; }
  bool HasCustomers() const { return !_customerList.empty(); }
  int GetCustomerCount() const { return static_cast<int>(_customerList.size()); }
  float GetCurrentTimeToFailFactor() const { return engine::InverseLerp(0.f, _timeToFail, _currentTimeToFail); }
  float GetCurrentTimeToCompleteFactor() const {
    return engine::InverseLerp(0.f, _timeToComplete, _currentTimeToComplete);
  }

  void SetHasWorker(bool value) { OnHasWorkerChanged.Invoke(_hasWorker = value); }
  void SetIsWorking(bool value) { OnIsWorkingChanged.Invoke(_isWorking = value); }
  void ChangeState(StateType state) { OnCurrentStateChanged.Invoke(_currentState = state); }
  void Activate();
  void Abort();  // a result that is being shown stays
  void ResetProgress();

  void OffsetCustomerArrivingCount(int offset) { _customersArrivingCount += offset; }
  engine::Vector3 GetPositionForNextCustomer() const {
    return GetPositionForIndex(_customersArrivingCount + GetCustomerCount());
  }
  engine::Vector3 GetPositionForIndex(int index) const;
  int GetCustomerIndex(const Customer& customer) const;  // -1: not in the queue
  void AddCustomer(const Customer& customer);
  void RemoveCustomer(const Customer& customer);

  void OnFirstFrame() override;
  void OnFrame() override;

 private:
  void Progress();
  void Expire();
  void Fail();

  std::string _category;
  engine::Ref<engine::Transform> _transform;          // where the worker stands, and how
  engine::Ref<engine::Collider> _radiusTrigger;       // workers within it find the place
  engine::Ref<engine::Transform> _customerTransform;  // the head of the queue, which runs backwards from it
  float _offsetPerCustomer = 1.5f;                    // metres
  std::string _executionAnimation = "Work";
  StateType _initialState = StateType::Inactive;
  float _staminaCost = -1;                      // added at each completion
  bool _isPermanentTask = false;                // keeps its worker, never expires, and needs customers to progress
  bool _selfActivateWhileHasCustomers = false;  // and fails for each who leaves unserved
  float _timeToComplete = 2;                    // seconds of work
  float _timeToFail = 10;                       // seconds without
  float _visibleCompletedFailedTime = 2;

  StateType _currentState = StateType::Inactive;
  float _currentTimeToFail = 0, _currentTimeToComplete = 0, _currentCompletedFailedVisibleTime = 0;
  bool _hasWorker = false, _isWorking = false;
  int _customersArrivingCount = 0;
  int _taskCompletedCountForCustomers = 0;  // that no customer has left with yet
  std::vector<Customer> _customerList;      // head first
  COMPONENT(RozadOdodovuTaskController, engine::Component)
};

// Knows the level's places, starts their chores by the timetable, and wins or loses by their runs.
class RozadOdodovuTaskMainController : public GameplayBehaviourBase {
 public:
  using Task = engine::Ref<RozadOdodovuTaskController>;
  inline static Singleton<RozadOdodovuTaskMainController> Instance;

  SceneEventVector3 OnTaskCompletedPosition;
  SceneEventFloat OnTaskCompletedFactorChanged;
  SceneEventInt OnFailuresLeftChanged;  // until the level is lost
  SafeEvent<Task> OnTaskActivate;

  Task GetRandomTaskForCategory(const std::string& category);  // an active one, if there is one
  float GetTaskFactor() const;
  // Runs that will never take place, since their customer has walked out: the level doesn't wait for them.
  void ForgoRuns(int count);

  void Setup() override;
  void Stop() override;
  void Unsetup(bool isQuittingGameplay) override {}

 private:
  using TasksByCategory = std::map<std::string, std::vector<Task>>;

  static std::vector<Task>* FindTasks(TasksByCategory& tasks, const std::string& category);  // none is logged
  int CountRuns() const;
  void OnTaskRequested(const std::string& category);
  void OnTaskActivated(const Task& task) { OnTaskActivate.Invoke(task); }
  void OnTaskFailed(const Task& task);
  void OnTaskCompleted(const Task& task);
  void WinIfDone() const;

  int _failedTaskCountToGameOver = 3;
  // Beside one run for each customer, each visit to one of these counts.
  std::vector<std::string> _customerActivityTaskIDForTaskCountList{"MeatStation"};

  int _currentFailedTaskCount = 0, _currentCompletedTaskCount = 0;
  float _totalLevelTaskCount = 1;
  std::vector<Task> _allLevelTasksList;
  TasksByCategory _allLevelTasksDict;
  TasksByCategory _uncompletedLevelTasksDict;  // those that the timetable has not used yet
  engine::Ref<RozadOdodovuLevelTaskData> _levelTaskData;
  COMPONENT(RozadOdodovuTaskMainController, GameplayBehaviourBase)
};
