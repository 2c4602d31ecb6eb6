/*
 * Sends an agent along a planned path, then turns its rigidbody to the rotation asked for, with
 * events along the way. SetDestination plans and starts a walk, OnPhysicsStep watches it, and
 * Arrive or GiveUp ends it; _lastIsDone is false while a walk is under way. Besides that, the
 * start event has the path drawn, an agent's velocity is polled for changes, and a gameplay
 * behaviour adds a level's navigation data in Setup and removes it when play ends.
 */
#include "ZidFramework/Components/NavMeshEntities.h"

#include "Engine/Physics/Rigidbody.h"
#include "Engine/Platform/Log.h"
#include "Engine/Rendering/LineRenderer.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Components/ComponentHelpers.h"
#include "ZidFramework/Core/Levels.h"

using namespace engine;

DESCRIBE(NavMeshEntityController,
         FIELDS(_myRigidbody, _myNavMeshAgent, _myTransform, _useManualStop, _manualMoveStopDistance,
                _zeroVectorToTargetY, _rotationLerpSpeed, _rotationMinAngleToSet, OnStartNavigation,
                OnStartNavigationFailed, OnReachDestinationPosition, OnReachDestinationRotation, OnStop),
         OPERATIONS(Stop), OVERLOAD(SetDestination, const Ref<Transform>&), OVERLOAD(SetDestination, const Vector3&))

void NavMeshEntityController::SetupOnce() {
  // _canUpdate stays false until the first request off which a walk can start, so before that Stop
  // and OnPhysicsStep leave the agent alone.
  if (_didSetup) return;
  _canUpdate = _didSetup = true;
}

void NavMeshEntityController::SetDestination(const Ref<Transform>& target) {
  SetDestination(target->GetPosition(), target->GetRotation());
}
void NavMeshEntityController::SetDestination(const Vector3& pos) { SetDestination(pos, Quaternion::Identity); }

void NavMeshEntityController::SetDestination(const Vector3& targetPosition, const Quaternion& targetRotation) {
  NavigationAgent& agent = *_myNavMeshAgent;
  // A request refused here raises no event, not even OnStartNavigationFailed, and the earlier
  // target stays in force.
  if (!agent.IsOnGround()) {
    Log(LogLevel::Warning, "NavMeshEntityController not on NavMesh", this);
    return;
  }
  SetupOnce();
  // Comes after SetupOnce, since Stop does nothing before that. So even the very first request
  // raises OnStop.
  Stop();
  _targetPosition = targetPosition;
  _targetRotation = targetRotation;
  agent.TurnsObject = true;
  agent.IsStopped = false;
  // Counts as not walking until a path is accepted; the early returns below rely on that.
  _lastIsDone = true;
  // A way that ends before its goal is none.
  if (!agent.CalculatePath(targetPosition, _path) || _path.Status != NavigationPath::State::Complete) {
    GiveUp();
    OnStartNavigationFailed.Invoke();
    return;
  }
  // Measured straight, not along the path. With a stop distance of 0.5, a target 0.3 away and 2
  // higher is reached already when height is left out; otherwise the length is about 2.02 and it
  // walks.
  Vector3 way = targetPosition - _myTransform->GetPosition();
  if (_zeroVectorToTargetY) way.y = 0;
  if (way.Length() <= _manualMoveStopDistance) {
    Stop();
    OnReachDestinationPosition.Invoke();
    // Set in one go rather than step by step, so both arrival events come within this call and
    // OnStartNavigation isn't raised.
    _myRigidbody->SetRotation(_targetRotation);
    OnReachDestinationRotation.Invoke();
    return;
  }
  agent.SetPath(_path);
  _lastIsDone = false;
  // Raised last, because listeners read the finished path through GetPath.
  OnStartNavigation.Invoke();
}

void NavMeshEntityController::Stop() {
  if (!_canUpdate) return;
  // Off the ground only the velocity is cleared, but OnStop is raised all the same.
  if (_myNavMeshAgent->IsOnGround()) {
    _myNavMeshAgent->TurnsObject = false;
    _myNavMeshAgent->IsStopped = true;
  }
  _myNavMeshAgent->SetVelocity({});
  OnStop.Invoke();
}

void NavMeshEntityController::Arrive() {
  _lastIsDone = true;
  Stop();
  OnReachDestinationPosition.Invoke();
  // Raised here only if it faces the right way already. Otherwise RotateToTarget raises it on the
  // step that completes the turn.
  if (IsNear(_myRigidbody->GetRotation(), _targetRotation)) OnReachDestinationRotation.Invoke();
}

// It stays as it stands.
void NavMeshEntityController::GiveUp() {
  _lastIsDone = true;
  _path.Clear();
  _myNavMeshAgent->ResetPath();
  // RotateToTarget goes on running for a stopped agent; with its present rotation as the target it
  // finds nothing to turn.
  _targetRotation = _myRigidbody->GetRotation();
}

