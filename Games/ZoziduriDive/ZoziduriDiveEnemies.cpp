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
  if (_roomController && (!value || _entityController->HasHealth())) _roomController->SetThreatActive(value);
}

DESCRIBE(ZoziduriDivePatrollingMovementController::PatrollingData, FIELDS(Transform, WaitTimeBeforeMovingHere))
DESCRIBE(ZoziduriDivePatrollingMovementController,
         FIELDS(RootTransform, _moveSpeed, _stoppingDistance, _movementType, _defaultWaitTime, _patrollingDataList,
                _maxRotateDegreesDelta, _rotationTimeDuringWaitTime, _alwaysDrawGizmos, OnMove),
         OPERATIONS(Stop, Die))

void ZoziduriDivePatrollingMovementController::SetCurrentState(StateType state) {
  _currentState = state;
  OnCurrentStateChanged.Invoke(state);
}

void ZoziduriDivePatrollingMovementController::OnEnabled() {
  SetCurrentState(StateType::Patrolling);
  if (std::erase_if(_patrollingDataList, [](const PatrollingData& point) { return !point.Transform; }) > 0)
    LogError("The route of ", GetObject().Name, " has a point without a place");
  if (_patrollingDataList.empty()) MakeTemporaryPoint();
  const auto nearest = std::ranges::min_element(_patrollingDataList, {}, [this](const PatrollingData& point) {
    return (point.Transform->GetPosition() - RootTransform->GetPosition()).SquaredLength();
  });
  _currentPatrolIndex = static_cast<int>(nearest - _patrollingDataList.begin());
  _currentPatrolWaitingTime = nearest->WaitTimeBeforeMovingHere;
  PrepareTurn();
}

void ZoziduriDivePatrollingMovementController::MakeTemporaryPoint() {
  _tempPatrollingTransform = &NewObject("Temp Patrolling Point for enemy")->GetTransform();
  _tempPatrollingTransform->SetPositionAndRotation(RootTransform->GetPosition(), RootTransform->GetRotation());
  PatrollingData& point = _patrollingDataList.emplace_back();
  point.Transform = _tempPatrollingTransform;
  point.WaitTimeBeforeMovingHere = _defaultWaitTime;
  Log(LogLevel::Error, "Empty patrolling list on enemy - creating temp patrolling point", this);
}

void ZoziduriDivePatrollingMovementController::OnDestroyed() {
  if (_tempPatrollingTransform) Destroy(&_tempPatrollingTransform->GetObject());
}

void ZoziduriDivePatrollingMovementController::PrepareTurn() {
  _patrolStartRotation = RootTransform->GetRotation();
  _patrolTargetRotation = GetGoal().Transform->GetRotation();
}

void ZoziduriDivePatrollingMovementController::OnPhysicsStep() {
  if (_currentState != StateType::Patrolling) return;
  if (GameplayManager::Instance->IsGameStateFinished()) return Stop();
  _currentPatrolWaitingTime < GetGoal().WaitTimeBeforeMovingHere ? Stand() : Walk();
}

void ZoziduriDivePatrollingMovementController::Stand() {
  float& stood = _currentPatrolWaitingTime;
  if (stood < _rotationTimeDuringWaitTime)
    RootTransform->SetRotation(Slerp(_patrolStartRotation, _patrolTargetRotation, stood / _rotationTimeDuringWaitTime));
  stood += Time::Step;
  if (stood >= GetGoal().WaitTimeBeforeMovingHere) OnIsWatingInPatrol.Invoke(false);
  if (stood >= _rotationTimeDuringWaitTime) RootTransform->SetRotation(_patrolTargetRotation);
}

void ZoziduriDivePatrollingMovementController::Walk() {
  const Vector3 place = RootTransform->GetPosition(), goal = GetGoal().Transform->GetPosition();
  if (Distance(place, goal) < _stoppingDistance || place == goal) {
    OnMove.Invoke(0);
    PrepareTurn();
    return ChooseNextPoint();
  }
  RootTransform->SetPositionAndRotation(
      MoveTowards(place, goal, _moveSpeed * Time::Step),
      RotateTowards(RootTransform->GetRotation(), Quaternion::LookRotation(goal - place), _maxRotateDegreesDelta));
  OnMove.Invoke(_moveSpeed);
}

void ZoziduriDivePatrollingMovementController::ChooseNextPoint() {
  _currentPatrolWaitingTime = 0;
  int& index = _currentPatrolIndex;
  const int last = GetPatrollingDataCount() - 1;
  if (_movementType == MovementType::PingPong) {
    if (index == 0 || index == last) _isPatrollingForward = index == 0;
    index = std::clamp(index + (_isPatrollingForward ? 1 : -1), 0, last);
  } else if (_movementType == MovementType::Once && index == last) {
    Stop();
  } else {
    index = index == last ? 0 : index + 1;
  }
  if (GetGoal().WaitTimeBeforeMovingHere > 0) OnIsWatingInPatrol.Invoke(true);
}

void ZoziduriDivePatrollingMovementController::OnDrawLines() {
  if (!_alwaysDrawGizmos ||
      std::ranges::any_of(_patrollingDataList, [](const auto& point) { return !point.Transform; }))
    return;
  Lines::Color = Color::Red;
  const int count = GetPatrollingDataCount();
  for (int i = _movementType == MovementType::Loop ? 0 : 1; i < count; ++i)
    Lines::Line(_patrollingDataList[(i + count - 1) % count].Transform->GetPosition(),
                _patrollingDataList[i].Transform->GetPosition());
}

DESCRIBE(ZoziduriDivePatrollingAnimationController, FIELDS(_movementController, _animationController, _speedFactor))

void ZoziduriDivePatrollingAnimationController::OnEnabled() {
  _movementController->OnCurrentStateChanged.AddListener({this, &ZoziduriDivePatrollingAnimationController::ShowState});
  _movementController->OnIsWatingInPatrol.AddListener({this, &ZoziduriDivePatrollingAnimationController::ShowStanding});
  _movementController->OnMove.AddListener({this, &ZoziduriDivePatrollingAnimationController::ShowSpeed});
  ShowState(_movementController->GetCurrentState());
}

void ZoziduriDivePatrollingAnimationController::OnDisabled() {
  if (!_movementController) return;
  _movementController->OnCurrentStateChanged.RemoveListener(
      {this, &ZoziduriDivePatrollingAnimationController::ShowState});
  _movementController->OnIsWatingInPatrol.RemoveListener(
      {this, &ZoziduriDivePatrollingAnimationController::ShowStanding});
  _movementController->OnMove.RemoveListener({this, &ZoziduriDivePatrollingAnimationController::ShowSpeed});
}

void ZoziduriDivePatrollingAnimationController::ShowState(ZoziduriDivePatrollingMovementController::StateType state) {
  using enum ZoziduriDivePatrollingMovementController::StateType;
  if (state != Dead) return ShowStanding(state == Stopped);
  if (_animationController->Animator) _animationController->Animator->SetEnabled(false);
}
