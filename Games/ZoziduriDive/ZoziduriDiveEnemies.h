#pragma once

#include "Games/ZoziduriDive/ZoziduriDiveLevel.h"
#include "ZidFramework/Components/AnimatorComponents.h"

// Ties an enemy to the room that it stands below.
class ZoziduriDiveCharacterController : public engine::Component {
 public:
  const engine::Ref<engine::Transform>& GetTargetingTransform() const { return _targetingTransform; }
  void SetRoomThreatActive(bool value);  // the dead threaten nobody

  void OnEnabled() override;

 private:
  engine::Ref<engine::Transform> _targetingTransform;  // what turrets aim at
  engine::Ref<MonsterArenaDamageableEntityController> _entityController;
  engine::Ref<ZoziduriDiveLevelRoomController> _roomController;
  COMPONENT(ZoziduriDiveCharacterController, engine::Component)
};

// Walks from point to point, and may stand at each, facing the way that it does.
class ZoziduriDivePatrollingMovementController : public engine::Component {
 public:
  enum class MovementType { Once, Loop, PingPong };
  enum class StateType { Patrolling, Stopped, Dead };
  struct PatrollingData {
    engine::Ref<engine::Transform> Transform;
    float WaitTimeBeforeMovingHere = 0;  // seconds, spent at the point before
    RECORD(PatrollingData)
  };

  engine::Ref<engine::Transform> RootTransform;
  SceneEventFloat OnMove;  // with the speed; 0 on arrival
  SafeEvent<bool> OnIsWatingInPatrol;
  SafeEvent<StateType> OnCurrentStateChanged;

  StateType GetCurrentState() const { return _currentState; }
  void SetCurrentState(StateType state);
  int GetPatrollingDataCount() const { return static_cast<int>(_patrollingDataList.size()); }
  void Stop() { SetCurrentState(StateType::Stopped); }
  void Die() { SetCurrentState(StateType::Dead); }

  void OnEnabled() override;
  void OnPhysicsStep() override;
  void OnDestroyed() override;
  void OnDrawLines() override;

 private:
  const PatrollingData& GetGoal() const { return _patrollingDataList[_currentPatrolIndex]; }
  void MakeTemporaryPoint();
  void PrepareTurn();
  void Stand();
  void Walk();
  void ChooseNextPoint();

  float _moveSpeed = 1;             // metres per second
  float _stoppingDistance = 0.01f;  // metres
  MovementType _movementType = MovementType::Once;
  float _defaultWaitTime = 1;  // seconds, for an empty route
  std::vector<PatrollingData> _patrollingDataList;
  float _maxRotateDegreesDelta = 5;          // in a physics step
  float _rotationTimeDuringWaitTime = 0.5f;  // seconds
  bool _alwaysDrawGizmos = true;

  engine::Ref<engine::Transform> _tempPatrollingTransform;
  engine::Quaternion _patrolStartRotation, _patrolTargetRotation;
  StateType _currentState = StateType::Patrolling;
  int _currentPatrolIndex = 0;
  bool _isPatrollingForward = true;
  float _currentPatrolWaitingTime = 0;
  COMPONENT(ZoziduriDivePatrollingMovementController, engine::Component)
};

// Lets a figure walk and stand as its patrol does.
class ZoziduriDivePatrollingAnimationController : public engine::Component {
 public:
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void ShowState(ZoziduriDivePatrollingMovementController::StateType state);
  void ShowStanding(bool isStanding) { isStanding ? _animationController->Idle() : _animationController->Move(); }
  void ShowSpeed(float speed) { _animationController->SetSpeed(_speedFactor * speed); }

  engine::Ref<ZoziduriDivePatrollingMovementController> _movementController;
  engine::Ref<SimpleAnimationController> _animationController;
  float _speedFactor = 1;
  COMPONENT(ZoziduriDivePatrollingAnimationController, engine::Component)
};
