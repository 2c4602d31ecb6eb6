/*
 * Runs three kinds of pursuer, each a small state machine that Step advances once per physics step
 * while its health entity is alive. All wait until the player is a set distance past their start.
 * The two passers-by share the base class's tests and pacing: they approach by explicit moves,
 * then KeepPace hands them over to the moving entity's velocity, and later they leave ahead. The
 * thrown object has no part in that and steers its own body to the player.
 */
#include "Games/ZizivozoVid/ZizivozoVidChasers.h"

#include "Engine/Scene/Scene.h"
#include "ZidFramework/Core/FillOwn.h"
#include "ZidFramework/Core/OverTime.h"

using namespace engine;

DESCRIBE(ZizivozoVidChaser,
         FIELDS(_myTransform, _movingController, _healthEntityController, _playerZDistanceFrontBeforeStartApproaching,
                _approachingSpeed, _runningWithPlayerTime, _useOnBecomeInvisible, _distanceInFrontOfPlayerToDestroy))

void ZizivozoVidChaser::OnReset() {
  FillOwn(*this, _myTransform);
  FillOwn(*this, _movingController);
  FillOwn(*this, _healthEntityController);
}

// A start at z 20 and a distance of 5 give true from player z 25 on.
bool ZizivozoVidChaser::IsPassedBy(const Vector3& player) const {
  return player.z >= _myStartingZ + _playerZDistanceFrontBeforeStartApproaching;
}

// At speed 10 and a step of 0.02 seconds this is 0.2, or the whole gap if that is smaller. A
// player behind it makes the gap negative, and so gives a step back.
float ZizivozoVidChaser::GetStepTowards(const Vector3& player) const {
  return std::min(_movingController->GetCurrentSpeed() * Time::Step, player.z - GetPosition().z);
}

// Takes the player's speed once; later changes of it aren't followed. Velocity mode must be on, as
// Step doesn't move a chaser that runs along.
void ZizivozoVidChaser::KeepPace() {
  _movingController->Rotate(Quaternion::Identity);
  _movingController->SetSpeed(_player->GetMovingEntity()->GetCurrentSpeed());
  _movingController->SetVelocityMode(true);
}

// With a limit of 0 the first call is already true, which is how a passer-by that was hit leaves
// at once.
bool ZizivozoVidChaser::HasStayedLongEnough() {
  _currentRunningWithPlayerTime += Time::Step;
  return _currentRunningWithPlayerTime > _runningWithPlayerTime;
}

void ZizivozoVidChaser::GoWhenAheadOf(const Vector3& player) {
  if (!_useOnBecomeInvisible && player.z <= GetPosition().z - _distanceInFrontOfPlayerToDestroy) Destroy(&GetObject());
}

void ZizivozoVidChaser::VisibleChanged(bool value) {
  if (!value && _useOnBecomeInvisible) Destroy(&GetObject());
}

// ------------------------------------------------------------------------------------------------------------- on foot

DESCRIBE(ZizivozoVidPasserbyController,
         FIELDS(_targetXOffsetFromPlayer, _xSpeed, _approachingAcceleration, _fallingBackSpeed, _fallingBackDuration,
                _leavingSpeed, OnLeave),
         OPERATIONS(Leave))

void ZizivozoVidPasserbyController::OnCreated() {
  _myStartingX = _myTransform->GetPosition().x;
  _myStartingZ = _myTransform->GetPosition().z;
  _movingController->SetSpeed(0);
  _healthEntityController->OnCurrentHealthChanged.AddListener({this, &Self::OnHealthChanged});
}

void ZizivozoVidPasserbyController::Step(const Vector3& player) {
  if (!_healthEntityController->IsAlive()) return;
  switch (_currentState) {
    case StateType::WaitingForPlayer:
      if (!IsPassedBy(player)) break;
      _movingController->SetSpeed(_approachingSpeed);
      _currentState = StateType::Approaching;
      break;
    case StateType::Approaching:
      Approach(player);
      break;
    case StateType::RunningWithPlayer:
      if (HasStayedLongEnough()) Leave();
      break;
    case StateType::FallingBack:
      _currentFallingBackTime += Time::Step;
      if (_currentFallingBackTime < _fallingBackDuration) break;
      // The speed is still that of falling back, so Approach has to build it up: from 4 to 10 at 2
      // per second squared takes 3 seconds.
      _currentState = StateType::Approaching;
      _healthEntityController->SetCanChangeHealth(true);
      break;
    case StateType::Leaving:
      GoWhenAheadOf(player);
      break;
  }
}

void ZizivozoVidPasserbyController::Approach(const Vector3& player) {
  if (const float speed = _movingController->GetCurrentSpeed(); speed < _approachingSpeed)
    _movingController->SetSpeed(std::min(speed + _approachingAcceleration * Time::Step, _approachingSpeed));
  const Vector3 here = GetPosition();
  // The sign comes from where it started, so it keeps its side: started at x -3 with the player at
  // 0, it aims for -1.
  const float targetX = player.x + _targetXOffsetFromPlayer * Sign(_myStartingX - player.x);
  const Vector3 step(MoveTowards(here.x, targetX, _xSpeed * Time::Step) - here.x, 0, GetStepTowards(player));
  _movingController->Move(here + step, Quaternion::LookRotation(step));
  // The z step is the smaller of reach and gap, so it equals the gap just when the player is
  // caught. Sideways distance doesn't count, and isn't corrected afterwards.
  if (step.z < player.z - here.z) return;
  KeepPace();
  _currentState = StateType::RunningWithPlayer;
}

