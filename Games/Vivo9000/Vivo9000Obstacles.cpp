/*
 * Harms what touches saws, crates and blasts, breaks obstacles that are hit, and hands out power.
 * Touch and damage are separate paths: a touch ends in TakeDamage or Die of the other object,
 * while the obstacle's own TakeDamage breaks it. Blasts link the two, so one barrel can set off
 * the next. A flag set on the first fatal hit keeps an obstacle from breaking or paying twice.
 */
#include "Games/Vivo9000/Vivo9000Obstacles.h"

#include <utility>

#include "Games/Vivo9000/Vivo9000Enemies.h"
#include "Games/Vivo9000/Vivo9000Player.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

// What saws, crates and blasts do to whoever touches them. False if it was neither the fighter nor an enemy.
static bool HarmFigure(const Collider& other, int damageToPlayer, Vivo9000EnemyType biggestVictim, bool byPlayer) {
  const auto player = other.Find<Vivo9000Player>();
  const auto enemy = other.Find<Vivo9000Enemy>();
  if (player && player->GetForm() != Vivo9000PlayerForm::Super) player->TakeDamage(damageToPlayer);
  if (enemy && enemy->GetEnemyType() <= biggestVictim) enemy->Die(byPlayer);
  // True for a figure that was spared, too, so that HarmAnything doesn't go on to look for an
  // obstacle on it.
  return player || enemy;
}

static void HarmAnything(const Collider& other, int damageToPlayer, bool byPlayer) {
  if (HarmFigure(other, damageToPlayer, Vivo9000EnemyType::Medium, byPlayer)) return;
  if (const auto obstacle = other.Find<Vivo9000IObstacle>()) obstacle->TakeDamage(byPlayer, 0);  // which spares saws
}

// ----------------------------------------------------------------------------------------------------------------- saw

DESCRIBE(Vivo9000CircularSawObstacle, FIELDS(_sawBaseTransform, _sawTransform, _startPoint, _endPoint, _travelLength,
                                             _pauseLength, _rotationSpeed, _damageToPlayer, _score))

void Vivo9000CircularSawObstacle::OnFrame() {
  if (_sawBaseTransform) _sawBaseTransform->Rotate({0, _rotationSpeed * Time::Step, 0});
}

Routine Vivo9000CircularSawObstacle::TravelCRT() {
  for (Vector3 from = _startPoint->GetPosition(), to = _endPoint->GetPosition();; std::swap(from, to)) {
    // Metres per second, kept for the kick in TakeDamage: 6 metres in 3 seconds give 2. A length
    // of 0 would divide by zero.
    if (_travelLength > 0) _velocity = (to - from) / _travelLength;
    co_await Glide(_travelLength, [&](float t) { PlaceBase(Lerp(from, to, t)); });
    co_await Seconds(_pauseLength);
  }
}

void Vivo9000CircularSawObstacle::PlaceBase(const Vector3& position) {
  _sawBaseTransform->SetPosition(position);
  // The touch zone is moved along by its centre, or it would stay behind while the saw travels.
  _collider->Center = _sawBaseTransform->GetLocalPosition();
}

void Vivo9000CircularSawObstacle::OnTriggerEnter(Collider& other) {
  if (!_isExploding) HarmAnything(other, _damageToPlayer, false);
}

void Vivo9000CircularSawObstacle::TakeDamage(bool damagerIsPlayer, int damageLevel) {
  if (damageLevel < static_cast<int>(Vivo9000PlayerForm::Super) || _isExploding || !damagerIsPlayer) return;
  _isExploding = true;
  // The travel must end first, because it still moves the base, which is dropped below.
  StopAllRoutines();
  // Taken off the base, so that it isn't destroyed along with it and can fly off for 2 seconds.
  _sawTransform->SetParent(&GetTransform());
  SceneObject& blade = _sawTransform->GetObject();
  const Ref<Rigidbody> body = blade.Add<Rigidbody>();
  blade.Add<SphereCollider>()->Radius = 0.5f;
  const Vector3 kick(_velocity.x * 2, 9, _velocity.z * 2);
  body->AddForce(kick, ForceMode::Impulse);
  body->AddTorque(kick, ForceMode::Impulse);
  Destroy(&blade, 2);
  Vivo9000PayScore(_score);
  // Nulled as it goes, which ends the turning in OnFrame.
  Destroy(&std::exchange(_sawBaseTransform, nullptr)->GetObject());
}

// ---------------------------------------------------------------------------------------------------- crate and barrel

DESCRIBE(Vivo9000CrateObstacle, FIELDS(_model, _brokenModel, _enemyTemplates, _damageToPlayer, _score))

