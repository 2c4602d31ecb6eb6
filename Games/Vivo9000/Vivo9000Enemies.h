#pragma once

#include "Engine/Animation/Animator.h"
#include "Engine/Physics/Physics.h"
#include "Games/Vivo9000/Vivo9000MainController.h"
#include "ZidFramework/Core/SafeEvent.h"
#include "ZidFramework/Core/SceneEvents.h"

// Hidden until it is spawned. From then on it hurts by touch and can be hurt, until it dies or the level ends.
class Vivo9000Enemy : public engine::Component {
 public:
  SafeEvent<> OnSpawn;
  SafeEvent<> OnDamageTaken;
  SafeEvent<> OnStop;  // also when it dies
  SafeEvent<> OnDeath;

  Vivo9000EnemyType GetEnemyType() const { return _enemyType; }
  int GetLevel() const { return static_cast<int>(_enemyType); }
  const engine::Ref<engine::Animator>& GetAnimator() const { return _animator; }
  bool HasSpawned() const { return _hasSpawned; }
  bool IsActive() const { return _isActive; }
  int GetDamage() const { return _damage; }
  int GetMaxHealth() const { return _maxHealth; }
  int GetCurrentHealth() const { return _currentHealth; }

  void Spawn();
  void TakeDamage(int amount, Vivo9000PlayerForm playerForm);
  void Die(bool byPlayer);
  void Stop();

  void OnCreated() override;
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  bool IsActing() const { return _hasSpawned && _isActive; }

  Vivo9000EnemyType _enemyType = Vivo9000EnemyType::Small;
  engine::Ref<engine::Animator> _animator;  // with the states Idle, Move, Die and those of its attack
  engine::Ref<engine::SceneObject> _onSpawnVfxTemplate;
  engine::Ref<engine::SceneObject> _onHitVfxTemplate;
  int _score = 1;
  float VFX_DESTROY_DELAY = 2.25f;  // seconds
  float OBJECT_DESTROY_DELAY = 2.25f;
  Vivo9000PlayerForm _canDamage = Vivo9000PlayerForm::Kid;  // the highest form that its touch hurts
  int _damage = 1;
  Vivo9000PlayerForm _damagedBy = Vivo9000PlayerForm::Kid;  // the lowest that can hurt it
  int _maxHealth = 1;

  int _currentHealth = 0;
  bool _hasSpawned = false;
  bool _isActive = true;
  COMPONENT(Vivo9000Enemy, engine::Component)
};

// Walks and turns an enemy until that stops.
class Vivo9000EnemyAIBase : public engine::Component {
 public:
  enum class State { Chasing, Attacking, Stopped };

  void Stop();

  void OnCreated() override;
  void OnPhysicsStep() override;

 protected:
  virtual void Act() = 0;  // one physics step
  bool IsStopped() const { return !_enemy->IsActive() || _state == State::Stopped; }
  void HeadFor(const engine::Vector3& point);
  void Step();
  void Turn();

  engine::Ref<Vivo9000Enemy> _enemy;
  float _moveSpeed = 2;  // metres per second
  float _turnSpeed = 9;  // share of the turn per second

  engine::Vector3 _nextPosition;
  engine::Vector3 _direction;
  engine::Ref<engine::Rigidbody> _rigidbody;  // if its height is frozen, it keeps to that
  State _state = State::Chasing;
  COMPONENT(Vivo9000EnemyAIBase, engine::Component)
};

// Runs at the fighter, and stands to strike when near: Attack_L or Attack_R. It is still the touch that hurts.
class Vivo9000EnemyChaseAI : public Vivo9000EnemyAIBase {
 public:
  engine::SceneEvent OnAttack;

 private:
  void Act() override;
  void Strike();

  float _meleeAttackRange = 2;     // metres
  float _meleeAttackDuration = 1;  // seconds

  float _timer = 0;
  COMPONENT(Vivo9000EnemyChaseAI, Vivo9000EnemyAIBase)
};

// Flies to a point. It passes through a fighter who has outgrown whoever fired it.
class Vivo9000EnemyProjectile : public engine::Component {
 public:
  void Initialize(const engine::Vector3& targetPosition, float speed, int damageToPlayer, bool instigatorIsPlayer,
                  int level);  // only the first call counts
  void DestroyMe();
  void HandleOnHit();

  void OnFrame() override;
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  engine::Ref<engine::SceneObject> _onHitTemplate;
  float _maxTimer = 10;  // seconds of life

  engine::Vector3 _targetPosition;
  float _speed = 0;
  int _damageToPlayer = 0;
  bool _instigatorIsPlayer = false;
  bool _isInitialized = false;
  int _level = 0;
  float _timer = 0;
  COMPONENT(Vivo9000EnemyProjectile, engine::Component)
};

// Wanders, stands, fires in the state Attack, and wanders on.
class Vivo9000EnemyRangedAI : public Vivo9000EnemyAIBase {
 public:
  void OnFirstFrame() override { StartRoutine(CycleCRT()); }

 private:
  void Act() override;
  engine::Routine CycleCRT();

  float _movementRadius = 5;  // metres
  float _attackDelay = 2.5f;  // seconds of wandering, give or take the next
  float _attackDelayVariance = 1;
  float _attackDuration = 1;
  float _attackDischargeDelay = 0;    // seconds into the attack
  bool _guardInitialPosition = true;  // it wanders around that point; off: around wherever it is
  engine::Vector3 _initialPosition;
  engine::Ref<Vivo9000EnemyProjectile> _projectileTemplate;
  engine::Ref<engine::Transform> _projectileOrigin;
  float _projectileSpeed = 5;  // metres per second

  bool stopMovement = false;
  COMPONENT(Vivo9000EnemyRangedAI, Vivo9000EnemyAIBase)
};
