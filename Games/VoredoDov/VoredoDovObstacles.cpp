/*
 * Runs the things on the track that forms meet: breakable obstacles, the enemy and the gates. A
 * form or a laser calls Destroy with the place of the blow; the base shows particles and schedules
 * the removal, and the overrides add their own collapse through PushAway. The enemy chooses
 * between patrol and chase in each physics step by whether it has a target, until it has crashed.
 * A gate instead calls the form's Transform and closes.
 */
#include "Games/VoredoDov/VoredoDovObstacles.h"

#include "Engine/Animation/Animator.h"
#include "Games/VoredoDov/VoredoDovForms.h"
#include "ZidFramework/Components/Ragdoll.h"
#include "ZidFramework/Effects/ParticleEmission.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

namespace VoredoDov {

DESCRIBE(VoredoDovObstacle, FIELDS(_waitTimeBeforeDestruction, _optionalParticleSystem), OPERATIONS(Destroy))

void VoredoDovObstacle::Destroy(const Vector3& sourcePosition) {
  // The exchange returns the old value, so only the first blow emits particles and schedules the
  // removal.
  if (std::exchange(_wasDestroyed, true)) return;
  if (_optionalParticleSystem) _optionalParticleSystem->EmitWithMyPosition();
  // Needs the namespace, for the member of the same name hides the engine's function. The delay
  // leaves time for loose parts to fly.
  engine::Destroy(&GetObject(), _waitTimeBeforeDestruction);
}

void VoredoDovObstacle::PushAway(Rigidbody& body, const Vector3& sourcePosition, float impulse) {
  // Normalizing makes the push equally strong at every distance: a body 3 metres ahead of the blow
  // gets the same impulse as one at 1 metre.
  body.AddForce((body.GetPosition() - sourcePosition).Normalized() * impulse, ForceMode::Impulse);
}

DESCRIBE(VoredoDovBrickWall, FIELDS(_bricks, _explosionForce, _wallCollider))

void VoredoDovBrickWall::Destroy(const Vector3& sourcePosition) {
  Super::Destroy(sourcePosition);
  _wallCollider->SetEnabled(false);
  for (const Ref<Rigidbody>& brick : _bricks) {
    // Has to come before the push, as a kinematic body doesn't react to forces.
    brick->IsKinematic = false;
    PushAway(*brick, sourcePosition, _explosionForce);
  }
}

DESCRIBE(VoredoDovSpinningBlades, FIELDS(_spinningSpeed))

void VoredoDovSpinningBlades::OnCreated() { _body = Find<Rigidbody>(); }

void VoredoDovSpinningBlades::OnPhysicsStep() {
  // With the new turn on the left, the blades spin about the world's vertical axis even when they
  // are tilted. At 180 degrees per second, a step of 0.02 s adds 3.6 degrees.
  _body->SetRotation(Quaternion::Euler(0, _spinningSpeed * Time::Step, 0) * _body->GetRotation());
}

// --------------------------------------------------------------------------------------------------------------- enemy

DESCRIBE(VoredoDovEnemyController,
         FIELDS(_patrollingSpeed, _chaseSpeed, _sideDistanceCheck, _chaseDuration, _obstacleLayer, _viewConeCanvas,
                _collider, _forceStrength, _jointToPush, _animator))

void VoredoDovEnemyController::OnCreated() {
  _ragdoll = Find<GenericRagdoll>();
  _body = Find<Rigidbody>();
}

void VoredoDovEnemyController::OnPhysicsStep() {
  // A crashed enemy is left to the ragdoll; steering it would overwrite its velocity in each step.
  if (_crashed) return;
  if (_currentTarget) {
    Chase();
  } else {
    Patrol();
  }
}

void VoredoDovEnemyController::Chase() {
  const Vector3 direction = (_currentTarget->GetPosition() - _body->GetPosition()).Normalized();
  _body->SetVelocity(direction * _chaseSpeed);
  _body->MoveRotation(Quaternion::LookRotation(direction));
}

void VoredoDovEnemyController::Patrol() {
  FacePatrolSide();
  const Vector3 position = _body->GetPosition();
  if (Physics::Raycast({position, Vector3::Right * _currentPatrollingSideFactor}, _sideDistanceCheck, _obstacleLayer) ||
      !Physics::Raycast({position, Vector3(_sideDistanceCheck, -1, 0).Normalized()}))
    _currentPatrollingSideFactor = -_currentPatrollingSideFactor;
  // Uses the side as it is after a turn, while the facing was set before it and follows in the
  // next step.
  _body->SetVelocity(Vector3::Right * (_currentPatrollingSideFactor * _patrollingSpeed));
}

void VoredoDovEnemyController::FacePatrolSide() {
  // A factor of 1 gives a yaw of 90 degrees, towards positive x, and -1 gives the opposite.
  _body->MoveRotation(Quaternion::Euler(0, _currentPatrollingSideFactor * 90, 0));
}

void VoredoDovEnemyController::OnTriggerEnter(Collider& other) {
  const Ref<VoredoDovPlayerForm> form = other.Find<VoredoDovPlayerForm>();
  if (_crashed || !form || !form->IsChasedByEnemies()) return;
  _currentTarget = &other.GetTransform();
  StartRoutine(ChaseCRT());
  _animator->Play("Chase");
}

Routine VoredoDovEnemyController::ChaseCRT() {
  co_await Seconds(_chaseDuration);
  _currentPatrollingSideFactor = -1;
  // Without a target, the next physics step patrols again, starting towards negative x.
  _currentTarget = nullptr;
  // The enemy may have been broken during the wait, and then it must not be turned any more.
  if (!_crashed) FacePatrolSide();
}

void VoredoDovEnemyController::Destroy(const Vector3& sourcePosition) {
  Super::Destroy(sourcePosition);
  _viewConeCanvas->SetActive(false);
  _ragdoll->Die();
  _crashed = true;
  _collider->SetEnabled(false);
  PushAway(*_jointToPush, sourcePosition, _forceStrength);
}

// ---------------------------------------------------------------------------------------------------------------- gate

DESCRIBE(VoredoDovGateTriggerController,
         FIELDS(_energyFieldCloseDuration, _energyFieldTransform, _minimalVerticalScaleOnClose))

void VoredoDovGateTriggerController::OnTriggerEnter(Collider& other) {
  const Ref<VoredoDovPlayerForm> form = other.Find<VoredoDovPlayerForm>();
  if (_used || !form) return;
  // Set before the call, whose listeners may bring another form into the gate; that one must not
  // be transformed again.
  _used = true;
  form->Transform();
  StartRoutine(CloseCRT());
}

Routine VoredoDovGateTriggerController::CloseCRT() {
  // The field first sinks, then narrows: (4, 3, 1) with a minimum of 0.1 goes to (4, 0.1, 1) and
  // then to (0, 0.1, 1). Each part takes half of the duration.
  const Vector3 half{_beginningScale.x, _minimalVerticalScaleOnClose, _beginningScale.z}, end{0, half.y, half.z};
  const float seconds = _energyFieldCloseDuration / 2;
  co_await Glide(seconds, [&](float t) { _energyFieldTransform->SetLocalScale(Lerp(_beginningScale, half, t)); });
  co_await Glide(seconds, [&](float t) { _energyFieldTransform->SetLocalScale(Lerp(half, end, t)); });
}

}  // namespace VoredoDov
