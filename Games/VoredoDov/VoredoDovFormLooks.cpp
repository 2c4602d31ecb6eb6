/*
 * Turns the forms' models and fades their materials. The rotators that follow steering only store
 * a clamped goal or spin when a velocity arrives, and OnLateFrame turns the model from that stored
 * value, so it keeps moving between calls. The cube needs no input, and the material fade runs as
 * a routine of its own.
 */
#include "Games/VoredoDov/VoredoDovFormLooks.h"

#include "ZidFramework/Play/Motions.h"

using namespace engine;

namespace VoredoDov {

namespace {

// Returns a rotation part of the way to the goal and leaves applying it to the caller: with a
// speed of 10 and a step of 0.02 s it goes a fifth of the way. The goal is a pure yaw, so pitch
// and roll ease out too.
Quaternion TurnedTowards(const Transform& transform, float yaw, float lerpSpeed) {
  return Nlerp(transform.GetRotation(), Quaternion::Euler(0, yaw, 0), lerpSpeed * Time::Step);
}

float Within(float value, float limit) { return Clamp(value, -limit, limit); }

}  // namespace

DESCRIBE(VoredoDovDefaultFormRotator, FIELDS(_maxRotation, _velocityToAngleFactor, _rotationLerpSpeed),
         OPERATIONS(ChangeRotationOnVelocity))

void VoredoDovDefaultFormRotator::ChangeRotationOnVelocity(const Vector3& velocity) {
  _goalRotation = Within(_velocityToAngleFactor * velocity.x, _maxRotation);
}

void VoredoDovDefaultFormRotator::OnLateFrame() {
  GetTransform().SetRotation(TurnedTowards(GetTransform(), _goalRotation, _rotationLerpSpeed));
}

DESCRIBE(VoredoDovCarRotator,
         FIELDS(_carWheels, _maxCarRotation, _maxCarWheelRotation, _carVelocityToAngleFactor,
                _wheelVelocityToAngleFactor, _rotationLerpSpeed),
         OPERATIONS(ChangeRotationOnVelocity))

void VoredoDovCarRotator::ChangeRotationOnVelocity(const Vector3& velocity) {
  _goalCarRotation = Within(_carVelocityToAngleFactor * velocity.x, _maxCarRotation);
  _goalWheelRotation = Within(_wheelVelocityToAngleFactor * velocity.x, _maxCarWheelRotation);
}

void VoredoDovCarRotator::OnLateFrame() {
  GetTransform().SetRotation(TurnedTowards(GetTransform(), _goalCarRotation, _rotationLerpSpeed));
  if (_carWheels.empty()) return;
  const Quaternion rotation = TurnedTowards(*_carWheels[0], _goalWheelRotation, _rotationLerpSpeed);
  // Each wheel takes the first one's result, so they stay parallel.
  for (const Ref<Transform>& wheel : _carWheels) wheel->SetRotation(rotation);
}

DESCRIBE(VoredoDovOfficeChairRotator, FIELDS(_speedToRotationFactor, _maxRotationSpeed, _speedFadeFactor),
         OPERATIONS(ChangeRotationSpeed))

void VoredoDovOfficeChairRotator::ChangeRotationSpeed(const Vector3& velocity) {
  // Adds to the spin that is left: 100 and a gain of 30 give 120 under a limit of 120.
  _currentRotationSpeed = Within(_currentRotationSpeed + _speedToRotationFactor * velocity.x, _maxRotationSpeed);
}

void VoredoDovOfficeChairRotator::OnLateFrame() {
  GetTransform().RotateWorld(Vector3::Up, _currentRotationSpeed * Time::Step);
  _currentRotationSpeed *= _speedFadeFactor;
}

DESCRIBE(VoredoDovCubeRotator, FIELDS(_angleRotationSpeed))

void VoredoDovCubeRotator::OnLateFrame() { GetTransform().Rotate(_angleRotationSpeed * Time::Step); }

DESCRIBE(VoredoDovMaterialLerpController, FIELDS(_materialsToLerp, _lerpDuration), OPERATIONS(OnTransformLerp))

void VoredoDovMaterialLerpController::OnTransformLerp() {
  // Ends a fade that still runs, so that two don't write to the same materials.
  StopAllRoutines();
  StartRoutine(Glide(_lerpDuration, [this](float t) {
    for (const Ref<Material>& material : _materialsToLerp) material->SetFloat("_LerpFactor", t);
  }));
}

}  // namespace VoredoDov