void Vivo9000CrateObstacle::OnTriggerEnter(Collider& other) {
  if (!_isExploding) HarmFigure(other, _damageToPlayer, Vivo9000EnemyType::Small, false);
}

void Vivo9000CrateObstacle::TakeDamage(bool damagerIsPlayer, int) {
  if (std::exchange(_isExploding, true)) return;
  if (damagerIsPlayer) Vivo9000PayScore(_score);
  _model->SetActive(false);
  _brokenModel->SetActive(true);
  const Ref<Transform> root = Vivo9000LevelController::Instance->GetRoot();
  // These come out at once, whatever the fighter's form.
  for (const auto& enemy : _enemyTemplates)
    if (enemy) Copy(enemy, GetTransform().GetPosition(), GetTransform().GetRotation(), root)->Spawn();
  Destroy(&GetObject(), 3);
}

DESCRIBE(Vivo9000ExplosiveObstacle, FIELDS(_vfx, _vfxOffset, _areaRadius, _explosionSpeed, _damageToPlayer, _score))

void Vivo9000ExplosiveObstacle::TakeDamage(bool damagerIsPlayer, int) {
  // Set before the blast exists, so a blast that reaches this barrel in its last 0.1 seconds does
  // nothing more.
  if (std::exchange(_isExploding, true)) return;
  if (damagerIsPlayer) Vivo9000PayScore(_score);
  Destroy(&GetObject(), 0.1f);
  // _explosionSpeed is a time in seconds: at 0.5 the effect lasts 3.5, which covers the growth of
  // the blast. It hangs from the level's root and so outlives the barrel.
  const auto blast =
      Vivo9000LevelController::Instance->ShowEffect(_vfx, GetTransform(), _explosionSpeed + 3, _vfxOffset);
  if (!blast) return LogWarning(GetObject().Name, " has no effect to carry its blast");
  blast->Add<Vivo9000Explosion>()->Initialize(_explosionSpeed, _areaRadius, _damageToPlayer, damagerIsPlayer);
}

DESCRIBE(Vivo9000Explosion)

void Vivo9000Explosion::Initialize(float expansionSpeed, float targetRadius, int damageToPlayer,
                                   bool instigatorIsPlayer) {
  if (std::exchange(_isInitialized, true)) return;
  _collider = GetObject().Add<SphereCollider>();
  _collider->IsTrigger = true;
  _collider->Radius = 0;
  _expansionSpeed = expansionSpeed;
  _targetRadius = targetRadius;
  _damageToPlayer = damageToPlayer;
  _instigatorIsPlayer = instigatorIsPlayer;
}

void Vivo9000Explosion::OnFrame() {
  if (!_isInitialized) return;
  // With a radius of 4 and 0.5 seconds, the blast reaches 2 after 0.25. At 0 seconds this branch
  // is skipped, and the division with it.
  if (_timer < _expansionSpeed) {
    _timer += Time::Step;
    _collider->Radius = _targetRadius * Clamp01(_timer / _expansionSpeed);
  } else {
    _isInitialized = false;
    Destroy(_collider);
  }
}

void Vivo9000Explosion::OnTriggerEnter(Collider& other) {
  if (_isInitialized) HarmAnything(other, _damageToPlayer, _instigatorIsPlayer);
}

// ------------------------------------------------------------------------------------------------------------ power-up

DESCRIBE(Vivo9000PowerUp, FIELDS(_model, _respawnDelay, _power, _score, OnSpawned, OnPickedUp), OPERATIONS(Respawn))

void Vivo9000PowerUp::OnCreated() {
  _collider = Find<Collider>();
  Respawn();
}

void Vivo9000PowerUp::Show(bool isActive) {
  _isActive = isActive;
  _collider->SetEnabled(isActive);
  _model->SetActive(isActive);
  (isActive ? OnSpawned : OnPickedUp).Invoke(_model->GetTransform().GetPosition());
}

void Vivo9000PowerUp::Respawn() {
  if (_isActive) return;
  // Also drops a RespawnCRT still waiting when someone else calls this; left alone, it could cut
  // short the wait after the next pick-up.
  StopAllRoutines();
  Show(true);
}

bool Vivo9000PowerUp::TryPickUp(int& powerAmount) {
  // Written on failure too, so the caller reads 0 from a power-up that is gone.
  powerAmount = _isActive ? _power : 0;
  if (!_isActive) return false;
  Vivo9000PayScore(_score);
  Show(false);
  StartRoutine(RespawnCRT());
  return true;
}

Routine Vivo9000PowerUp::RespawnCRT() {
  co_await Seconds(_respawnDelay);
  Respawn();
}
