#pragma once

#include "Engine/Animation/Animator.h"
#include "Engine/Physics/Collision.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Scene/SceneEvent.h"

// An attacker: he walks in a straight line, strikes the castle once, and is gone.
class MoatsEnemyController : public engine::Component {
 public:
  engine::SceneEvent OnCastleCollisionEvent;  // to be bound to Attack

  void Initialize(float speedMul, const engine::Vector3& direction);
  void Attack() { _animator->SetTrigger("Attack"); }
  void Die();  // at the attack's end: it does its damage

  void OnCreated() override { _rigidbody = Find<engine::Rigidbody>(); }
  void OnPhysicsStep() override;
  void OnCollisionBegin(const engine::Collision& collision) override;
  void OnDestroyed() override;

 private:
  float _speed = 0;   // metres a second
  float _damage = 0;  // of the castle's 100
  engine::Ref<engine::Animator> _animator;
  engine::Ref<engine::SceneObject> _deathParticles;
  bool _attacked = false;
  engine::Vector3 _calculatedSpeed;
  engine::Ref<engine::Rigidbody> _rigidbody;
  COMPONENT(MoatsEnemyController, engine::Component)
};

// Beside an enemy's animator, for its clips to call.
class MoatsEnemyAnimatorInterface : public engine::Component {
 public:
  void Die() { _parentComponent->Die(); }

 private:
  engine::Ref<MoatsEnemyController> _parentComponent;
  COMPONENT(MoatsEnemyAnimatorInterface, engine::Component)
};
