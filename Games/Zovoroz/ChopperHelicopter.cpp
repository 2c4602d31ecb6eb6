/*
 * Flies a physics-driven helicopter by keeping goals apart from motion. Each stick call turns the
 * input into a goal velocity, and in free flight into goal tilts as well; frames then ease the
 * tilts and spin the propellers, while physics steps push and turn the body towards those goals.
 * Pads hand themselves to the mover as it enters them, which changes what the stick does while it
 * is slow. The player mover creates the helicopter, passes the controls on to it and destroys it,
 * and ignores controls while there is none.
 */
#include "Games/Zovoroz/ChopperHelicopter.h"

#include "Engine/Physics/Collider.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

DESCRIBE(ChopperImportantZoneTrigger, FIELDS(IsLandingTrigger))
DESCRIBE(ChopperHelicopterMover,
         FIELDS(_maxChopperSpeed, _maxRiseChopperSpeed, _rotationSpeed, _maxXRotation, _maxZRotation,
                _rotationLerpSpeed, _xzRotationSpeed, _accelerationTime, _derotationLerpSpeed,
                _maximumHorizontalSpeedToLand, _mainPropellerTransform, _sidePropellerTransform, _goalPropelerSpeed,
                _startupTime, _startsInAir),
         OPERATIONS(SetControlsVector, SetRotationFactor, Drop, StopChopper))
DESCRIBE(ChopperPlayerMover, FIELDS(_cameraController), OPERATIONS(SetControlsVector, SetRotationFactor))

namespace {

// Null for a collider whose object isn't tagged as the player, so callers test the result before
// using it.
Ref<ChopperHelicopterMover> HelicopterOf(const Collider& collider) {
  return collider.GetObject().Tag == "Player" ? OwnerOf<ChopperHelicopterMover>(collider) : nullptr;
}

// A smaller goal pulls the angle in at once.
float TiltTowards(float angle, float goal, float step) {
  // With a step of 2, an angle of 0 goes to 2 on its way to a goal of 20. Back from 20 to a goal
  // of 5 it would go to 18, but the clamp to -5..5 makes it 5 at once, and a goal of 0 levels it
  // in one call.
  return Clamp(MoveTowards(angle, goal, step), -std::abs(goal), std::abs(goal));
}

}  // namespace

void ChopperImportantZoneTrigger::OnTriggerEnter(Collider& other) {
  LogInfo(other.GetObject().Name);
  if (const auto helicopter = HelicopterOf(other)) helicopter->SetCurrentZoneTrigger(this);
}

void ChopperImportantZoneTrigger::OnTriggerExit(Collider& other) {
  LogInfo(other.GetObject().Name);
  const auto helicopter = HelicopterOf(other);
  if (!helicopter) return;
  if (IsLandingTrigger) {
    helicopter->SetCurrentZoneTrigger(nullptr);
  } else {
    Destroy(&GetObject());
  }
}

void ChopperHelicopterMover::OnCreated() {
  _rigidbody = Find<Rigidbody>();
  // Zero marks a parked helicopter, which SteerOverPad must spin up before it may climb; one that
  // starts in the air skips that.
  _currentPropelerSpeed = _startsInAir ? _goalPropelerSpeed : 0;
  if (_maxChopperSpeed <= 0 || _accelerationTime <= 0)
    LogError(GetObject().Name, " needs a speed and a time to reach it");
}

void ChopperHelicopterMover::SetControlsVector(const Vector3& stick) {
  // The goal velocity is chosen only through this call, so it stays in force until the next one,
  // even if a pad is entered or left meanwhile.
  _controlsVector = Vector2(ClampLength(stick, 1));
  // Height is masked out, so climbing quickly over a pad doesn't count as flying past it.
  const bool isSlow = MaskVector(_rigidbody->GetVelocity()).Length() <= _maximumHorizontalSpeedToLand;
  if (_currentZoneTrigger && isSlow) return SteerOverPad();
  SteerFreely();
}

void ChopperHelicopterMover::SteerOverPad() {
  if (_currentZoneTrigger->IsLandingTrigger) {
    // Only a backward stick counts here: y of -0.5 with a rise speed of 4 sinks at 2, while a
    // forward one gives 0. The goal has no sideways part, so the helicopter also brakes over the
    // pad.
    _velocityVector = Vector3::Up * (std::min(_controlsVector.y, 0.f) * _maxRiseChopperSpeed);
  } else if (_currentPropelerSpeed == _goalPropelerSpeed) {
    // The comparison is exact, so the stick lifts nothing until the propellers have reached their
    // full goal speed.
    _velocityVector = Vector3::Up * (_controlsVector.y * _maxRiseChopperSpeed);
  } else if (_currentPropelerSpeed == 0 && !_isSpinningUp) {
    // The speed may still be 0 on the calls just after the start, so the flag keeps them from
    // starting a second routine.
    StartRoutine(ChangePropellerRotation(true));
  }
}

