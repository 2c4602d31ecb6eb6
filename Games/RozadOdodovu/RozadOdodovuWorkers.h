/*
 * Declares the worker, a state machine moved on by the player's hand, by arrivals, by task events
 * and by its stamina, and the controller that looks after all workers of a level. State changes go
 * through ChangeState, whose event drives the animation and the views. A worker holds at most one
 * task at a time, and the task's own flag keeps others away from it.
 */
#pragma once

#include "Engine/Physics/Physics.h"
#include "Games/RozadOdodovu/RozadOdodovuTasks.h"
#include "ZidFramework/Components/Health.h"
#include "ZidFramework/Components/NavMeshEntities.h"

// Is carried about by the player, works where it is put down, and goes home when its stamina is spent.
class RozadOdodovuWorkerController : public engine::Component {
 public:
  // The order matters: OnFrame treats the range from Idle to WorkingOnTask as on duty, so a state
  // inserted between them would spend stamina.
  enum class StateType { Initial, Idle, InAir, MovingToDestination, WorkingOnTask, Leaving, Left, Stopped };

  // In a drop, OnDropEarly is raised before the search for a task and OnDrop after it.
  engine::SceneEvent OnPickup, OnDrop, OnDropEarly, OnExhausted, OnLeft;
  SafeEvent<StateType> OnStateChanged;

  engine::Transform& GetMyTransform() const { return *_myTransform; }
  StateType GetCurrentState() const { return _currentState; }
  // For the caller to ask: PickUp doesn't test it. Exhaust turns it off.
  bool CanBePickedUp() const { return _canBePickedUp; }
  const engine::Ref<RozadOdodovuTaskController>& GetCurrentTask() const { return _currentTask; }

  void Initialize();
  // Stores the state before raising the event, so listeners that ask the worker get the new one.
  // Setting the same state again raises it again.
  void ChangeState(StateType state) { OnStateChanged.Invoke(_currentState = state); }
  void PickUp();
  // Moves the worker across the floor alone; the lifted look comes from
  // _transformToOffsetInPickup.
  void MovePickUp(const engine::Vector3& point) { _myTransform->SetPosition(AtOwnHeight(point)); }
  void Drop(bool canSearchForNewTask);
  void CheckForNearbyTasks(bool canSearchForNewTask, bool executeAlways);
  void GoToDestination(const engine::Vector3& position, const engine::Quaternion& rotation);
  void StopTasking();
  void Exhaust();
  void Stop();

  void OnFirstFrame() override { Initialize(); }
  void OnFrame() override;

 private:
  bool IsGoingHome() const { return _currentState == StateType::Leaving || _currentState == StateType::Left; }
  // Keeps walks and carrying level: a target at height 0.4 is approached at the worker's present
  // height.
  engine::Vector3 AtOwnHeight(const engine::Vector3& point) const {
    return {point.x, _myTransform->GetPosition().y, point.z};
  }
  void Lift(float height);
  void DropSelf();
  void ClaimNearbyTask();
  void WalkTo(const engine::Vector3& position, const engine::Quaternion& rotation);
  void OnDestinationReached();
  void OnTaskCompleted();
  void OnTaskEnded();

  engine::Ref<engine::Transform> _myTransform;
  engine::Ref<RozadOdodovuStatEntityController> _staminaController;
  engine::Ref<NavMeshEntityController> _navMeshEntityController;
  engine::Ref<engine::Collider> _collider;  // to be picked up by
  std::string _staminaStatID = "Stamina";
  std::string _staminaSpendSpeedStatID = "StaminaSpendSpeed";  // per second
  engine::Ref<engine::Transform> _transformToOffsetInPickup;
  float _pickUpYOffset = 2;  // its height in the world while carried
  // Small, so in effect the worker must be put down inside a task's trigger or right at its edge.
  float _taskQuerySphereRadius = 0.1f;
  engine::LayerMask _taskQueryLayerMask;
  bool _canBePickedUp = true;

  // Both are looked up by ID in Initialize and stay null if the ID is unknown, so each use has to
  // check.
  RozadOdodovuStatEntityController::Stat* _staminaStat = nullptr;
  RozadOdodovuStatEntityController::Stat* _staminaSpendSpeedStat = nullptr;
  StateType _currentState = StateType::Idle;
  // Set from the claim on, thus already during the walk, and null when there is no task.
  engine::Ref<RozadOdodovuTaskController> _currentTask;
  bool _didInitialize = false;
  COMPONENT(RozadOdodovuWorkerController, engine::Component)
};

// Tells idle workers of new work, and calls the level's one new shift when the first worker is exhausted.
class RozadOdodovuWorkerMainController : public GameplayBehaviourBase {
 public:
  void Setup() override;
  void Stop() override;
  void Unsetup(bool isQuittingGameplay) override;

  void OnCreated() override;

 private:
  void OnTaskActivate(const engine::Ref<RozadOdodovuTaskController>& task);
  void ChangeShift();

  engine::Ref<engine::SceneObject> _workerTemplate;

  std::vector<engine::Ref<RozadOdodovuWorkerController>> _initialWorkerList;  // the latest shift
  // Filled in Setup and not changed by a new shift.
  std::vector<engine::Vector3> _initialWorkerPositions;
  COMPONENT(RozadOdodovuWorkerMainController, GameplayBehaviourBase)
};
