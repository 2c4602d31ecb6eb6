/*
 * Runs a guard as a state machine that is stepped with the physics. Patrolling and Returning
 * follow the route kept by the base class, and seeing the creature leads through RotatingToChase
 * to Chasing. Losing it starts the LookAround routine, which ends in a new chase or in the walk
 * back to the route. Contact and absorption come from outside through NotifyEnterWithPlayer and
 * StartBeingAbsorbed, which stop that routine so that it can't overwrite their state.
 */
#include "Games/VuvavodOro/VuvavodOroEnemy.h"

#include "Engine/Physics/Physics.h"
#include "Engine/Platform/Log.h"
#include "Engine/Scene/Scene.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/OverTime.h"

using namespace engine;

DESCRIBE(VuvavodOroEnemy,
         FIELDS(ChaseConeTransform, WalkSpeed, RunSpeed, PlayerLayerMask, ChaseRunDistance, ChaseWalkDistance,
                ChaseAngle, MaxRotateDegreesDelta, StopChasingPlayerOutsideCone, _absorbTime, _absorbStartEndScale,
                _absorbCurve, _objectsToDisableOnAbsorbList, _isLoopOrPingPong, _patrollingDataList,
                _isPatrollingForward, OnStop, OnPunch),
         OPERATIONS(Die))

void VuvavodOroEnemy::OnFirstFrame() {
  FindPlayer();
  BeginRoute(GetRoute());
  // The field holds this value by default; setting it again tells the listeners.
  SetCurrentState(StateType::Patrolling);
}

// Runs once, so the creature has to exist by the guard's first frame. Without it the guard just
// patrols, as IsPlayerInCone then returns false.
void VuvavodOroEnemy::FindPlayer() {
  if (const Ref<SceneObject> player = FindObjectWithTag("Player"))
    _playerController = player->Find<VuvavodOroPlayerController>();
  if (!_playerController) return LogError(GetObject().Name, " finds no creature tagged Player");
  _playerController->OnIsHiddenChanged.AddListener({this, &Self::OnIsPlayerHiddenChanged});
}

// Listeners hear of each call, even when the state is the same, and find the new state already in
// place.
void VuvavodOroEnemy::SetCurrentState(StateType state) {
  _currentState = state;
  OnCurrentStateChanged.Invoke(state);
}

// A finished game comes before all else. LookingAround has no branch here, because its routine
// does the turning and looks for the creature only at its end.
void VuvavodOroEnemy::OnPhysicsStep() {
  using enum StateType;
  if (GameplayManager::Instance->IsGameStateFinished()) {
    if (_currentState != PunchStopped && _currentState != Stopped) SetCurrentState(Stopped);
  } else if (IsChasing()) {
    if (StopChasingPlayerOutsideCone && !IsPlayerInCone()) {
      StartLookingAround();
    } else {
      Chase();
    }
  } else if (_currentState == Idle || _currentState == Returning || _currentState == Patrolling) {
    if (IsPlayerInCone()) return SetCurrentState(RotatingToChase);
    if (_currentState != Idle) Patrol();
  }
}

// The limit holds for each call, not for a second: at 5 degrees, a quarter turn takes 18 calls.
bool VuvavodOroEnemy::TurnTowards(const Quaternion& rotation) {
  RootTransform->SetRotation(RotateTowards(RootTransform->GetRotation(), rotation, MaxRotateDegreesDelta));
  return Angle(RootTransform->GetRotation(), rotation) < 0.00001f;
}

void VuvavodOroEnemy::Walk(const Vector3& point, const Vector3& facing, float speed) {
  TurnTowards(Quaternion::LookRotation(facing));
  RootTransform->SetPosition(MoveTowards(RootTransform->GetPosition(), point, speed * Time::Step));
  OnMove.Invoke(speed);
}

// ----------------------------------------------------------------------------------------------------------- the route

void VuvavodOroEnemy::Patrol() {
  // A Returning guard skips the standing and walks straight to its point.
  if (_currentState == StateType::Patrolling && IsStanding()) return Stand();
  const Vector3 goal = GetGoal().GetPosition(), way = goal - RootTransform->GetPosition();
  // Walk can land right on the goal, so arrival is noticed in the step after. The margin also
  // keeps a zero way out of LookRotation.
  if (way.Length() >= 0.01f) return Walk(goal, way, WalkSpeed);

  OnMove.Invoke(0);
  if (_currentState == StateType::Returning) SetCurrentState(StateType::Patrolling);
  PrepareTurn();
  AssignNextPatrolData();
}

// ----------------------------------------------------------------------------------------------------------- the chase

