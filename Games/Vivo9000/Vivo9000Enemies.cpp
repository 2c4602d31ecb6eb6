/*
 * Runs the enemies from their hidden start to their death, with the two ways they move and the
 * shots they fire. An enemy registers with the level, waits for Spawn, and from then on takes and
 * deals damage while it is both spawned and active. Dying and stopping both clear that activity
 * and raise OnStop, which ends the movement too. The movement code sets a goal with HeadFor and
 * lets Step and Turn approach it in physics steps; the chaser does so on its own, the ranged one
 * is led by a routine that alternates wandering with shooting.
 */
#include "Games/Vivo9000/Vivo9000Enemies.h"

#include <cmath>

#include "Engine/Math/Random.h"
#include "Engine/Scene/Time.h"
#include "Games/Vivo9000/Vivo9000Obstacles.h"
#include "Games/Vivo9000/Vivo9000Player.h"
#include "ZidFramework/Core/GameplayManager.h"

using namespace engine;

static constexpr float kQuickFade = 0.01f;  // of the state that is left

DESCRIBE(Vivo9000Enemy,
         FIELDS(_enemyType, _animator, _onSpawnVfxTemplate, _onHitVfxTemplate, _score, VFX_DESTROY_DELAY,
                OBJECT_DESTROY_DELAY, _canDamage, _damage, _damagedBy, _maxHealth),
         OPERATIONS(Spawn, Die, Stop))

void Vivo9000Enemy::OnCreated() {
  _currentHealth = _maxHealth;
  GetObject().SetActive(false);
  Vivo9000LevelController::Instance->RegisterEnemy(this);
  GameplayManager::Instance->OnGameStop.AddListener({this, &Self::Stop});
}

void Vivo9000Enemy::Spawn() {
  if (_hasSpawned || !_isActive) return;
  _hasSpawned = true;
  GetObject().SetActive(true);
  Vivo9000LevelController::Instance->ShowEffect(_onSpawnVfxTemplate, GetTransform(), VFX_DESTROY_DELAY);
  OnSpawn.Invoke();
  // Stop does nothing before the spawn, so an enemy that appears after the end of the game, say
  // from a breaking crate, has missed OnGameStop and is halted here.
  if (GameplayManager::Instance->IsGameWon() || GameplayManager::Instance->IsGameLost()) Stop();
}

void Vivo9000Enemy::TakeDamage(int amount, Vivo9000PlayerForm playerForm) {
  // Forms are ordered, so an enemy with _damagedBy at Adult ignores a Kid and takes damage from
  // Adult and Super.
  if (!IsActing() || playerForm < _damagedBy) return;
  _currentHealth = std::max(_currentHealth - amount, 0);
  OnDamageTaken.Invoke();
  Vivo9000LevelController::Instance->ShowEffect(_onHitVfxTemplate, GetTransform(), VFX_DESTROY_DELAY);
  if (_currentHealth < 1) Die(true);
}

void Vivo9000Enemy::Die(bool byPlayer) {
  if (!IsActing()) return;
  // Cleared before anything is told of the death, so that a second Die or a Stop raised by it
  // returns early: the score is paid once and Idle can't replace Die.
  _isActive = false;
  _animator->CrossFade("Die", kQuickFade);
  if (byPlayer) Vivo9000PayScore(_score);
  Vivo9000LevelController::Instance->OnEnemyDeath(this);
  OnStop.Invoke();
  OnDeath.Invoke();
  Destroy(&GetObject(), OBJECT_DESTROY_DELAY);
}

void Vivo9000Enemy::Stop() {
  if (!IsActing()) return;
  _isActive = false;
  _animator->CrossFade("Idle", 0.05f);
  OnStop.Invoke();
}

void Vivo9000Enemy::OnTriggerEnter(Collider& other) {
  if (!IsActing()) return;
  if (const auto player = other.Find<Vivo9000Player>()) {
    if (_canDamage >= player->GetForm()) player->TakeDamage(_damage);
  } else if (const auto obstacle = other.Find<Vivo9000IObstacle>()) {
    obstacle->TakeDamage(false, GetLevel());
  }
}

// --------------------------------------------------------------------------------------------------------------- minds

DESCRIBE(Vivo9000EnemyAIBase, FIELDS(_enemy, _moveSpeed, _turnSpeed), OPERATIONS(Stop))

void Vivo9000EnemyAIBase::OnCreated() {
  _rigidbody = Find<Rigidbody>();
  _nextPosition = GetTransform().GetPosition();
  _enemy->OnStop.AddListener({this, &Self::Stop});
}

void Vivo9000EnemyAIBase::Stop() {
  _state = State::Stopped;
  StopAllRoutines();
}

void Vivo9000EnemyAIBase::OnPhysicsStep() {
  if (IsStopped()) {
    _rigidbody->SetVelocity({});
  } else {
    Act();
  }
}

void Vivo9000EnemyAIBase::HeadFor(const Vector3& point) {
  _nextPosition = point;
  _direction = (point - GetTransform().GetPosition()).Normalized();
}

void Vivo9000EnemyAIBase::Step() {
  const Vector3 here = _rigidbody->GetPosition();
  // The way is a straight line in three dimensions, so a goal at another height would use up part
  // of the step on a climb that the body can't make.
  if (_rigidbody->Constraints & FreezePositionY) _nextPosition.y = here.y;
  _rigidbody->MovePosition(MoveTowards(here, _nextPosition, Time::Step * _moveSpeed));
}