void ChopperHelicopterMover::SteerFreely() {
  // Both directions are flattened first, or the pitch of the body would turn forward flight into a
  // climb or a dive.
  const Vector3 way = MaskVector(GetTransform().GetForward()) * _controlsVector.y +
                      MaskVector(GetTransform().GetRight()) * _controlsVector.x;
  _velocityVector = way.Normalized() * _maxChopperSpeed;
  // Tilt follows the deflection although speed doesn't: half forward with a limit of 20 degrees
  // pitches by 10, yet flies at full speed.
  _currentXRotationGoal = _controlsVector.y * _maxXRotation;
  _currentZRotationGoal = -_controlsVector.x * _maxZRotation;
}

void ChopperHelicopterMover::OnFrame() {
  const float spin = _currentPropelerSpeed * Time::Step, tilt = _xzRotationSpeed * Time::Step;
  _mainPropellerTransform->SetLocalEuler(_mainPropellerTransform->GetLocalEuler() + Vector3::Up * spin);
  _sidePropellerTransform->SetLocalEuler(_sidePropellerTransform->GetLocalEuler() + Vector3::Forward * spin);
  _currentXRotation = TiltTowards(_currentXRotation, _currentXRotationGoal, tilt);
  _currentZRotation = TiltTowards(_currentZRotation, _currentZRotationGoal, tilt);
}

void ChopperHelicopterMover::OnPhysicsStep() {
  Rigidbody& body = *_rigidbody;
  body.AddForce(CalculateForceForMovement(body.GetVelocity(), _velocityVector));
  const Vector3 spin = body.GetAngularVelocity();
  // Yaw is set outright rather than pushed, so it starts and stops with the factor; the spin about
  // the other two axes is left to physics.
  body.SetAngularVelocity({spin.x, _rotationFactor * _rotationSpeed * Radians, spin.z});
  // The goal keeps the body's present yaw, so that easing the tilt doesn't work against the
  // turning set above.
  const Quaternion tilted = Quaternion::Euler(_currentXRotation, body.GetRotation().GetEuler().y, _currentZRotation);
  const float pace = _controlsVector == Vector2() ? _derotationLerpSpeed : _rotationLerpSpeed;
  body.MoveRotation(Nlerp(body.GetRotation(), tilted, pace * Time::Step));
}

// The time allowed shrinks with the difference, which keeps the acceleration constant. With a top
// speed of 10 and 2 seconds to reach it, going from 0 to 10 takes 2 seconds and from 8 to 10 takes
// 0.4, both at 5 per second squared. No difference, or no top speed, gives no force and avoids
// dividing by zero.
Vector3 ChopperHelicopterMover::CalculateForceForMovement(const Vector3& currentSpeed, const Vector3& goalSpeed) const {
  const Vector3 difference = goalSpeed - currentSpeed;
  const float seconds = _maxChopperSpeed > 0 ? _accelerationTime * difference.Length() / _maxChopperSpeed : 0;
  // Never faster than in one step: it would swing about its goal, and creep away from where it hovers.
  return seconds > 0 ? difference * (_rigidbody->Mass / std::max(seconds, Time::PhysicsStep)) : Vector3();
}

Routine ChopperHelicopterMover::ChangePropellerRotation(bool isStart) {
  _isSpinningUp = isStart;
  co_await Glide(_startupTime, [&](float t) { _currentPropelerSpeed = _goalPropelerSpeed * (isStart ? t : 1 - t); });
  _isSpinningUp = false;
}

void ChopperHelicopterMover::Drop() {
  _rigidbody->UseGravity = true;
  StartRoutine(ChangePropellerRotation(false));
}

void ChopperPlayerMover::CreateChopper(const Transform& spawnPoint, const Ref<SceneObject>& chopperToSpawn) {
  // Made in its place, or the camera would begin where the template stands.
  _currentChopper = ThisLevel::Spawn<ChopperHelicopterMover>(chopperToSpawn, spawnPoint.GetPosition(),
                                                             chopperToSpawn->GetTransform().GetRotation());
  // Uses the body that OnCreated looks up, so the helicopter must have been created fully by now.
  _currentChopper->SetStartPosition(spawnPoint.GetPosition());
  _cameraController->SetTarget(&_currentChopper->GetTransform());
}

void ChopperPlayerMover::DropChopper() {
  // The camera lets go first, so it doesn't follow the fall. The helicopter itself is kept until
  // DestroyChopper.
  _cameraController->SetTarget(nullptr);
  if (_currentChopper) _currentChopper->Drop();
}

void ChopperPlayerMover::DestroyChopper() {
  // The reference is emptied before the object goes, so a second call finds nothing to destroy.
  if (const auto chopper = std::exchange(_currentChopper, nullptr)) Destroy(&chopper->GetObject());
}

void ChopperPlayerMover::SetControlsVector(const Vector3& stick) {
  if (_currentChopper) _currentChopper->SetControlsVector(stick);
}

void ChopperPlayerMover::SetRotationFactor(float value) {
  if (_currentChopper) _currentChopper->SetRotationFactor(value);
}
