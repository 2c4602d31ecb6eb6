/*
 * Moves one character of the pair and plays its animations. Physics steps carry it forwards while
 * it runs, and drags shift it sideways, which also weaves its figure along z. Each change of state
 * goes through SetCurrentState, whose event drives the animation controller.
 */
#include "Games/DizoriRuz/DizoriRuzCharacter.h"

#include "Engine/Scene/Time.h"
#include "ZidFramework/Core/FillOwn.h"

using namespace engine;

DESCRIBE(DizoriRuzCharacterController,
         FIELDS(_rigidbody, _transform, _zOffsetTransform, _cameraTargetTransform, _speed, _moveFactor, _xRange,
                _currentState, _zOffset, _xNormalizedThresholdToChangeCurve, _zCurveList, _zCurveCurrentIndex,
                OnSetVisualActive),
         OPERATIONS(Move, Die, Stop, StartRunning, ResetZOffset, SetVisualActive))

void DizoriRuzCharacterController::OnReset() {
  FillOwn(*this, _rigidbody);
  FillOwn(*this, _transform);
  FillOwn(*this, _cameraTargetTransform);
}

void DizoriRuzCharacterController::SetCurrentState(State state) {
  // Stored before the event, so that listeners who ask for the state get the new one.
  _currentState = state;
  OnCurrentStateChanged.Invoke(this, state);
}

void DizoriRuzCharacterController::OnPhysicsStep() {
  if (_currentState == State::Running)
    _rigidbody->MovePosition(_rigidbody->GetNextPosition() + Vector3::Forward * (_speed * Time::Step));
}

void DizoriRuzCharacterController::Move(float deltaX) {
  // Both this and OnPhysicsStep build on the pending position; from the current one, either would
  // undo what the other has just asked for.
  Vector3 position = _rigidbody->GetNextPosition();
  // In a range of -2 to 2, a drag of 0.5 from x = 1.8 with a factor of 1 ends at 2, not 2.3, and
  // gives Weave a share of 1.
  position.x = Clamp(position.x + _moveFactor * deltaX, _xRange.x, _xRange.y);
  _rigidbody->MovePosition(position);
  Weave(InverseLerp(_xRange.x, _xRange.y, position.x));
}

void DizoriRuzCharacterController::Weave(float share) {
  if (_zCurveList.empty()) return;
  const int count = static_cast<int>(_zCurveList.size());
  SetZOffset(_zOffset * _zCurveList[std::clamp(_zCurveCurrentIndex, 0, count - 1)].Evaluate(share));
  const auto [from, to] = _xNormalizedThresholdToChangeCurve;
  if (share > from && share < to) _didReachInnerThreshold = true;
  // With thresholds of 0.25 and 0.75, being at 0.5 sets the flag and reaching 0.8 takes the next
  // curve, once. A single jump from 0.2 to 0.8 leaves the flag unset and keeps the curve. The new
  // curve counts from the next move, so the figure jumps if the two differ there.
  if ((share < from || share > to) && std::exchange(_didReachInnerThreshold, false))
    _zCurveCurrentIndex = (_zCurveCurrentIndex + 1) % count;
}

void DizoriRuzCharacterController::SetZOffset(float z) {
  if (!_zOffsetTransform) return;
  const Vector3 place = _zOffsetTransform->GetLocalPosition();
  _zOffsetTransform->SetLocalPosition({place.x, place.y, z});
}

void DizoriRuzCharacterController::Stop(bool isWon) {
  if (_currentState == State::Running) SetCurrentState(isWon ? State::Won : State::Lost);
}

void DizoriRuzCharacterController::Die() {
  // A second hit must not raise OnDie again. The state changes before that event, because its
  // listener asks both characters whether they are dead.
  if (IsDead()) return;
  SetCurrentState(State::Dead);
  OnDie.Invoke();
}

void DizoriRuzCharacterController::SetVisualActive(bool value) {
  if (value) OnSetVisualActive.Invoke();
}

// ----------------------------------------------------------------------------------------------------------- animation

DESCRIBE(DizoriRuzCharacterAnimationController, FIELDS(_animationController, _characterController, _idleStateName,
                                                       _moveStateName, _wonStateName, _lostStateName))

void DizoriRuzCharacterAnimationController::OnEnabled() {
  _characterController->OnCurrentStateChanged.AddListener({this, &Self::Play});
  // The event tells only of later changes, so the present state is played by hand.
  Play(_characterController, _characterController->GetCurrentState());
}

void DizoriRuzCharacterAnimationController::OnDisabled() {
  if (_characterController) _characterController->OnCurrentStateChanged.RemoveListener({this, &Self::Play});
}

void DizoriRuzCharacterAnimationController::Play(Ref<DizoriRuzCharacterController> character,
                                                 DizoriRuzCharacterController::State state) {
  using enum DizoriRuzCharacterController::State;
  if (state == Idle) _animationController->ChangeState(_idleStateName);
  if (state == Running) _animationController->ChangeState(_moveStateName);
  if (state == Won) _animationController->ChangeState(_wonStateName);
  if (state == Lost) _animationController->ChangeState(_lostStateName);
}