bool VuvavodOroEnemy::IsPlayerInCone() {
  if (!_playerController || _playerController->IsHidden()) return false;
  const Vector3 eye = ChaseConeTransform->GetPosition();
  // Only the count matters, so one slot is enough. Whatever collider the mask lets through counts
  // as the creature being near.
  if (Physics::OverlapSphereInto(_resultColliders, eye, ChaseWalkDistance, PlayerLayerMask, Triggers::Include) == 0)
    return false;
  // Measured to either side, so 120 covers 240 degrees in all. No ray is cast, so walls don't
  // block the view.
  return Angle(_playerController->MainRigidbody->GetPosition() - eye, RootTransform->GetForward()) <= ChaseAngle;
}

void VuvavodOroEnemy::Chase() {
  if (!_playerController) return;
  Vector3 point = _playerController->MainRigidbody->GetPosition();
  point.y = RootTransform->GetPosition().y;
  // The way starts at the eye, so its height adds to the distance: an eye 1.5 m above a point 2 m
  // off is 2.5 m away, and with a ChaseRunDistance of 2 the guard still walks.
  const Vector3 way = point - ChaseConeTransform->GetPosition();
  if (_currentState == StateType::Chasing) {
    Walk(point, way, way.Length() <= ChaseRunDistance ? RunSpeed : WalkSpeed);
  } else if (TurnTowards(Quaternion::LookRotation(way))) {
    SetCurrentState(StateType::Chasing);
  }
}

// Hiding and reappearing both end a chase, since isHidden isn't read.
void VuvavodOroEnemy::OnIsPlayerHiddenChanged(bool isHidden) {
  if (IsChasing()) StartLookingAround();
}

void VuvavodOroEnemy::StartLookingAround() {
  // Once this is set IsChasing is false, so another change of hiding can't start a second routine.
  SetCurrentState(StateType::LookingAround);
  StartRoutine(LookAround());
}

Routine VuvavodOroEnemy::LookAround() {
  // Degrees from where the guard faced at the start, not from the turn before: from -60 to 60 is a
  // turn of 120. The leading 0 is reached at once and just gives a pause of half a second.
  static constexpr float kTurns[] = {0, -60, 60, 0};
  const Quaternion ahead = RootTransform->GetRotation();
  for (const float turn : kTurns) {
    const Quaternion target = ahead * Quaternion::Euler(0, turn, 0);
    while (Angle(RootTransform->GetRotation(), target) >= 0.00001f) {
      if (Time::Step > 0) TurnTowards(target);  // frames go on in a pause
      co_await NextFrame();
    }
    co_await Seconds(0.5f);
  }
  RootTransform->SetRotation(ahead);
  if (IsPlayerInCone()) {
    SetCurrentState(StateType::RotatingToChase);
  } else {
    SetCurrentState(StateType::Returning);
    // The chase may have ended far from the old goal, so the route is taken up again at its
    // nearest point.
    AssignClosestPatrolData();
  }
}

// ------------------------------------------------------------------------------------------------------- the encounter

void VuvavodOroEnemy::NotifyEnterWithPlayer() {
  StopRoutines("LookAround");
  SetCurrentState(StateType::PunchStopped);
  OnPunch.Invoke();
  OnStop.Invoke();
}

void VuvavodOroEnemy::StartBeingAbsorbed(const Ref<Transform>& absorbTransform) {
  // A repeated call must not restart the routine.
  if (_currentState == StateType::BeingAbsorbed) return;
  SetCurrentState(StateType::BeingAbsorbed);
  StopAllRoutines();
  StartRoutine(AbsorbCRT(absorbTransform));
}

// The reference is taken by value, so the routine holds its own copy while it is suspended.
Routine VuvavodOroEnemy::AbsorbCRT(Ref<Transform> absorbTransform) {
  for (const Ref<SceneObject>& object : _objectsToDisableOnAbsorbList)
    if (object) object->SetActive(false);
  const Vector3 start = RootTransform->GetPosition();
  co_await OverTime(_absorbTime, [&](float t) {
    const float scale = Lerp(_absorbStartEndScale.x, _absorbStartEndScale.y, _absorbCurve.Evaluate(t));
    const Vector3 creature = absorbTransform->GetPosition();
    RootTransform->SetLocalScale(Vector3::One * scale);
    RootTransform->SetPosition(Lerp(start, creature, scale));
    RootTransform->SetRotation(Quaternion::LookRotation(RootTransform->GetPosition() - creature));
  });
  RootTransform->SetLocalScale(Vector3::One * _absorbStartEndScale.y);
  Die();
}

void VuvavodOroEnemy::Die() { Destroy(&GetObject()); }

DESCRIBE(VuvavodOroEnemy::PatrollingData, FIELDS(Transform, WaitTime))
