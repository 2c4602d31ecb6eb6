/*
 * A place of work counts up either toward completion, while somebody works on it, or toward
 * failure, while it waits. Its results go to the main controller, which compares finished and
 * failed runs with the level's total to decide between winning and losing. Counters also keep a
 * queue, where each departure uses up one completed service or counts as a failure. Setup needs
 * the level's places and schedules to be in the scene already, because it collects them once.
 */
#include "Games/RozadOdodovu/RozadOdodovuTasks.h"

#include "Games/RozadOdodovu/RozadOdodovuCustomers.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

DESCRIBE(RozadOdodovuTaskController,
         FIELDS(_category, _transform, _radiusTrigger, _customerTransform, _offsetPerCustomer, _executionAnimation,
                _initialState, _staminaCost, _isPermanentTask, _selfActivateWhileHasCustomers, _timeToComplete,
                _timeToFail, _visibleCompletedFailedTime),
         FIELDS(OnTimeToFailFactorChanged, OnTimeToCompleteFactorChanged, OnHasWorkerChanged, OnIsWorkingChanged,
                OnHasCustomersChanged, OnCustomersReduced, OnTaskFailed, OnTaskCompleted, OnActivate),
         OPERATIONS(Activate, Abort, ResetProgress, OffsetCustomerArrivingCount))
DESCRIBE(RozadOdodovuTaskMainController,
         FIELDS(_failedTaskCountToGameOver, _customerActivityTaskIDForTaskCountList, OnTaskCompletedPosition,
                OnTaskCompletedFactorChanged, OnFailuresLeftChanged))

// ------------------------------------------------------------------------------------------------------------- a place

void RozadOdodovuTaskController::OnFirstFrame() {
  _radiusTrigger->SetEnabled(true);
  ChangeState(_initialState);
  OnTimeToFailFactorChanged.Invoke(0);
}

void RozadOdodovuTaskController::OnFrame() {
  if (_currentState == StateType::CompletedVisible) {
    _currentCompletedFailedVisibleTime += Time::Step;
    // Only the completed display is timed out here; a failed place keeps its state until something
    // else changes it.
    if (_currentCompletedFailedVisibleTime >= _visibleCompletedFailedTime) ChangeState(StateType::CompletedHidden);
  } else if (IsActive() && _isWorking) {
    // A permanent place makes progress only with a customer present, and it doesn't expire in
    // either case.
    if (!_isPermanentTask || HasCustomers()) Progress();
  } else if (IsActive() && !_isPermanentTask) {
    // Time toward failure runs only while nobody works. Work pauses it without setting it back, so
    // a place left unfinished goes on from the time already lost.
    Expire();
  }
}

void RozadOdodovuTaskController::Progress() {
  _currentTimeToComplete = std::min(_currentTimeToComplete + Time::Step, _timeToComplete);
  OnTimeToCompleteFactorChanged.Invoke(GetCurrentTimeToCompleteFactor());
  if (_currentTimeToComplete < _timeToComplete) return;
  // The progress itself stays full until ResetProgress, which a place that is used again needs
  // before its next run.
  _currentTimeToFail = _currentCompletedFailedVisibleTime = 0;
  ChangeState(StateType::CompletedVisible);
  OnTaskCompleted.Invoke();
  OnTaskCompletedEvent.Invoke(this);
  // One completed service is kept in store for the customer who leaves next; RemoveCustomer takes
  // it out.
  ++_taskCompletedCountForCustomers;
}

void RozadOdodovuTaskController::Expire() {
  _currentTimeToFail = std::min(_currentTimeToFail + Time::Step, _timeToFail);
  OnTimeToFailFactorChanged.Invoke(GetCurrentTimeToFailFactor());
  if (_currentTimeToFail >= _timeToFail) Fail();
}

void RozadOdodovuTaskController::Fail() {
  // The state changes first, so listeners already find the place failed.
  ChangeState(StateType::FailedVisible);
  OnTaskFailed.Invoke();
  OnTaskFailedEvent.Invoke(this);
}

void RozadOdodovuTaskController::Activate() {
  // Activating an active place doesn't give it a fresh time to fail.
  if (IsActive()) return;
  // Progress isn't reset here, so callers that reuse a place call ResetProgress themselves.
  _currentTimeToFail = _currentCompletedFailedVisibleTime = 0;
  OnTimeToFailFactorChanged.Invoke(0);
  ChangeState(StateType::Active);
  OnActivate.Invoke();
  OnActivateWithTask.Invoke(this);
}

