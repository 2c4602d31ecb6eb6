/*
 * Tracks the player along z past a lever and then a ramp, and ends the game for a player who runs
 * into the trigger. Step gets the player's position from the base class, moves only forward
 * through its states, and tells the player when the warning range begins and ends. Raise doesn't
 * depend on those states: called from outside, it opens the way and turns both parts.
 */
#include "Games/ZizivozoVid/ZizivozoVidBlockade.h"

#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

DESCRIBE(ZizivozoVidBlockadeController,
         FIELDS(_zRangeBeforeLever, _zRangeBeforeRamp, _isLeverLeft, _leverRotateTransform, _leverRotationTime,
                _leverRotationCurve, _leverStartRotation, _leverEndRotation, _rampRotateTransform, _collider,
                _rampRotationTime, _rampRotationCurve, _rampStartRotation, _rampEndRotation, OnRaiseStart),
         OPERATIONS(Raise))

void ZizivozoVidBlockadeController::OnCreated() {
  _leverZ = _leverRotateTransform->GetPosition().z;
  _rampZ = _rampRotateTransform->GetPosition().z;
}

// With the lever at z 40 and the ramp at 50, the default ranges give entry at 30 and exit from 45,
// the latter repeated in each step until the player is past 50.
void ZizivozoVidBlockadeController::Step(const Vector3& player) {
  if (_currentState == StateType::WaitingForPlayer) {
    if (player.z < _leverZ - _zRangeBeforeLever) return;
    _player->NotifyBlockadeEnterRange(_isLeverLeft);
    _currentState = StateType::PlayerInRange;
  } else if (_currentState == StateType::PlayerInRange) {
    if (player.z >= _rampZ - _zRangeBeforeRamp) _player->NotifyBlockadeExitRange();
    if (player.z <= _rampZ) return;
    _currentState = StateType::Done;
    SetEnabled(false);
  }
}

void ZizivozoVidBlockadeController::Raise() {
  // The glides outlive this call, so the inner lambda copies the part, the curve and both angles.
  const auto turn = [this](Ref<Transform> part, float seconds, const Curve& curve, Vector3 from, Vector3 to) {
    StartRoutine(Glide(seconds, [=](float t) { part->SetEuler(Lerp(from, to, curve.Evaluate(t))); }));
  };
  // Off at once, so the way is free before the ramp has finished turning.
  _collider->SetEnabled(false);
  turn(_rampRotateTransform, _rampRotationTime, _rampRotationCurve, _rampStartRotation, _rampEndRotation);
  turn(_leverRotateTransform, _leverRotationTime, _leverRotationCurve, _leverStartRotation, _leverEndRotation);
  OnRaiseStart.Invoke();
}

void ZizivozoVidBlockadeController::OnTriggerEnter(Collider& other) {
  const auto player = OwnerOf<ZizivozoVidPlayerController>(other);
  if (!player) return;
  player->GetHealthEntityController()->Die();
  player->GameOver();
}
