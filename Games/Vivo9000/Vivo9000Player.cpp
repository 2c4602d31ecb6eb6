/*
 * Keeps the fighter's power, works out from it his form, the model on show and the damage he
 * deals, and steers him about the arena by dragging. Pickups and hits change the power first, and
 * recompute the form only when a threshold is crossed. One flag, cleared by death and by victory
 * alike, shuts off power changes, touch and motion. The second class runs a repeating blast that
 * asks the player for his damage and form at the moment it hits, and stops on either ending.
 */
#include "Games/Vivo9000/Vivo9000Player.h"

#include <algorithm>

#include "Engine/Scene/Time.h"
#include "Games/Vivo9000/Vivo9000Enemies.h"
#include "Games/Vivo9000/Vivo9000Obstacles.h"
#include "ZidFramework/Core/GameplayManager.h"

using namespace engine;

DESCRIBE(Vivo9000Player,
         FIELDS(_moveSpeed, _turnSpeed, _evolutionThresholdFactor, _form, _formAppearances, OnPowerIncrease,
                OnDamageTaken, OnEvolve, OnUnevolve, OnDeath, OnVictory),
         OPERATIONS(IncreasePower, TakeDamage, ApplyCurrentForm, EvolveTo, Victory, Die, Turn))

void Vivo9000Player::OnCreated() {
  Instance = this;
  _rigidbody = Find<Rigidbody>();
  // Turns add up in this field and aren't read back from the transform, so it has to begin at the
  // yaw he was placed with, or the first Turn would snap him round.
  _appliedRotation = GetTransform().GetEuler().y;
  if (_evolutionThresholdFactor < 1) LogWarning(GetObject().Name, " needs at least one power per form");
  // ApplyCurrentForm divides by this factor, so zero must not get that far.
  _evolutionThresholdFactor = std::max(_evolutionThresholdFactor, 1);
  // The starting form sets the starting power. The form comes out unchanged, so no evolve event
  // fires, but the level controller is told all the same and its Instance must be there by now.
  EvolveTo(_form);
}

// --------------------------------------------------------------------------------------------------------------- power

void Vivo9000Player::EvolveTo(Vivo9000PlayerForm newForm) {
  if (!_isAlive) return;
  // The least power of that form: at a factor of 3 the forms begin at 1, 4 and 7.
  _currentPower = static_cast<int>(newForm) * _evolutionThresholdFactor + 1;
  ApplyCurrentForm();
}

void Vivo9000Player::ApplyCurrentForm() {
  // At a factor of 3, power 6 gives (6 - 1) / 3 = 1, so level 1 holds the powers 4 to 6. The clamp
  // covers power beyond the top form and power below 1. The old level is read before _form is
  // overwritten, since the choice of event needs both.
  const int old = GetLevel(), level = std::clamp((_currentPower - 1) / _evolutionThresholdFactor, 0, kFormCount - 1);
  _form = static_cast<Vivo9000PlayerForm>(level);
  _lowerThreshold = level * _evolutionThresholdFactor + 1;
  _upperThreshold = _lowerThreshold + _evolutionThresholdFactor;
  ShowAppearance(level);
  if (level != old) (level > old ? OnEvolve : OnUnevolve).Invoke();
  Vivo9000LevelController::Instance->OnPlayerReachedForm(_form);
}

void Vivo9000Player::ShowAppearance(int index) {
  // Cleared first, so that an index without a form, as Die passes, leaves no animator of a hidden
  // model behind.
  _animator = nullptr;
  for (int i = 0; i < std::ssize(_formAppearances); ++i) {
    _formAppearances[i]->SetActive(i == index);
    if (i == index) _animator = _formAppearances[i]->FindInChildren<Animator>();
  }
  if (_animator) _animator->SetLayerWeight(1, 1);
}

void Vivo9000Player::IncreasePower(int amount) {
  if (amount <= 0 || !_isAlive) return;
  _currentPower += amount;
  OnPowerIncrease.Invoke();
  // The upper threshold is the first power of the next form, hence >=. In the top form power may
  // grow past it with no recompute.
  if (_currentPower >= _upperThreshold && _form != Vivo9000PlayerForm::Super) ApplyCurrentForm();
}

void Vivo9000Player::TakeDamage(int damageAmount) {
  if (damageAmount <= 0 || !_isAlive) return;
  _currentPower -= damageAmount;
  OnDamageTaken.Invoke();
  // One hit can cost more than one form, since the level comes from the total: 7 less 5 leaves 2,
  // which is level 0.
  if (_currentPower < _lowerThreshold && _form != Vivo9000PlayerForm::Kid) ApplyCurrentForm();
  if (_currentPower < 1) Die();
}

void Vivo9000Player::Victory() {
  if (!_isAlive) return;
  // Cleared before the listeners run, so a later hit or a call to Die can't turn the win into a
  // loss.
  _isAlive = false;
  if (_animator) {
    _animator->SetLayerWeight(1, 0);
    _animator->CrossFadeInSeconds("Victory", 0);
  }
  OnVictory.Invoke();
  GameplayManager::Instance->GameWon();
}