void Vivo9000EnemyAIBase::Turn() {
  if (_direction.SquaredLength() == 0) return;
  Transform& transform = GetTransform();
  // At a step of 0.02 seconds and speed 9 this covers 0.18 of the turn still left, so it slows as
  // it nears the heading. Then only the yaw is kept, which holds the enemy upright: ahead (1, 0,
  // 0) gives 90 degrees.
  const Vector3 ahead =
      Slerp(transform.GetRotation(), Quaternion::LookRotation(_direction), Time::Step * _turnSpeed) * Vector3::Forward;
  transform.SetRotation(Quaternion::Euler(0, std::atan2(ahead.x, ahead.z) * Degrees, 0));
}

DESCRIBE(Vivo9000EnemyChaseAI, FIELDS(_meleeAttackRange, _meleeAttackDuration, OnAttack))

void Vivo9000EnemyChaseAI::Act() {
  if (_state == State::Attacking) {
    _timer += Time::Step;
    if (_timer < _meleeAttackDuration) return;
    _state = State::Chasing;
    _enemy->GetAnimator()->CrossFade("Move", kQuickFade);
    return;
  }
  const Vector3 fighter = Vivo9000Player::Instance->GetPosition();
  HeadFor(fighter);
  Step();
  Turn();
  if (Distance(GetTransform().GetPosition(), fighter) < _meleeAttackRange) Strike();
}

void Vivo9000EnemyChaseAI::Strike() {
  _state = State::Attacking;
  _timer = 0;
  _enemy->GetAnimator()->CrossFade(Random::Value() < 0.5f ? "Attack_R" : "Attack_L", kQuickFade);
  OnAttack.Invoke();
}

DESCRIBE(Vivo9000EnemyRangedAI,
         FIELDS(_movementRadius, _attackDelay, _attackDelayVariance, _attackDuration, _attackDischargeDelay,
                _guardInitialPosition, _initialPosition, _projectileTemplate, _projectileOrigin, _projectileSpeed))

void Vivo9000EnemyRangedAI::Act() {
  // Turning goes on while it stands, so it faces the fighter during the attack.
  if (!stopMovement) Step();
  Turn();
}

Routine Vivo9000EnemyRangedAI::CycleCRT() {
  while (!IsStopped()) {
    _enemy->GetAnimator()->CrossFadeInSeconds("Move", 0.1f);
    stopMovement = false;
    const Vector3 center = _guardInitialPosition ? _initialPosition : GetTransform().GetPosition();
    HeadFor(center + Random::InSphere() * _movementRadius);
    co_await Seconds(Random::Range(_attackDelay - _attackDelayVariance, _attackDelay + _attackDelayVariance));

    stopMovement = true;
    // Only the direction matters here: stopMovement keeps Act from walking to the point, and the
    // next round sets a new one.
    HeadFor(Vivo9000Player::Instance->GetPosition());
    const Vector3 aim(_direction.x * 100, 1, _direction.z * 100);  // counted from the origin: a little off, and meant
    _enemy->GetAnimator()->CrossFade("Attack", kQuickFade);
    co_await Seconds(_attackDischargeDelay);

    Copy(_projectileTemplate, _projectileOrigin->GetPosition(), _projectileOrigin->GetRotation(),
         Vivo9000LevelController::Instance->GetRoot())
        ->Initialize(aim, _projectileSpeed, _enemy->GetDamage(), false, _enemy->GetLevel());
    // The wait before the shot is part of the attack: 1 second with a discharge at 0.3 leaves 0.7.
    co_await Seconds(_attackDuration - _attackDischargeDelay);
  }
}

// ---------------------------------------------------------------------------------------------------------- projectile

DESCRIBE(Vivo9000EnemyProjectile, FIELDS(_onHitTemplate, _maxTimer), OPERATIONS(DestroyMe, HandleOnHit))

void Vivo9000EnemyProjectile::Initialize(const Vector3& targetPosition, float speed, int damageToPlayer,
                                         bool instigatorIsPlayer, int level) {
  if (_isInitialized) return;
  _isInitialized = true;
  _targetPosition = targetPosition;
  _speed = speed;
  _damageToPlayer = damageToPlayer;
  _instigatorIsPlayer = instigatorIsPlayer;
  _level = level;
}

void Vivo9000EnemyProjectile::OnFrame() {
  if (!_isInitialized) return;
  // The default life of 10 seconds at speed 5 makes 50 metres, so a shot at a point 100 metres off
  // ends halfway there.
  GetTransform().SetPosition(MoveTowards(GetTransform().GetPosition(), _targetPosition, Time::Step * _speed));
  _timer += Time::Step;
  if (_timer >= _maxTimer) DestroyMe();
}

void Vivo9000EnemyProjectile::OnTriggerEnter(Collider& other) {
  if (!_isInitialized) return;
  const auto player = other.Find<Vivo9000Player>();
  const auto obstacle = other.Find<Vivo9000IObstacle>();
  // The fighter is judged first: a level 0 shot flies on through a level 1 fighter and hits one of
  // level 0. Anything else must be an obstacle to stop it.
  if (player ? _level < player->GetLevel() : !obstacle) return;
  HandleOnHit();
  if (player) {
    player->TakeDamage(_damageToPlayer);
  } else {
    obstacle->TakeDamage(_instigatorIsPlayer, _level);
  }
  DestroyMe();
}

void Vivo9000EnemyProjectile::HandleOnHit() {
  const auto effect = Vivo9000LevelController::Instance->ShowEffect(_onHitTemplate, GetTransform(), 3);
  if (!effect) return;
  effect->Name = GetObject().Name + " OnHit";
  effect->SetActive(true);
}

void Vivo9000EnemyProjectile::DestroyMe() {
  // Cleared so that later touches and frames do nothing, should the destruction wait.
  _isInitialized = false;
  Destroy(&GetObject());
}
