/*
 * Lets punched obstacles fly, explode and set off one another, and lets fans and boxes end the
 * level. A punch, a blast and a collision all arrive through the virtual Push, which sets IsHit.
 * That flag passes the push on to obstacles touched later, and keeps a hit fan or box from losing
 * the level.
 */
#include "Games/VidovevevAveriru/VidovevevAveriruObstacles.h"

#include "Engine/Math/Random.h"
#include "Engine/Physics/Collision.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Scene/Time.h"
#include "Games/VidovevevAveriru/VidovevevAveriruGameManager.h"
#include "ZidFramework/Core/Lists.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(VidovevevAveriruAbstractObstacle, FIELDS(_minVelocityToImpact, _velocityMultiplier))

void VidovevevAveriruAbstractObstacle::OnCollisionBegin(const Collision& collision) {
  const auto other = collision.Collider->Find<VidovevevAveriruAbstractObstacle>();
  // Only an obstacle already hit passes its motion on, and the same one does so once at most. A
  // touch too slow to count isn't recorded, so a faster one can still push later.
  if (!other || !other->IsHit || !collision.Body || std::ranges::count(_obstaclesTouched, other) > 0) return;
  const Vector3 velocity = collision.Body->GetVelocity();
  if (velocity.Length() <= _minVelocityToImpact) return;
  // A velocity of 8 along z with a _velocityMultiplier of 0.5 gives a push of 4 along z.
  Push(velocity * _velocityMultiplier);
  _obstaclesTouched.push_back(other);
}

DESCRIBE(VidovevevAveriruPushableObstacle, FIELDS(_forceMultiplier, _timeBeforeDestroy))

void VidovevevAveriruPushableObstacle::Push(const Vector3& force) {
  // Only the first push starts the countdown; later ones add force but don't prolong it.
  if (!std::exchange(IsHit, true)) Destroy(&GetObject(), _timeBeforeDestroy);
  if (_body) _body->AddForce(force * _forceMultiplier, ForceMode::Impulse);
}

DESCRIBE(VidovevevAveriruBoxObstacleController, FIELDS(_particles, _explosionRaidus, _explosionForce))

void VidovevevAveriruBoxObstacleController::Push(const Vector3&) {
  // Set before the blast, this ends the recursion: two boxes in each other's reach would otherwise
  // push back and forth without end.
  if (std::exchange(IsHit, true)) return;
  if (_particles) {
    // The particles sit on a child and would vanish with the box, so they leave it before it is
    // destroyed.
    _particles->GetTransform().SetParent(nullptr);
    ThisLevel::Own(&_particles->GetObject())->SetActive(true);
    _particles->Play();
  }
  const Vector3 here = GetTransform().GetPosition();
  for (const Ref<Collider>& collider :
       Physics::OverlapSphere(here, _explosionRaidus, LayerMask::Only(GetObject().Layer))) {
    const Ref<Rigidbody> body = collider->GetBody();
    const auto obstacle = collider->Find<VidovevevAveriruAbstractObstacle>();
    // The push points outward and is equally strong at any distance: a body at (3, 0, 4) from
    // here, with an _explosionForce of 10, gets (6, 0, 8).
    if (body && obstacle) obstacle->Push((body->GetPosition() - here).Normalized() * _explosionForce);
  }
  Destroy(&GetObject());
}

void VidovevevAveriruBoxObstacleController::OnCollisionBegin(const Collision& collision) {
  // Runs first, as a flying obstacle may blow the box up here; IsHit then stops the rest.
  Super::OnCollisionBegin(collision);
  if (IsHit || collision.Object->Tag != "Player") return;
  VidovevevAveriruGameManager::Instance->GameOver();
  Push(Vector3::Zero);
}

DESCRIBE(VidovevevAveriruEnemyController,
         FIELDS(_speed, _heartsParticleSystem, _props, _headWear, _bodyMaterials, _skinMaterials, _renderer))

void VidovevevAveriruEnemyController::OnCreated() {
  // Fills _body, which the movement and Push use.
  Super::OnCreated();
  _celebrityTransform = VidovevevAveriruGameManager::Instance->CelebrityTransform;
  _ragdoll = Find<GenericRagdoll>();
  _rootRagdoll = _ragdoll->RagdollRootObject->Find<Rigidbody>();
  _animator = Find<Animator>();
}

void VidovevevAveriruEnemyController::OnFirstFrame() {
  _prop = AnyOf(_props);
  if (_prop) _prop->SetActive(true);
  if (const Ref<SceneObject> hat = AnyOf(_headWear)) hat->SetActive(true);
  if (const Ref<Material> body = AnyOf(_bodyMaterials)) _renderer->SetSharedMaterial(body, 0);
  if (const Ref<Material> skin = AnyOf(_skinMaterials)) _renderer->SetSharedMaterial(skin, 1);
}

void VidovevevAveriruEnemyController::OnPhysicsStep() {
  if (!_isMoving || !_celebrityTransform) return;
  const Vector3 way = _celebrityTransform->GetPosition() - _body->GetPosition();
  // Normalizing keeps the pace the same at any distance: a _speed of 4 and a step of 0.02 seconds
  // move the fan 0.08 units.
  _body->MovePosition(_body->GetPosition() + way.Normalized() * (_speed * Time::Step));
}

void VidovevevAveriruEnemyController::OnTriggerEnter(Collider& other) {
  if (IsHit) return;
  if (other.GetObject().Tag == "Player") {
    VidovevevAveriruGameManager::Instance->GameOver();
    // The fan cheers even if GameOver ignored the call because gameplay had ended.
    _animator->SetTrigger("Cheer");
    _isMoving = false;
    if (_heartsParticleSystem) _heartsParticleSystem->Play();
  } else if (other.GetObject().Tag == "Waypoint") {
    _isMoving = true;
    _animator->SetTrigger("Run");
  }
}

void VidovevevAveriruEnemyController::Push(const Vector3& force) {
  // Frozen axes would hold back the impulse that Super::Push adds next.
  if (_body) _body->Constraints = FreezeNone;
  Super::Push(force);
  _ragdoll->Die();
  // With a _forceMultiplier of 2, a push of 3 gives the fan's own body 6 and the ragdoll's root
  // 30.
  if (_rootRagdoll) _rootRagdoll->AddForce(force * (_forceMultiplier * 5), ForceMode::Impulse);
  _isMoving = false;
  // A body of its own hands the prop over to the physics.
  if (_prop) _prop->FindOrAdd<Rigidbody>();
}