void RozadOdodovuTaskController::Abort() {
  // Places showing a result keep it when the level stops.
  if (_currentState != StateType::FailedVisible && _currentState != StateType::CompletedVisible)
    ChangeState(StateType::Inactive);
}

void RozadOdodovuTaskController::ResetProgress() {
  _currentTimeToComplete = 0;
  OnTimeToCompleteFactorChanged.Invoke(0);
}

Vector3 RozadOdodovuTaskController::GetPositionForIndex(int index) const {
  // Index 0 stands at the customer transform and the others line up behind it: with an offset of
  // 1.5, index 2 stands 3 units back.
  return _customerTransform->GetPosition() - _customerTransform->GetForward() * (_offsetPerCustomer * index);
}

int RozadOdodovuTaskController::GetCustomerIndex(const Customer& customer) const {
  const auto found = std::ranges::find(_customerList, customer);
  // Callers read -1 as not having arrived yet.
  return found == _customerList.end() ? -1 : static_cast<int>(found - _customerList.begin());
}

void RozadOdodovuTaskController::AddCustomer(const Customer& customer) {
  // Balances the arrival counted when the customer set out.
  --_customersArrivingCount;
  _customerList.push_back(customer);
  // Later arrivals just join the line. Activating and resetting for them would wipe out the
  // progress made for the head of the queue.
  if (_customerList.size() > 1) return;
  OnHasCustomersChanged.Invoke(true);
  if (!_selfActivateWhileHasCustomers) return;
  Activate();
  ResetProgress();
}

void RozadOdodovuTaskController::RemoveCustomer(const Customer& customer) {
  // Erased before the events, so customers who move up read their new indexes: the one at 2 now
  // finds itself at 1.
  std::erase(_customerList, customer);
  if (!HasCustomers()) OnHasCustomersChanged.Invoke(false);
  OnCustomersReduced.Invoke();
  if (!_selfActivateWhileHasCustomers) return;
  // A stored completion pays for this departure. Served once, the counter goes from 1 to 0; if the
  // next customer gives up, 0 is found and the place fails.
  if (_taskCompletedCountForCustomers > 0) {
    --_taskCompletedCountForCustomers;
  } else if (GameplayManager::Instance->IsInGameplay()) {
    Fail();
  }
  // An empty counter goes inactive even after a failure. With others still queueing it keeps its
  // state until the new head activates it.
  if (!HasCustomers()) ChangeState(StateType::Inactive);
}

// ---------------------------------------------------------------------------------------------------------- all places

void RozadOdodovuTaskMainController::Setup() {
  _currentFailedTaskCount = _currentCompletedTaskCount = 0;
  OnFailuresLeftChanged.Invoke(_failedTaskCountToGameOver);
  _allLevelTasksList = FindAllInScenes<RozadOdodovuTaskController>();
  _allLevelTasksDict.clear();
  for (const Task& task : _allLevelTasksList) {
    _allLevelTasksDict[task->GetCategory()].push_back(task);
    ThisLevel::Listen(task->OnTaskFailedEvent, {this, &Self::OnTaskFailed});
    ThisLevel::Listen(task->OnTaskCompletedEvent, {this, &Self::OnTaskCompleted});
    ThisLevel::Listen(task->OnActivateWithTask, {this, &Self::OnTaskActivated});
  }
  // A separate copy, from which scheduled tasks use up places, while customers go on choosing from
  // the full set.
  _uncompletedLevelTasksDict = _allLevelTasksDict;
  _levelTaskData = FindInScenes<RozadOdodovuLevelTaskData>();
  if (_levelTaskData)
    ThisLevel::Listen(_levelTaskData->OnTaskRequested, {this, &RozadOdodovuTaskMainController::OnTaskRequested});
  // Counted after _levelTaskData is found, since CountRuns reads it. As a float it also keeps
  // GetTaskFactor from dividing whole numbers.
  _totalLevelTaskCount = static_cast<float>(CountRuns());
  if (_totalLevelTaskCount == 0) LogError("Level ", ThisLevel::GetIndex() + 1, " has neither tasks nor customers");
}

