/*
 * Walks an enemy toward the castle and makes sure that its strike counts once. Initialize fixes
 * the velocity, each physics step applies it, and touching a "Waypoint" stops the walk and raises
 * the event. Die takes the damage off the manager's health, and OnDestroyed reports the loss to
 * the manager.
 */
#include "Games/Zizuz/MoatsEnemies.h"

#include "Games/Zizuz/MoatsGameManager.h"
#include "ZidFramework/Core/Flat.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(MoatsEnemyController, FIELDS(OnCastleCollisionEvent, _speed, _damage, _animator, _deathParticles),
         OPERATIONS(Attack, Die))
DESCRIBE(MoatsEnemyAnimatorInterface, FIELDS(_parentComponent), OPERATIONS(Die))

void MoatsEnemyController::Initialize(float speedMul, const Vector3& direction) {
  const Vector3 way = Flat(direction);
  _calculatedSpeed = way * speedMul * _speed;
  GetTransform().SetRotation(Quaternion::LookRotation(way));
}

void MoatsEnemyController::OnPhysicsStep() {
  // The body keeps its own vertical speed, so gravity still acts while the walk is forced.
  _rigidbody->SetVelocity(_calculatedSpeed + Vector3(0, _rigidbody->GetVelocity().y, 0));
}

void MoatsEnemyController::OnCollisionBegin(const Collision& collision) {
  if (_attacked || collision.Object->Tag != "Waypoint") return;
  OnCastleCollisionEvent.Invoke();
  _calculatedSpeed = {};
}

void MoatsEnemyController::Die() {
  // A second call, say from a looping clip, does no more damage.
  if (std::exchange(_attacked, true)) return;
  MoatsGameManager::Instance->SetHealth(MoatsGameManager::Instance->GetHealth() - _damage);
  Destroy(&GetObject());
  if (_deathParticles) ThisLevel::Spawn(_deathParticles, _rigidbody->GetPosition(), Quaternion::Identity);
}

void MoatsEnemyController::OnDestroyed() {
  if (MoatsGameManager::Instance) MoatsGameManager::Instance->RemoveEnemy(this);
}
