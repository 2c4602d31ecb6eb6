/*
 * Walks enemies along their routes, mirrors that walk on their figures and passes their threat on
 * to the room above them. A physics step stands or walks only while the state is Patrolling, and
 * reaching a point either picks the next one or stops. State, standing and speed leave as events,
 * which the animation component turns into idling, moving and playback speed.
 */
#include "Games/ZoziduriDive/ZoziduriDiveEnemies.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Rendering/Lines.h"
#include "Engine/Scene/Scene.h"
#include "ZidFramework/Core/GameplayManager.h"

using namespace engine;

DESCRIBE(ZoziduriDiveCharacterController, FIELDS(_targetingTransform, _entityController),
         OPERATIONS(SetRoomThreatActive))

void ZoziduriDiveCharacterController::OnEnabled() {
  _roomController = FindInParents<ZoziduriDiveLevelRoomController>();
}

void ZoziduriDiveCharacterController::SetRoomThreatActive(bool value) {
  // Raising the threat needs a living enemy, but lowering it skips the health check, so a dead one
  // can still clear it.
  if (_roomController && (!value || _entityController->HasHealth())) _roomController->SetThreatActive(value);
}

DESCRIBE(ZoziduriDivePatrollingMovementController::PatrollingData, FIELDS(Transform, WaitTimeBeforeMovingHere))
DESCRIBE(ZoziduriDivePatrollingMovementController,
         FIELDS(_moveSpeed, _stoppingDistance, _movementType, _patrollingDataList, _maxRotateDegreesDelta,
                _alwaysDrawGizmos),
         OPERATIONS(Stop, Die))

void ZoziduriDivePatrollingMovementController::SetCurrentState(StateType state) {
  _currentState = state;
  OnCurrentStateChanged.Invoke(state);
}

void ZoziduriDivePatrollingMovementController::OnEnabled() {
  SetCurrentState(StateType::Patrolling);
  BeginRoute(GetRoute());
}

void ZoziduriDivePatrollingMovementController::OnPhysicsStep() {
  if (_currentState != StateType::Patrolling) return;
  // Stop leaves Patrolling, so the check above ends the later steps and the state event is not
  // raised again by them.
  if (GameplayManager::Instance->IsGameStateFinished()) return Stop();
  if (IsStanding()) {
    Stand();
  } else {
    Walk();
  }
}

void ZoziduriDivePatrollingMovementController::Walk() {
  const Vector3 place = RootTransform->GetPosition(), goal = GetGoal().GetPosition();
  // The equality test catches a stopping distance of 0, which no distance is below, and keeps a
  // zero direction out of LookRotation.
  if (Distance(place, goal) < _stoppingDistance || place == goal) {
    OnMove.Invoke(0);
    PrepareTurn();
    if (_movementType == MovementType::Once && IsGoalLast()) return Stop();
    return HeadForNextPoint(_movementType != MovementType::PingPong);
  }
  // The way is scaled by the step's length but the turn is not: at 5 degrees a step, half a turn
  // takes 36 steps, however long each lasts.
  RootTransform->SetPositionAndRotation(
      MoveTowards(place, goal, _moveSpeed * Time::Step),
      RotateTowards(RootTransform->GetRotation(), Quaternion::LookRotation(goal - place), _maxRotateDegreesDelta));
  OnMove.Invoke(_moveSpeed);
}

void ZoziduriDivePatrollingMovementController::OnDrawLines() {
  if (!_alwaysDrawGizmos) return;
  Lines::Color = Color::Red;
  DrawRoute(GetRoute(), _movementType == MovementType::Loop);
}

DESCRIBE(ZoziduriDivePatrollingAnimationController, FIELDS(_movementController, _animationController, _speedFactor))

void ZoziduriDivePatrollingAnimationController::OnEnabled() {
  _movementController->OnCurrentStateChanged.AddListener({this, &Self::ShowState});
  _movementController->OnIsWatingInPatrol.AddListener({this, &Self::ShowStanding});
  _movementController->OnMove.AddListener({this, &Self::ShowSpeed});
  // A state set before the listeners were added would go unseen, so the present one is shown by
  // hand.
  ShowState(_movementController->GetCurrentState());
}

void ZoziduriDivePatrollingAnimationController::OnDisabled() {
  // The patrol may be gone before its figure is disabled.
  if (!_movementController) return;
  _movementController->OnCurrentStateChanged.RemoveListener({this, &Self::ShowState});
  _movementController->OnIsWatingInPatrol.RemoveListener({this, &Self::ShowStanding});
  _movementController->OnMove.RemoveListener({this, &Self::ShowSpeed});
}

void ZoziduriDivePatrollingAnimationController::ShowState(ZoziduriDivePatrollingMovementController::StateType state) {
  using enum ZoziduriDivePatrollingMovementController::StateType;
  if (state != Dead) return ShowStanding(state == Stopped);
  if (_animationController->Animator) _animationController->Animator->SetEnabled(false);
}
