/*
 * Moves things along a line: one component walks to and fro by coroutine, the other movers work on
 * a 2D body and are driven from outside. OnEnabled fixes the line and starts CRT, which runs one
 * WalkCRT for each direction; Stop, a new enabling or the game over event ends it. The walk turns
 * the object along its own line, so the line and the first rotation are remembered in _right and
 * _placed.
 */
#include "ZidFramework/Components/Patrol.h"

#include "Engine/Physics/Rigidbody.h"
#include "Engine/Physics2D/Rigidbody2D.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Components/ComponentHelpers.h"
#include "ZidFramework/Core/GameplayManager.h"

using namespace engine;

DESCRIBE(LocalRightPatrolMovementController,
         FIELDS(_myRigidbody, _transform, _useTransform, _initialX, _minX, _maxX, _speed, _stopOnWin, _pauseDelay,
                _useFixedUpdateWait, _cacheInitialX),
         OPERATIONS(Stop, SetPosition))

void LocalRightPatrolMovementController::OnReset() {
  FillOwn(*this, _myRigidbody);
  FillOwn(*this, _transform);
}

void LocalRightPatrolMovementController::OnEnabled() {
  // Its last walk may have turned it along its line, which stays the same then.
  if (std::abs(Dot(_transform->GetForward(), _right)) < 0.999f) {
    _right = _transform->GetRight();
    _placed = _transform->GetLocalRotation();
  }
  // Paired with the removal in OnDisabled, which checks first whether the listener was added at
  // all.
  if (_stopOnWin && GameplayManager::Instance)
    GameplayManager::Instance->OnGameOver.AddListener({this, &Self::OnGameOver});
  // Only the length of the first walk depends on _initialX; the object isn't moved there.
  if (_cacheInitialX) _initialX = _transform->GetPosition().x;
  Stop();  // switched off alone, it went on
  StartRoutine(CRT());
}

void LocalRightPatrolMovementController::OnDisabled() {
  const SafeEvent<int>::Listener listener{this, &Self::OnGameOver};
  const Ref<GameplayManager> manager = GameplayManager::Instance.GetStored();
  if (manager && manager->OnGameOver.HasListener(listener)) manager->OnGameOver.RemoveListener(listener);
  // Disabled alone, the component keeps its line. With the whole object off, the rotation is put
  // back, because the next enabling reads the right axis from it, and a walking object has that
  // axis across its line.
  if (IsOnActiveObject() || !_transform) return;
  _transform->SetLocalRotation(_placed);  // whoever takes it from a pool turns it to a new line
  _right = {};
}

void LocalRightPatrolMovementController::Stop() { StopRoutines("CRT"); }

void LocalRightPatrolMovementController::SetPosition(const Vector3& position) {
  if (_useTransform) {
    _transform->SetPosition(position);
  } else {
    _myRigidbody->MovePosition(position);
  }
}

Routine LocalRightPatrolMovementController::CRT() {
  // With ends at -2 and 2 and a start of 0 it goes 2 units out, 4 back, and from then on 4 each
  // way.
  for (float x = _initialX;; x = _minX) {
    const long long frame = Time::Frame;
    co_await WalkCRT(_right, _maxX - x);
    co_await WalkCRT(-_right, _maxX - _minX);
    // An unchanged frame means neither walk waited, as with equal ends and no pause. Without this
    // wait the loop would not give control back.
    if (frame == Time::Frame) co_await NextFrame();  // there was no way to go
  }
}

Routine LocalRightPatrolMovementController::WalkCRT(Vector3 heading, float length) {
  const Quaternion rotation = Quaternion::LookRotation(heading);
  _myRigidbody->SetRotation(rotation);
  _transform->SetRotation(rotation);
  const Vector3 start = _myRigidbody->GetNextPosition();  // it may still be on its way to the last end
  const Vector3 end = start + heading * length;
  const float duration = length / _speed;
  for (float t = 0; t < duration; t += Time::Step) {
    SetPosition(Lerp(start, end, t / duration));
    co_await (_useFixedUpdateWait ? NextPhysicsStep() : NextFrame());
  }
  // The loop stops short of the full duration, so the end is set exactly. The next walk begins
  // from here, and any shortfall would add up from walk to walk.
  SetPosition(end);
  if (_pauseDelay > 0) co_await Seconds(_pauseDelay);
}

// -------------------------------------------------------------------------------------------------------- in the plane

DESCRIBE(Movement2DBase, FIELDS(RB), OPERATIONS(CustomUpdate, MoveTo))

void Movement2DBase::OnReset() { FillOwn(*this, RB); }
void Movement2DBase::OnCreated() { InitialPosition = Vector3(RB->GetPosition()); }
// The two events belong to this jump only; CustomUpdate moves the body without them.
void Movement2DBase::MoveTo(const Vector3& position) {
  OnBeforeMove.Invoke();
  RB->SetPosition(Vector2(position));
  OnAfterMove.Invoke();
}

DESCRIBE(Movement2DAxisStraightWrap, FIELDS(Limits, MovementAxis, Speed))

void Movement2DAxisStraightWrap::CustomUpdate(float deltaTime) {
  // MovementAxis has to be of length 1, both for Speed to be in units per second and for the dot
  // product below to be a distance along it.
  Vector2 next = RB->GetPosition() + MovementAxis * (Speed * deltaTime);
  const float beyond = Dot(next, MovementAxis) - Limits.y;
  if (beyond > 0) next -= MovementAxis * (Limits.y - Limits.x - beyond);
  RB->MovePosition(next);
}
