/*
 * A customer takes the next category from its list, walks to a place of that category, waits or
 * queues there, and repeats this until the list is used up and it heads for the exit. Arrival
 * events and the WaitCRT routine drive these steps, and _currentState decides which arrivals
 * count. Losing all satisfaction cuts the visit short. The main controller spawns customers on
 * request, counts those walkouts, ends the game at the limit, and tells the task controller which
 * counter visits will no longer happen.
 */
#include "Games/RozadOdodovu/RozadOdodovuCustomers.h"

#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

DESCRIBE(RozadOdodovuCustomerController::StringFloatData, FIELDS(String, Float))
DESCRIBE(RozadOdodovuCustomerController,
         FIELDS(_statEntity, _navMeshEntityController, _waitTimePerActivityDestinationList, _waitTimePerActivityDefault,
                _satisfactionStatID, _queueingTaskCategoryIDList, OnUnsatified, OnLeft, _activityList,
                _temporaryRandomChanceToChangeSatisfactionRateWhileWaiting, _randomSatisfactionRatePercentageList),
         OPERATIONS(RandomlyChangeSatisfaction))
DESCRIBE(RozadOdodovuCustomerMainController,
         FIELDS(_customerTemplate, _unsatisfiedCustomerCountToGameOver, OnWalkoutsLeftChanged))

// ---------------------------------------------------------------------------------------------------------- a customer

void RozadOdodovuCustomerController::Initialize() {
  // A spawned customer is initialized by the main controller and again on its first frame; the
  // second call must not add the listeners twice or take another activity.
  if (std::exchange(_didInitialize, true)) return;
  _navMeshEntityController->SetupOnce();
  _navMeshEntityController->OnReachDestinationRotation.AddListener({this, &Self::OnDestinationReached});
  if (auto* satisfaction = _statEntity->GetStatByID(_satisfactionStatID)) {
    satisfaction->OnAllValueLost.AddListener({this, &Self::OnSatisfactionLost});
  } else {
    LogError(GetObject().Name, " has no stat \"", _satisfactionStatID, "\"");
  }
  ChangeState(StateType::Idle);
  AssignCurrentActivity();
}

float RozadOdodovuCustomerController::GetWaitTimePerActivity(const std::string& activityID) const {
  // The first entry with a matching name wins, and a category without an entry gets the default.
  const auto found = std::ranges::find(_waitTimePerActivityDestinationList, activityID, &StringFloatData::String);
  return found == _waitTimePerActivityDestinationList.end() ? _waitTimePerActivityDefault : found->Float;
}

bool RozadOdodovuCustomerController::IsQueueing(const std::string& category) const {
  return std::ranges::count(_queueingTaskCategoryIDList, category) > 0;
}

int RozadOdodovuCustomerController::CountCountersAhead() const {
  // With the list ShelfAssembly, Cashier, MeatStation, a customer standing at the cashier has
  // index 2, so one counter is ahead. If it was still walking there, ClearCurrentTask has put the
  // index back to 1 and two are counted.
  return static_cast<int>(std::count_if(_activityList.begin() + _currentActivityIndex, _activityList.end(),
                                        [this](const std::string& activity) { return IsQueueing(activity); }));
}

void RozadOdodovuCustomerController::ChangeState(StateType state) {
  // Stored before the events, so listeners that ask for the state see the new one.
  _currentState = state;
  if (state == StateType::Left) OnLeft.Invoke();
  OnStateChanged.Invoke(state);
}

void RozadOdodovuCustomerController::AssignCurrentActivity() {
  ClearCurrentTask();  // may end the level
  // Leaving a counter unserved can count as the failure that ends the game and stops this
  // customer. Going on would set it walking again.
  if (_currentState == StateType::Stopped) return;
  if (_currentActivityIndex == _activityList.size()) return Leave();
  _currentTask =
      RozadOdodovuTaskMainController::Instance->GetRandomTaskForCategory(_activityList[_currentActivityIndex++]);
  if (!_currentTask) return;
  _isWaitingToBeTheFirstCustomer = true;
  // This arrival is taken back exactly once, by AddCustomer when the customer gets there or by
  // ClearCurrentTask when it doesn't.
  _currentTask->OffsetCustomerArrivingCount(1);
  WalkToTask(_currentTask->GetPositionForNextCustomer());
}