void ZizivozoVidPasserbyController::OnHealthChanged(float current, float initial) {
  const bool isChasing = _currentState == StateType::Approaching || _currentState == StateType::RunningWithPlayer;
  // A hit matters only during the chase. Death is left to the alive test in Step, and full health
  // means no hit.
  if (!isChasing || current <= 0 || current >= initial) return;
  // The limit itself is zeroed, not only the counter, so that the next stay ends in its first
  // step.
  _currentRunningWithPlayerTime = _runningWithPlayerTime = _currentFallingBackTime = 0;
  _movingController->Rotate(Quaternion::Identity);
  _movingController->SetSpeed(_fallingBackSpeed);
  _healthEntityController->SetCanChangeHealth(false);
  _currentState = StateType::FallingBack;
}

void ZizivozoVidPasserbyController::Leave() {
  // KeepPace has turned velocity mode on by the end of a stay, so the new speed alone carries it
  // ahead.
  _movingController->SetSpeed(_leavingSpeed);
  _currentState = StateType::Leaving;
  OnLeave.Invoke();
}

// -------------------------------------------------------------------------------------------------------------- rising

DESCRIBE(ZizivozoVidPasserbyUpController,
         FIELDS(_targetY, _approachingSpeedY, _leavingSpeedY, _leavingSpeedZ, _pickupTime, _pickupCurve,
                _pickupLocalPosition),
         OPERATIONS(Leave, PickUp))

void ZizivozoVidPasserbyUpController::OnFirstFrame() {
  _myStartingZ = _myTransform->GetPosition().z;
  _movingController->SetSpeed(0);
}

void ZizivozoVidPasserbyUpController::Step(const Vector3& player) {
  if (!_healthEntityController->IsAlive()) return;
  switch (_currentState) {
    case StateType::WaitingForPlayer:
      if (!IsPassedBy(player)) break;
      _movingController->SetSpeed(_approachingSpeed);
      _currentState = StateType::Approaching;
      break;
    case StateType::Approaching:
      Approach(player);
      break;
    case StateType::RunningWithPlayer:
      if (HasStayedLongEnough()) Leave();
      break;
    case StateType::Leaving:
      _movingController->Move(GetPosition() + Vector3(0, _leavingSpeedY, _leavingSpeedZ) * Time::Step,
                              Quaternion::Identity);
      GoWhenAheadOf(player);
      break;
    case StateType::PickedUp:
      break;
  }
}

void ZizivozoVidPasserbyUpController::Approach(const Vector3& player) {
  const Vector3 here = GetPosition();
  const float step = GetStepTowards(player);
  // The climb has its own pace and ends with the approach, even short of _targetY.
  const float y = MoveTowards(here.y, _targetY, _approachingSpeedY * Time::Step);
  _movingController->Move({here.x, y, here.z + step}, Quaternion::Identity);
  if (step < player.z - here.z) return;
  KeepPace();
  _currentState = StateType::RunningWithPlayer;
}

void ZizivozoVidPasserbyUpController::Leave() {
  // This has to go too, since the next physics step would otherwise set the velocity again.
  _movingController->SetVelocityMode(false);
  _movingController->GetMyRigidbody()->SetVelocity({});  // or the player's pace would add to its own
  _currentState = StateType::Leaving;
}

void ZizivozoVidPasserbyUpController::PickUp() {
  if (_currentState == StateType::PickedUp) return;
  _movingController->Stop();
  _currentState = StateType::PickedUp;
  // Parented before the routine starts, because that reads the local position as its start and
  // glides to a point given relative to the player.
  if (_player) _myTransform->SetParent(_player->GetMyTransform());
  StartRoutine(PickUpCRT());
}

Routine ZizivozoVidPasserbyUpController::PickUpCRT() {
  const Vector3 start = _myTransform->GetLocalPosition();
  co_await OverTime(_pickupTime, [&](float t) {
    const float share = _pickupCurve.Evaluate(t);
    _myTransform->SetLocalPosition(Lerp(start, _pickupLocalPosition, share));
    _myTransform->SetLocalScale(Vector3::One * (1 - share));
  });
  Destroy(&GetObject());
}

// -------------------------------------------------------------------------------------------------------------- thrown

DESCRIBE(ZizivozoVidThrownObjectController, FIELDS(_myTransform, _myRigidbody, _healthEntityController,
                                                   _zDistanceBehindPlayerToThrow, _travelYCurve, _yRange, _travelTime))

void ZizivozoVidThrownObjectController::OnReset() {
  FillOwn(*this, _myTransform);
  FillOwn(*this, _myRigidbody);
  FillOwn(*this, _healthEntityController);
}

void ZizivozoVidThrownObjectController::Step(const Vector3& player) {
  if (!_healthEntityController->IsAlive()) return;
  if (_currentState == StateType::WaitingForPlayer) {
    if (player.z >= _myStartingPosition.z + _zDistanceBehindPlayerToThrow) _currentState = StateType::Flying;
    return;
  }
  _currentFlyingTime += Time::Step;
  // Without a travel time it arrives in its first flying step, and nothing is divided by zero.
  const float share = _travelTime > 0 ? _currentFlyingTime / _travelTime : 1;
  // Aims at where the player is now, so dodging doesn't help: halfway in time, from z 0 with the
  // player at 16, it is at 8. The height is then replaced; a curve value of 0.5 gives 2.5 in the
  // default range.
  Vector3 position = Lerp(_myStartingPosition, player, share);
  position.y = Lerp(_yRange.x, _yRange.y, _travelYCurve.Evaluate(share));
  _myRigidbody->MovePosition(position);
}