void NavMeshEntityController::OnPhysicsStep() {
  if (!_canUpdate) return;
  const NavigationAgent& agent = *_myNavMeshAgent;
  // An agent has no way any more when it is there, but also when the ground was taken from under it.
  if (!_lastIsDone && !agent.HasPath() &&
      Distance(agent.GetNextPosition(), agent.GetDestination()) > agent.StoppingDistance + 0.1f) {
    // The walk ends with OnStop and without an arrival event. The 0.1 is slack: with a stopping
    // distance of 0, an agent 0.05 short still counts as there.
    GiveUp();
    Stop();
    return;
  }
  const float left = agent.GetRemainingDistance();
  if (_useManualStop) {
    // Being stopped is what starts the turn in this mode, so a walk cut short by a call to Stop
    // turns to the target rotation too.
    if (agent.IsStopped) {
      RotateToTarget();
    } else if (!_lastIsDone && left <= _manualMoveStopDistance) {
      Arrive();
    }
    return;
  }
  // Here the agent decides: its path is worked out, little enough is left, and it has either
  // dropped the path or come to rest.
  const bool isDone = !agent.IsPathPending() && left <= agent.StoppingDistance &&
                      (!agent.HasPath() || agent.GetVelocity() == Vector3::Zero);
  if (isDone && !_lastIsDone) Arrive();
  if (isDone) RotateToTarget();
  _lastIsDone = isDone;
}

void NavMeshEntityController::RotateToTarget() {
  const Quaternion rotation = _myRigidbody->GetRotation();
  if (IsNear(rotation, _targetRotation)) return;
  // Each step turns by a share of what is left, which alone would only creep up on the target. At
  // speed 5 and steps of 0.02 s the share is 0.1: 90 degrees become 81, then 72.9, and the last
  // degree is done at once.
  const bool isAtOnce = _rotationLerpSpeed <= 0 || Angle(rotation, _targetRotation) <= _rotationMinAngleToSet;
  const Quaternion next =
      isAtOnce ? _targetRotation : Slerp(rotation, _targetRotation, Time::PhysicsStep * _rotationLerpSpeed);
  _myRigidbody->SetRotation(next);
  if (IsNear(next, _targetRotation)) OnReachDestinationRotation.Invoke();
}

DESCRIBE(NavMeshEntityPathDrawer, FIELDS(_navMeshEntityController, _lineRenderer))

void NavMeshEntityPathDrawer::OnFirstFrame() {
  _navMeshEntityController->OnStartNavigation.AddListener({this, &Self::DrawPath});
}

void NavMeshEntityPathDrawer::DrawPath() { _lineRenderer->SetPoints(_navMeshEntityController->GetPath()); }

DESCRIBE(NavMeshAgentVelocityView, FIELDS(_navMeshAgent, OnVelocityChanged, OnVelocityMagnitudeChanged))

void NavMeshAgentVelocityView::OnFirstFrame() { _lastVelocity = _navMeshAgent->GetVelocity(); }

void NavMeshAgentVelocityView::OnFrame() {
  const Vector3 velocity = _navMeshAgent->GetVelocity();
  if (IsNear(velocity, _lastVelocity)) return;
  OnVelocityChanged.Invoke(velocity);
  OnVelocityMagnitudeChanged.Invoke(velocity.Length());
  // The compared value moves on only when a change was reported, so a slow drift adds up until it
  // is large enough to report.
  _lastVelocity = velocity;
}

// ---------------------------------------------------------------------------------------------------------- the ground

DESCRIBE(NavMeshDataModel, FIELDS(NavMeshData))

DESCRIBE(NavMeshSurfaceGameplayBehaviour, FIELDS(GetNavMeshDataFromCurrentLevelData, ClearNavMeshOnStop),
         OPERATIONS(ClearNavMeshData))

void NavMeshSurfaceGameplayBehaviour::Setup() {
  Ref<NavMeshDataModel> model;
  if (!GetNavMeshDataFromCurrentLevelData) {
    model = FindInScenes<NavMeshDataModel>();
  } else if (const auto* level = LevelManager::Instance->GetLevelData<LevelDataTemplateSerializable>()) {
    model = level->Template->Find<NavMeshDataModel>();
  }
  // Without level data or a model, nothing is added and play goes on without a message.
  if (model) Navigation::Add(model->NavMeshData);
}

void NavMeshSurfaceGameplayBehaviour::Stop() {
  // This takes away all navigation data, not just what Setup added. Unsetup does so whatever the
  // flag says.
  if (ClearNavMeshOnStop) ClearNavMeshData();
}