void RozadOdodovuCustomerController::ClearCurrentTask() {
  // The field is emptied first, so if removing the customer ends the game and Stop calls this
  // method again, that call finds no task and returns.
  const Ref<RozadOdodovuTaskController> task = std::exchange(_currentTask, nullptr);
  if (!task) return;
  // Unsubscribed before RemoveCustomer, whose event would otherwise reach MoveUp while
  // _currentTask is already null.
  task->OnCustomersReduced.RemoveListener({this, &Self::MoveUp});
  task->OnTaskCompleted.RemoveListener({this, &Self::OnServed});
  // An index of 0 or more means that the customer had arrived, so this activity stays used up.
  if (task->GetCustomerIndex(this) >= 0) return task->RemoveCustomer(this);
  task->OffsetCustomerArrivingCount(-1);
  --_currentActivityIndex;  // it never got there
}

void RozadOdodovuCustomerController::WalkToTask(const Vector3& position) {
  // The state comes before the destination, because an arrival that follows at once is ignored
  // unless the state is MovingToDestination.
  ChangeState(StateType::MovingToDestination);
  _navMeshEntityController->SetDestination(position, _currentTask->GetCustomerTransform().GetRotation());
}

void RozadOdodovuCustomerController::Leave() {
  ChangeState(StateType::Leaving);
  _navMeshEntityController->SetDestination(RozadOdodovuStoreContentController::Instance->ExitTransform->GetPosition());
}

void RozadOdodovuCustomerController::OnDestinationReached() {
  // Checked before the gameplay test, so customers on their way out can still finish leaving after
  // play has ended.
  if (_currentState == StateType::Leaving) return ChangeState(StateType::Left);
  if (_currentState != StateType::MovingToDestination || !GameplayManager::Instance->IsInGameplay()) return;
  if (!_currentTask) return LogError("OnDestinationReached - not leaving, but task is null");
  ChangeState(StateType::Waiting);
  const bool isQueueing = IsQueueing(_currentTask->GetCategory());
  // Customers join on arrival, so the queue follows the order of arrival and not of setting out.
  // One who has merely moved up is already in the list and must not be added again.
  if (_currentTask->GetCustomerIndex(this) < 0) {
    _currentTask->AddCustomer(this);
    if (isQueueing) _currentTask->OnCustomersReduced.AddListener({this, &Self::MoveUp});
  }
  _isWaitingToBeTheFirstCustomer = _currentTask->GetCustomerIndex(this) > 0;
  // In a queue just the head starts waiting; the others stand until MoveUp brings them forward.
  // Elsewhere everybody waits at once.
  if (!isQueueing || !_isWaitingToBeTheFirstCustomer) StartRoutine(WaitCRT());
}

// Whoever is being served doesn't begin anew because somebody behind has left.
void RozadOdodovuCustomerController::MoveUp() {
  if (_isWaitingToBeTheFirstCustomer)
    WalkToTask(_currentTask->GetPositionForIndex(_currentTask->GetCustomerIndex(this)));
}

Routine RozadOdodovuCustomerController::WaitCRT() {
  const float seconds = GetWaitTimePerActivity(_currentTask->GetCategory());
  if (IsQueueing(_currentTask->GetCategory())) {
    // Moving up can end at once, while the counter is still settling with the customer before.
    co_await NextFrame();
    _currentTask->ResetProgress();
    _currentTask->Activate();
    // Cleared before listening, or the completion for an earlier counter would end this wait
    // immediately.
    _isTaskCompleted = false;
    _currentTask->OnTaskCompleted.AddListener({this, &Self::OnServed});
    // Ends when served or when patience runs out. OnServed merely sets a flag, so the customer
    // leaves the queue after the task has finished its completion and recorded it; leaving inside
    // that event would count as a failure.
    for (float remaining = seconds; remaining > 0 && !_isTaskCompleted; remaining -= Time::Step) co_await NextFrame();
  } else {
    co_await Seconds(seconds);
  }
  RandomlyChangeSatisfaction();
  // If the change emptied the stat, OnSatisfactionLost has already sent the customer to the exit,
  // and going on would begin leaving a second time.
  if (_currentState != StateType::Leaving) AssignCurrentActivity();
}