void Vivo9000Player::Die() {
  if (!_isAlive) return;
  _isAlive = false;
  ShowAppearance(-1);
  OnDeath.Invoke();
  GameplayManager::Instance->GameOver();
}

void Vivo9000Player::OnTriggerEnter(Collider& other) {
  if (!_isAlive) return;
  if (const auto enemy = other.Find<Vivo9000Enemy>()) {
    // At equal level nothing happens here; the enemy must be strictly weaker.
    if (enemy->GetLevel() < GetLevel()) enemy->TakeDamage(GetDamage(), _form);
  } else if (const auto powerUp = other.Find<Vivo9000PowerUp>()) {
    if (int amount = 0; powerUp->TryPickUp(amount)) IncreasePower(amount);
  } else if (const auto obstacle = other.Find<Vivo9000IObstacle>()) {
    obstacle->TakeDamage(true, GetLevel());
  }
}

// -------------------------------------------------------------------------------------------------------------- motion

void Vivo9000Player::OnFrame() { _appliedTurnSpeed = _drag.TakePixels().x * _turnSpeed; }

void Vivo9000Player::OnPhysicsStep() {
  if (!_isAlive) return _rigidbody->SetVelocity({});
  // Moves by the heading of the step before, since Turn comes after; a new turn shows in the
  // velocity one step later.
  Move(_moveSpeed, Time::Step);
  Turn(_appliedTurnSpeed);
}

void Vivo9000Player::Move(float moveSpeed, float deltaTime) {
  if (_isAlive) _rigidbody->SetVelocity(GetTransform().GetForward() * moveSpeed * deltaTime);
}

void Vivo9000Player::Turn(float turnAmount) {
  if (!_isAlive) return;
  _appliedRotation += turnAmount;
  // A wall may replace the heading, so this has to come before the rotation is set from it.
  KeepInArena();
  GetTransform().SetRotation(Quaternion::Euler(0, _appliedRotation, 0));
}

// A wall sends him along itself, clockwise.
void Vivo9000Player::KeepInArena() {
  // Half the arena's sides about the origin, with y measured along z: a bounds.x of 10 lets x run
  // from -10 to 10.
  const Vector2 bounds = Vivo9000LevelController::Bounds;
  const Vector3 place = GetPosition();
  const Vector3 inside(Clamp(place.x, -bounds.x, bounds.x), place.y, Clamp(place.z, -bounds.y, bounds.y));
  if (inside.x == place.x && inside.z == place.z) return;
  if (inside.x != place.x) _appliedRotation = place.x < 0 ? 0 : 180;
  // When he is past two walls at once, this later test decides the heading.
  if (inside.z != place.z) _appliedRotation = place.z < 0 ? 270 : 90;
  GetTransform().SetPosition(inside);
}

// --------------------------------------------------------------------------------------------------------------- blast

DESCRIBE(Vivo9000PlayerEnergyBlast,
         FIELDS(_player, _originPoint, _endPoint, _buildupVfx, _blastVfx, _buildupDelay, _blastDelay, _blastRadius,
                _mask, OnBuildup, OnBlast),
         OPERATIONS(BeginAttacking, StopAttacking))

void Vivo9000PlayerEnergyBlast::OnFirstFrame() {
  _player->OnVictory.AddListener({this, &Self::StopAttacking});
  _player->OnDeath.AddListener({this, &Self::StopAttacking});
}

void Vivo9000PlayerEnergyBlast::BeginAttacking() {
  // A second routine beside the first would double the blasts.
  if (_isAttacking) return;
  _isAttacking = true;
  StopEffects();
  StartRoutine(AttackCRT());
}

void Vivo9000PlayerEnergyBlast::StopAttacking() {
  if (!_isAttacking) return;
  _isAttacking = false;
  StopAllRoutines();
  StopEffects();
}

void Vivo9000PlayerEnergyBlast::StopEffects() {
  if (_buildupVfx) _buildupVfx->Stop();
  if (_blastVfx) _blastVfx->Stop();
}

// With the default delays a round takes 1.5 s: half a second from build-up to blast, then one
// second to the next build-up. Targets are looked up only at the blast, so whatever left the
// capsule during the build-up is missed.
Routine Vivo9000PlayerEnergyBlast::AttackCRT() {
  while (true) {
    if (_buildupVfx) _buildupVfx->Play();
    OnBuildup.Invoke();
    co_await Seconds(_blastDelay);
    if (_blastVfx) _blastVfx->Play();
    ApplyDamageToTargets(
        Physics::OverlapCapsule(_originPoint->GetPosition(), _endPoint->GetPosition(), _blastRadius, _mask));
    OnBlast.Invoke();
    co_await Seconds(_buildupDelay);
  }
}

void Vivo9000PlayerEnergyBlast::ApplyDamageToTargets(const std::vector<Ref<Collider>>& colliders) {
  for (const auto& collider : colliders) {
    // No levels are compared here, unlike in his touch, so stronger enemies are passed the damage
    // too.
    if (const auto enemy = collider->Find<Vivo9000Enemy>()) {
      enemy->TakeDamage(_player->GetDamage(), _player->GetForm());
    } else if (const auto obstacle = collider->Find<Vivo9000IObstacle>()) {
      obstacle->TakeDamage(true, 1);  // too little for a saw
    }
  }
}
