/*
 * Runs a worker from being put down to going home: it claims a free task within reach, walks
 * there, works until the task reports an end, and heads for the exit when its stamina is gone. The
 * bond with a task consists of _currentTask, the task's worker flag and two listeners;
 * ClaimNearbyTask ties it and StopTasking undoes all of it. The main controller lets idle workers
 * search when a task is activated, and answers the first exhaustion by sending in a new set of
 * workers.
 */
#include "Games/RozadOdodovu/RozadOdodovuWorkers.h"

#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(RozadOdodovuWorkerController,
         FIELDS(_myTransform, _staminaController, _navMeshEntityController, _collider, _staminaStatID,
                _staminaSpendSpeedStatID, _transformToOffsetInPickup, _pickUpYOffset, _taskQuerySphereRadius,
                _taskQueryLayerMask, _canBePickedUp, OnPickup, OnDrop, OnDropEarly, OnExhausted, OnLeft),
         OPERATIONS(StopTasking, Exhaust))
DESCRIBE(RozadOdodovuWorkerMainController, FIELDS(_workerTemplate))

// ------------------------------------------------------------------------------------------------------------ a worker

void RozadOdodovuWorkerController::Initialize() {
  // ChangeShift calls this right after spawning and OnFirstFrame calls it again. A second pass
  // would add the listeners twice and put a walking worker back to Idle.
  if (std::exchange(_didInitialize, true)) return;
  _navMeshEntityController->SetupOnce();
  _navMeshEntityController->OnReachDestinationRotation.AddListener({this, &Self::OnDestinationReached});
  _staminaStat = _staminaController->GetStatByID(_staminaStatID);
  _staminaSpendSpeedStat = _staminaController->GetStatByID(_staminaSpendSpeedStatID);
  if (_staminaStat) _staminaStat->OnAllValueLost.AddListener({this, &Self::Exhaust});
  if (!_staminaStat || !_staminaSpendSpeedStat) LogError(GetObject().Name, " lacks a stamina stat");
  ChangeState(StateType::Idle);
}

void RozadOdodovuWorkerController::OnFrame() {
  // Relies on the order of StateType: Idle, InAir, MovingToDestination and WorkingOnTask cost
  // stamina, the others don't.
  const bool isOnDuty = _currentState >= StateType::Idle && _currentState <= StateType::WorkingOnTask;
  // The speed is scaled by the length of the step: 0.5 over a step of 0.02 takes 0.01.
  if (isOnDuty && _staminaStat && _staminaSpendSpeedStat)
    _staminaStat->OffsetCurrentValue(-Time::Step * _staminaSpendSpeedStat->GetCurrentValue());
}

void RozadOdodovuWorkerController::Lift(float height) {
  const Vector3 place = _transformToOffsetInPickup->GetPosition();
  _transformToOffsetInPickup->SetPosition({place.x, height, place.z});
}

void RozadOdodovuWorkerController::PickUp() {
  // Comes first, so that an arrival reported from here on matches no branch of
  // OnDestinationReached.
  ChangeState(StateType::InAir);
  Lift(_pickUpYOffset);
  _collider->SetEnabled(false);
  _navMeshEntityController->Stop();
  // Frees the task for another worker while this one is carried.
  StopTasking();
  OnPickup.Invoke();
}

void RozadOdodovuWorkerController::Drop(bool canSearchForNewTask) {
  Lift(0);
  OnDropEarly.Invoke();
  _collider->SetEnabled(true);
  // Takes the worker out of InAir, either to walk to a claimed task or to stand idle. OnDrop
  // follows it, so its listeners see the outcome, while those of OnDropEarly still see InAir.
  CheckForNearbyTasks(canSearchForNewTask, true);
  OnDrop.Invoke();
}

void RozadOdodovuWorkerController::DropSelf() {
  if (_currentState != StateType::InAir) return;
  // No search, because the callers are about to send the worker elsewhere and a claimed task would
  // be left behind.
  Drop(false);
  LogWarning("Worker dropping self");
}

// Without executeAlways a worker that has a task is left alone. With it, a search that finds
// nothing keeps the current task and starts the walk to it again.
void RozadOdodovuWorkerController::CheckForNearbyTasks(bool canSearchForNewTask, bool executeAlways) {
  if (_currentTask && !executeAlways) return;
  if (canSearchForNewTask) ClaimNearbyTask();
  if (!_currentTask) return ChangeState(StateType::Idle);
  WalkTo(_currentTask->GetWorkTransform().GetPosition(), _currentTask->GetWorkTransform().GetRotation());
}

void RozadOdodovuWorkerController::ClaimNearbyTask() {
  // The places are found by their trigger colliders, so triggers must be included in the query.
  const auto near = Physics::OverlapSphere(_myTransform->GetPosition(), _taskQuerySphereRadius, _taskQueryLayerMask,
                                           Triggers::Include);
  for (const auto& task : OwnersOf<RozadOdodovuTaskController>(near)) {
    // Takes the first match in the order of the query, not the nearest. The worker's own task is
    // passed over too, as it already has a worker.
    if (!task->IsActive() || task->HasWorker()) continue;
    StopTasking();
    _currentTask = task;
    task->SetHasWorker(true);
    task->OnTaskCompleted.AddListener({this, &Self::OnTaskCompleted});
    task->OnTaskFailed.AddListener({this, &Self::OnTaskEnded});
    return;
  }
}

void RozadOdodovuWorkerController::StopTasking() {
  // Cleared before the task is told, so listeners of the flags below find the worker without a
  // task, and a nested call returns at once.
  const Ref<RozadOdodovuTaskController> task = std::exchange(_currentTask, nullptr);
  if (!task) return;
  task->SetIsWorking(false);
  task->SetHasWorker(false);
  task->OnTaskCompleted.RemoveListener({this, &Self::OnTaskCompleted});
  task->OnTaskFailed.RemoveListener({this, &Self::OnTaskEnded});
}

