#pragma once

#include "Games/ZoziduriDive/ZoziduriDiveLevel.h"
#include "ZidFramework/Components/AnimatorComponents.h"
#include "ZidFramework/Play/Patrol.h"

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
class ZoziduriDivePatrollingMovementController : public PatrolBase {
 public:
  enum class MovementType { Once, Loop, PingPong };
  enum class StateType { Patrolling, Stopped, Dead };
  struct PatrollingData {
    engine::Ref<engine::Transform> Transform;
    float WaitTimeBeforeMovingHere = 0;  // seconds, spent at the point before
    RECORD(PatrollingData)
  };

  SafeEvent<StateType> OnCurrentStateChanged;

  StateType GetCurrentState() const { return _currentState; }
  void SetCurrentState(StateType state);
  void Stop() { SetCurrentState(StateType::Stopped); }
  void Die() { SetCurrentState(StateType::Dead); }

  void OnEnabled() override;
  void OnPhysicsStep() override;
  void OnDrawLines() override;

 private:
  std::vector<Waypoint> GetRoute() const {
    return ToRoute(_patrollingDataList, &PatrollingData::WaitTimeBeforeMovingHere);
  }
  void Walk();

  float _moveSpeed = 1;             // metres per second
  float _stoppingDistance = 0.01f;  // metres
  MovementType _movementType = MovementType::Once;
  std::vector<PatrollingData> _patrollingDataList;
  float _maxRotateDegreesDelta = 5;  // in a physics step
  bool _alwaysDrawGizmos = true;

  StateType _currentState = StateType::Patrolling;
  COMPONENT(ZoziduriDivePatrollingMovementController, PatrolBase)
};

// Lets a figure walk and stand as its patrol does.
class ZoziduriDivePatrollingAnimationController : public engine::Component {
 public:
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void ShowState(ZoziduriDivePatrollingMovementController::StateType state);
  void ShowStanding(bool isStanding) {
    if (isStanding) {
      _animationController->Idle();
    } else {
      _animationController->Move();
    }
  }
  void ShowSpeed(float speed) { _animationController->SetSpeed(_speedFactor * speed); }

  engine::Ref<ZoziduriDivePatrollingMovementController> _movementController;
  engine::Ref<SimpleAnimationController> _animationController;
  float _speedFactor = 1;
  COMPONENT(ZoziduriDivePatrollingAnimationController, engine::Component)
};