int RozadOdodovuTaskMainController::CountRuns() const {
  int count = _levelTaskData ? _levelTaskData->GetTaskDataCount() : 0;
  if (const auto customers = FindInScenes<RozadOdodovuLevelCustomerData>()) {
    // Each customer adds one run, and each visit to a listed category another: 4 tasks, 3
    // customers and 2 such visits make 9.
    count += customers->GetCustomerCount();
    for (const std::string& id : _customerActivityTaskIDForTaskCountList) count += customers->GetActivityIDCount(id);
  }
  return count;
}

void RozadOdodovuTaskMainController::Stop() {
  for (const Task& task : _allLevelTasksList)
    if (task) task->Abort();
}

std::vector<RozadOdodovuTaskMainController::Task>* RozadOdodovuTaskMainController::FindTasks(
    TasksByCategory& tasks, const std::string& category) {
  const auto found = tasks.find(category);
  // The pointer leads into the map itself, so erasing through it uses up the category's places. An
  // unknown and an exhausted category both give null, with different messages.
  if (found != tasks.end() && !found->second.empty()) return &found->second;
  LogError(found == tasks.end() ? "Error - no task with category \"" : "Error - no more task slots for category \"",
           category, "\"");
  return nullptr;
}

RozadOdodovuTaskMainController::Task RozadOdodovuTaskMainController::GetRandomTaskForCategory(
    const std::string& category) {
  const std::vector<Task>* all = FindTasks(_allLevelTasksDict, category);
  if (!all) return nullptr;
  std::vector<Task> active = *all;
  // Active places are preferred; if none is active, any place of the category may be picked.
  std::erase_if(active, [](const Task& task) { return !task->IsActive(); });
  return ListUtilityZid::GetAtRandomIndex(active.empty() ? *all : active);
}

void RozadOdodovuTaskMainController::OnTaskRequested(const std::string& category) {
  if (!GameplayManager::Instance->IsInGameplay()) return;
  std::vector<Task>* unused = FindTasks(_uncompletedLevelTasksDict, category);
  if (!unused) return;
  const Task task = ListUtilityZid::GetAtRandomIndex(*unused);
  // Each place serves one scheduled request per level, so a category with 3 places can't meet a
  // fourth.
  std::erase(*unused, task);
  task->Activate();
}

float RozadOdodovuTaskMainController::GetTaskFactor() const {
  // Failures count as work done too: 1 failed and 4 completed of 10 give 0.5. A total of 0 counts
  // as finished, which also avoids dividing by it.
  return _totalLevelTaskCount > 0 ? (_currentFailedTaskCount + _currentCompletedTaskCount) / _totalLevelTaskCount : 1;
}

void RozadOdodovuTaskMainController::OnTaskFailed(const Task& task) {
  if (!GameplayManager::Instance->IsInGameplay()) return;
  OnFailuresLeftChanged.Invoke(_failedTaskCountToGameOver - ++_currentFailedTaskCount);
  OnTaskCompletedFactorChanged.Invoke(GetTaskFactor());
  // The limit is tested before winning, so a last run that also reaches the limit loses the level.
  if (_currentFailedTaskCount >= _failedTaskCountToGameOver) {
    GameplayManager::Instance->GameOver();
  } else {
    WinIfDone();
  }
}

void RozadOdodovuTaskMainController::OnTaskCompleted(const Task& task) {
  if (!GameplayManager::Instance->IsInGameplay()) return;
  ++_currentCompletedTaskCount;
  OnTaskCompletedFactorChanged.Invoke(GetTaskFactor());
  OnTaskCompletedPosition.Invoke(task->GetWorkTransform().GetPosition());
  WinIfDone();
}

void RozadOdodovuTaskMainController::ForgoRuns(int count) {
  if (count == 0 || !GameplayManager::Instance->IsInGameplay()) return;
  // Visits that won't happen leave the total, or the level could not be finished. With 6 of 10
  // runs done, giving up 2 raises the factor from 0.6 to 0.75, and giving up 4 wins at once.
  _totalLevelTaskCount -= count;
  OnTaskCompletedFactorChanged.Invoke(GetTaskFactor());
  WinIfDone();
}

void RozadOdodovuTaskMainController::WinIfDone() const {
  // At least, not exactly, because giving up runs can take the total below what is already done.
  if (_currentFailedTaskCount + _currentCompletedTaskCount >= _totalLevelTaskCount)
    GameplayManager::Instance->GameWon();
}