void RozadOdodovuCustomerController::RandomlyChangeSatisfaction() {
  auto* satisfaction = _statEntity->GetStatByID(_satisfactionStatID);
  if (Random::Value() > _temporaryRandomChanceToChangeSatisfactionRateWhileWaiting || !satisfaction) return;
  std::vector<float> candidates = _randomSatisfactionRatePercentageList;
  // The present percentage is taken out, so a roll that succeeds picks another level, which may be
  // higher or lower. From 1 the default choices left are 0.5, 0.25 and 0.05; with an initial value
  // of 100, picking 0.25 sets 25.
  if (const auto now = std::ranges::find(candidates, satisfaction->GetCurrentPercentage()); now != candidates.end())
    candidates.erase(now);
  if (!candidates.empty())
    satisfaction->SetCurrentValue(satisfaction->GetInitialValue() * ListUtilityZid::GetAtRandomIndex(candidates));
}

void RozadOdodovuCustomerController::OnSatisfactionLost() {
  if (_currentState == StateType::Left) return;
  StopRoutines("WaitCRT");
  ClearCurrentTask();
  if (_currentState == StateType::Stopped) return;
  Leave();
  // Announced while the index still marks the counters not reached, because the main controller
  // counts them during this event. Moving the index to the end first would make that count 0.
  OnUnsatified.Invoke();
  _currentActivityIndex = _activityList.size();
}

void RozadOdodovuCustomerController::Stop() {
  if (_currentState == StateType::Left) return;
  ClearCurrentTask();
  ChangeState(StateType::Stopped);
  _navMeshEntityController->Stop();
  StopRoutines("WaitCRT");
}

// ------------------------------------------------------------------------------------------------------- all customers

void RozadOdodovuCustomerMainController::Setup() {
  _currentUnsatisfiedCustomerCount = 0;
  OnWalkoutsLeftChanged.Invoke(_unsatisfiedCustomerCountToGameOver);
  _customerList.clear();
  // Customers already placed in the level are only watched here; they initialize themselves on
  // their first frame.
  for (const Customer& customer : FindAllInScenes<RozadOdodovuCustomerController>()) Watch(customer);
  if (const auto timetable = FindInScenes<RozadOdodovuLevelCustomerData>())
    ThisLevel::Listen(timetable->OnCustomerRequested, {this, &Self::OnCustomerRequested});
}

void RozadOdodovuCustomerMainController::Stop() {
  for (const Customer& customer : _customerList)
    if (customer) customer->Stop();
}

void RozadOdodovuCustomerMainController::Unsetup(bool isQuittingGameplay) {
  RozadOdodovuDestroyAll<RozadOdodovuCustomerController>();
}

void RozadOdodovuCustomerMainController::Watch(const Customer& customer) {
  _customerList.push_back(customer);
  customer->OnUnsatified.AddListener({this, [this, customer] { OnCustomerUnsatisfied(*customer); }});
}

void RozadOdodovuCustomerMainController::OnCustomerRequested(const RozadOdodovuLevelCustomerData::CustomerData& entry) {
  // The timetable keeps running outside play, so a request that comes then is dropped, not
  // postponed.
  if (!GameplayManager::Instance->IsInGameplay()) return;
  const Vector3 door = RozadOdodovuStoreContentController::Instance->ExitTransform->GetPosition();
  const Customer customer =
      ThisLevel::Spawn<RozadOdodovuCustomerController>(_customerTemplate, door, Quaternion::Identity);
  Watch(customer);
  // The list must be there before Initialize, which picks the first activity at once; with an
  // empty list the customer would turn straight to the exit.
  customer->SetActivityList(entry.ActivityList);
  customer->Initialize();
}

void RozadOdodovuCustomerMainController::OnCustomerUnsatisfied(const RozadOdodovuCustomerController& customer) {
  if (!GameplayManager::Instance->IsInGameplay()) return;
  // With a limit of 3 the first walkout reports 2 left, and the third reports 0 and loses.
  const int left = _unsatisfiedCustomerCountToGameOver - ++_currentUnsatisfiedCustomerCount;
  OnWalkoutsLeftChanged.Invoke(left);
  if (left <= 0) GameplayManager::Instance->GameOver();
  // Comes after GameOver, so the walkout that loses the level is settled before the smaller total
  // could count as a win.
  RozadOdodovuTaskMainController::Instance->ForgoRuns(customer.CountCountersAhead());
}
