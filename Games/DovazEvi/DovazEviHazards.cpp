/*
 * Makes barrels and running enemies deadly to the player and lets formations and water clear them
 * away. Trigger entries do the clearing and collisions do the killing, and both kinds of hazard
 * share the tag checks and helpers at the top. A formation also shakes the camera through the
 * shake manager's single instance, which a level may lack. The detection trigger only raises an
 * event, to which a scene can tie an operation such as Run.
 */
#include "Games/DovazEvi/DovazEviHazards.h"

#include "Engine/Math/Random.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

namespace {

bool Clears(const Collider& other) { return other.GetObject().Tag == "Formation" || other.GetObject().Tag == "Water"; }

void ShakeForFormation(const Collider& other) {
  if (other.GetObject().Tag == "Formation" && DovazEviCameraShakeManager::Instance)
    DovazEviCameraShakeManager::Instance->Shake();
}

bool IsWithPlayer(const Collision& collision) { return collision.Object && collision.Object->Tag == "Player"; }

// Call this only after IsWithPlayer has returned true, as it doesn't check the collision's object
// for null again. An object without a victim among its parents is ignored.
void KillVictimOf(const Collision& collision) {
  if (const auto victim = collision.Object->FindInParents<IDovazEviVictim>()) victim->Die();
}

// Left, down, both or neither.
Vector3 DrawJolt() {
  // The upper end of the whole-number range is left out, so each draw is -1 or 0. Two times -1 is
  // normalized to about -0.71 on each axis, so a diagonal jolt is no longer than a straight one.
  const int x = Random::Range(-1, 1), y = Random::Range(-1, 1);
  return Vector3(static_cast<float>(x), static_cast<float>(y), 0).Normalized();
}

}  // namespace

DESCRIBE(DovazEviBarrelController, FIELDS(_explosionParticleSystem), OPERATIONS(Explode))

void DovazEviBarrelController::Explode() {
  if (_explosionParticleSystem) _explosionParticleSystem->Play();
  Destroy(&GetObject());
}

void DovazEviBarrelController::OnTriggerEnter(Collider& other) {
  if (!Clears(other)) return;
  Explode();
  ShakeForFormation(other);
}

void DovazEviBarrelController::OnCollisionBegin(const Collision& collision) {
  if (!IsWithPlayer(collision)) return;
  Explode();
  // The victim is reached through the collision and not through the barrel, which Explode has
  // already given up for destruction.
  KillVictimOf(collision);
}

DESCRIBE(DovazEviEnemyPlatformStickman, FIELDS(_animator, _forwardSpeed, _forceStrength, _timeToDisappear, _bodyToPush),
         OPERATIONS(Run, Remove))

void DovazEviEnemyPlatformStickman::OnCreated() {
  _body = Find<Rigidbody>();
  _ragdoll = Find<GenericRagdoll>();
}

void DovazEviEnemyPlatformStickman::Run() {
  _animator->Play("Running");
  // The minus sign makes a positive speed run towards negative z. Until this is called the speed
  // is zero.
  _currentSpeed = Vector3::Forward * -_forwardSpeed;
}

void DovazEviEnemyPlatformStickman::OnPhysicsStep() {
  // Replaces the whole velocity at each physics step, height included, so neither gravity nor a
  // push builds up on this body.
  if (_body) _body->SetVelocity(_currentSpeed);
}

void DovazEviEnemyPlatformStickman::OnTriggerEnter(Collider& other) {
  if (!Clears(other)) return;
  Remove();
  ShakeForFormation(other);
}

void DovazEviEnemyPlatformStickman::OnCollisionBegin(const Collision& collision) {
  if (IsWithPlayer(collision)) KillVictimOf(collision);
}

void DovazEviEnemyPlatformStickman::Remove() {
  _ragdoll->Die();
  // The push points forward, against the run, and at most 45 degrees to either side. Normalizing
  // before scaling keeps its strength the same at every angle: a sideways draw of 1 gives 0.71
  // each way.
  const Vector3 force = (Vector3::Forward + Vector3::Right * Random::Range(-1.f, 1.f)).Normalized() * _forceStrength;
  LogInfo(force);
  _bodyToPush->AddForce(force, ForceMode::Impulse);
  StartRoutine(Disappear());
}

Routine DovazEviEnemyPlatformStickman::Disappear() {
  co_await Seconds(_timeToDisappear);
  Destroy(&GetObject());
}

DESCRIBE(DovazEviPlayerDetectionTrigger, FIELDS(OnPlayerEnter))

void DovazEviPlayerDetectionTrigger::OnTriggerEnter(Collider& other) {
  if (other.GetObject().Tag == "Player") OnPlayerEnter.Invoke();
}

DESCRIBE(DovazEviCameraShakeManager, FIELDS(_cameraTransform, _shakeAmount, _shakeDuration), OPERATIONS(Shake))

void DovazEviCameraShakeManager::OnCreated() {
  // The resting place is read once, before any shake. Reading it in Shake could pick up a camera
  // already jolted aside, and repeated hits would make it drift.
  if (BecomeInstance(Instance, this)) _startLocalPos = _cameraTransform->GetLocalPosition();
}

void DovazEviCameraShakeManager::Shake() {
  ThisLevel::Rerun(_shake, this, Jitter(_cameraTransform, _startLocalPos, _shakeAmount, _shakeDuration, DrawJolt));
}
