/*
 * Carries the player along a path and shows its motion. In physics steps the roll controller
 * advances a distance, looks up the point there and steers x on its own; in late frames it turns
 * along the tangent and passes speed and lean to the view controller, which spins and bends the
 * figure. SetRamp resets the distance, so a starting offset has to be set after it.
 */
#include "Games/RozoVaduZove/RozoVaduZovePlayer.h"

#include "Engine/Scene/Time.h"
#include "Games/RozoVaduZove/RozoVaduZovePaths.h"

using namespace engine;

DESCRIBE(RozoVaduZovePlayerViewController,
         FIELDS(Animator, RotatingObject, RollRotationSpeed, BendAnimationObject, BendAngleRange))

void RozoVaduZovePlayerViewController::SetIsRotating(bool value) {
  // A repeated value must not restart a spin that is under way.
  if (std::exchange(_isRotating, value) == value) return;
  _rotation = _originalRotatingObjectRotation;
  if (!value) RotatingObject->SetLocalRotation(_rotation);
}

void RozoVaduZovePlayerViewController::SetAnimState(AnimationState state) {
  if (std::exchange(_animationState, state) == state) return;
  // The enum values double as indices into the names, so both must keep the same order. Undefined
  // is -1 and matches none, which clears them all.
  for (int i = 0; i < std::ssize(AnimParamsStates); ++i)
    Animator->SetBool(AnimParamsStates[i], i == static_cast<int>(state));
}

void RozoVaduZovePlayerViewController::SetBendAmount(float value) {
  Animator->SetFloat(AnimParamBend, value);
  const Vector3 euler = BendAnimationObject->GetLocalEuler();
  // Maps -1 to 1 onto the range: with -45 to 45, a value of 0.5 gives 22.5 degrees.
  BendAnimationObject->SetLocalEuler({euler.x, euler.y, Lerp(BendAngleRange.x, BendAngleRange.y, value * 0.5f + 0.5f)});
}

void RozoVaduZovePlayerViewController::OnLateFrame() {
  if (!_isRotating) return;
  _rotation = _rotation * Quaternion::Euler(Time::Step * RollRotationSpeed * _speedFactor, 0, 0);
  RotatingObject->SetLocalRotation(_rotation);
}

DESCRIBE(RozoVaduZovePlayerControllerRoll, FIELDS(Rigidbody, MovementRangeX, MovementSpeedX, RampSpeedMax,
                                                  RampSpeedAcceleration, ViewController, BendSpeed, Speed))

void RozoVaduZovePlayerControllerRoll::SetRamp(const Ref<RozoVaduZoveLevelPathBase>& ramp) {
  _ramp = ramp;
  _distanceAlongRamp = 0;
}

void RozoVaduZovePlayerControllerRoll::SetTargetXPosition(float value) {
  _targetXPosition = Lerp(MovementRangeX.x, MovementRangeX.y, value * 0.5f + 0.5f);
}

void RozoVaduZovePlayerControllerRoll::OnPhysicsStep() {
  Vector3 position = Rigidbody->GetNextPosition();  // the dive moves it between steps
  const float x = position.x;
  if (_ramp) {
    // The cap holds only for the speed gained here; a speed already above the maximum is left
    // alone.
    if (Speed < RampSpeedMax) Speed = std::min(Speed + Time::Step * RampSpeedAcceleration, RampSpeedMax);
    _distanceAlongRamp += Speed * Time::Step;
    position = _ramp->SamplePosition(_distanceAlongRamp);
  }
  // Within a centimetre counts as arrived, so the lean does not flicker from side to side around
  // the target.
  _targetBend = std::abs(_targetXPosition - x) < 0.01f ? 0 : Sign(_targetXPosition - x);
  position.x = _targetBend == 0 ? x : MoveTowards(x, _targetXPosition, Time::Step * MovementSpeedX);
  Rigidbody->MovePosition(position);
}

void RozoVaduZovePlayerControllerRoll::OnLateFrame() {
  if (_ramp) GetTransform().SetRotation(Quaternion::LookRotation(_ramp->SampleTangent(_distanceAlongRamp)));
  // Goes above 1 when the speed exceeds the maximum.
  ViewController->SetSpeedFactor(RampSpeedMax > 0 ? Speed / RampSpeedMax : 0);
  _currentBend = MoveTowards(_currentBend, _targetBend, Time::Step * BendSpeed);
  ViewController->SetBendAmount(_currentBend);
}