void RozadOdodovuWorkerController::WalkTo(const Vector3& position, const Quaternion& rotation) {
  ChangeState(StateType::MovingToDestination);
  _navMeshEntityController->SetDestination(AtOwnHeight(position), rotation);
}

void RozadOdodovuWorkerController::GoToDestination(const Vector3& position, const Quaternion& rotation) {
  if (IsGoingHome()) return LogWarning("Worker GoToDestination called while Leaving or Left - early return");
  // Must come before the walk, or the arrival would start work on the old task. A walk begun here
  // has no task and ends in Idle.
  StopTasking();
  DropSelf();
  WalkTo(position, rotation);
}

// A walk that was broken off still ends with its turn, also in the air: that is no arrival.
void RozadOdodovuWorkerController::OnDestinationReached() {
  if (!GameplayManager::Instance->IsInGameplay()) return;
  if (_currentState == StateType::Leaving) {
    ChangeState(StateType::Left);
    OnLeft.Invoke();
  } else if (_currentState == StateType::MovingToDestination && _currentTask) {
    // Until now the task was merely reserved; the walk doesn't count as work.
    _currentTask->SetIsWorking(true);
    ChangeState(StateType::WorkingOnTask);
  } else if (_currentState == StateType::MovingToDestination) {
    Log(LogLevel::Error, "Worker reached task, but no task found", this);
    ChangeState(StateType::Idle);
  }
}

void RozadOdodovuWorkerController::OnTaskCompleted() {
  // Charged before OnTaskEnded, which may clear the task. The cost is added, so -1 turns 5 into 4.
  // If this uses up the stamina and Exhaust runs, the null check in OnTaskEnded keeps the worker
  // from going back to Idle.
  if (_staminaStat) _staminaStat->OffsetCurrentValue(_currentTask->GetStaminaCost());
  OnTaskEnded();
}

void RozadOdodovuWorkerController::OnTaskEnded() {
  // A permanent task keeps its worker in WorkingOnTask from one run to the next.
  if (!_currentTask || _currentTask->IsPermanentTask()) return;
  StopTasking();
  _navMeshEntityController->Stop();  // it may have come too late
  ChangeState(StateType::Idle);
}

void RozadOdodovuWorkerController::Exhaust() {
  StopTasking();
  // Before the change to Leaving, since dropping ends in Idle and would overwrite it.
  DropSelf();
  _canBePickedUp = false;
  ChangeState(StateType::Leaving);
  // Set directly, because WalkTo would change the state to MovingToDestination and the arrival
  // would not count as having left.
  _navMeshEntityController->SetDestination(RozadOdodovuStoreContentController::Instance->ExitTransform);
  OnExhausted.Invoke();
}

void RozadOdodovuWorkerController::Stop() {
  ChangeState(StateType::Stopped);
  _navMeshEntityController->Stop();
}

// --------------------------------------------------------------------------------------------------------- all workers

void RozadOdodovuWorkerMainController::OnCreated() {
  RozadOdodovuTaskMainController::Instance->OnTaskActivate.AddListener({this, &Self::OnTaskActivate});
}

void RozadOdodovuWorkerMainController::Setup() {
  _initialWorkerList = FindAllInScenes<RozadOdodovuWorkerController>();
  // Kept for ChangeShift, which sends one new worker to each of these places.
  _initialWorkerPositions.clear();
  for (const auto& worker : _initialWorkerList) {
    _initialWorkerPositions.push_back(worker->GetMyTransform().GetPosition());
    worker->OnExhausted.AddListener({this, &Self::ChangeShift});
  }
}

void RozadOdodovuWorkerMainController::Stop() {
  // Searches the scenes instead of using the list, which no longer holds an earlier shift that is
  // still about.
  for (const auto& worker : FindAllInScenes<RozadOdodovuWorkerController>()) worker->Stop();
}

void RozadOdodovuWorkerMainController::Unsetup(bool isQuittingGameplay) {
  RozadOdodovuDestroyAll<RozadOdodovuWorkerController>();
}

void RozadOdodovuWorkerMainController::OnTaskActivate(const Ref<RozadOdodovuTaskController>& task) {
  // The activated task is not handed over: each idle worker searches around itself, so only one
  // standing within reach can claim it. Once one has, the others pass over it.
  for (const auto& worker : FindAllInScenes<RozadOdodovuWorkerController>())
    if (!worker->GetCurrentTask() && worker->GetCurrentState() == RozadOdodovuWorkerController::StateType::Idle)
      worker->CheckForNearbyTasks(true, true);
}

void RozadOdodovuWorkerMainController::ChangeShift() {
  // Unsubscribes the whole old shift, so that later exhaustions call nobody. If one of three
  // workers tires, three new ones come and the other two carry on. References that have become
  // empty are skipped.
  for (const auto& worker : std::exchange(_initialWorkerList, {}))
    if (worker) worker->OnExhausted.RemoveListener({this, &Self::ChangeShift});
  const Vector3 door = RozadOdodovuStoreContentController::Instance->ExitTransform->GetPosition();
  for (const Vector3& position : _initialWorkerPositions) {
    const auto worker = ThisLevel::Spawn<RozadOdodovuWorkerController>(_workerTemplate, door, Quaternion::Identity);
    _initialWorkerList.push_back(worker);
    // Must precede the walk, because OnFirstFrame has not run yet and the arrival listener would
    // be missing.
    worker->Initialize();
    worker->GoToDestination(position, Quaternion::Identity);
  }
}
