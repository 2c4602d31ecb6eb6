/*
 * Lets a player and enemies shoot at each other and lose health. An entity holds the health, the
 * target and the fire delay; while steered it picks its own target, whereas an enemy gets one from
 * its trigger or from TakeTarget. Both sides shoot through AttemptToFire. A bullet moves forward
 * by itself and, on entering a trigger, changes the health of the opposite side. StoreHealth keeps
 * the new value, raises the events and tells the caller whether its owner is to die.
 */
#include "Games/Doradiro/DoradiroEntities.h"

#include <utility>

#include "Engine/Math/Random.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Core/FillOwn.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/Flat.h"
#include "ZidFramework/Core/GameplayManager.h"

using namespace engine;

// Stores a health and tells of it. True if its owner is to die.
template <class Owner>
static bool StoreHealth(const Owner& owner, int& health, int value) {
  // The value is stored before the events, so listeners find the new one. A health of 3 hit by -5
  // is stored as 0: the loss is told just if InvokeHealthLostOnZero is set, the change in any
  // case, even when the value stays the same.
  const int old = std::exchange(health, std::max(value, 0));
  if (health < old && (health > 0 || owner.InvokeHealthLostOnZero)) owner.OnCurrentHealthLost.Invoke(health);
  owner.OnCurrentHealthChanged.Invoke(health);
  return health == 0 && owner.DieOnHealthReachingZero;
}

// -------------------------------------------------------------------------------------------------------------- entity

DESCRIBE(DoradiroEntityController,
         FIELDS(UnscaledSpeed, OnDieSourcePosition, MaxTargetDistanceToFire, UseFireDelay, FirePositionXZRadius,
                OverrideFireYPosition, FireYPosition, _currentHealth, _initialHealth, DieOnHealthReachingZero,
                InvokeHealthLostOnZero, OnCurrentHealthChanged, OnCurrentHealthLost),
         OPERATIONS(SetCurrentHealth))

void DoradiroEntityController::OnEnabled() {
  // Enabling an entity again refills its health. An initial health of 0 leads straight into Die if
  // DieOnHealthReachingZero is set.
  SetCurrentHealth(_initialHealth);
  Super::OnEnabled();
}

void DoradiroEntityController::SetCurrentHealth(int value) {
  if (StoreHealth(*this, _currentHealth, value)) Die();
}

void DoradiroEntityController::ChangeHealthFromPosition(int offset, const Vector3& position,
                                                        const Callback<>& callbackOnDie) {
  SetCurrentHealth(_currentHealth + offset);
  // Looks at the health alone, so the callback and the event also come when
  // DieOnHealthReachingZero is off and Die wasn't called.
  if (_currentHealth > 0) return;
  callbackOnDie();
  OnDieSourcePosition.Invoke(position);
}

void DoradiroEntityController::OnPhysicsStep() {
  if (!IsSteered()) return;
  RefreshTarget(Walk(Time::Scale < 1 ? UnscaledSpeed : Speed));
  UpdateFireDelay();
}

void DoradiroEntityController::RefreshTarget(const Vector3& moveDirection) {
  // The target is chosen afresh in each steered step. If the closest one isn't an enemy controller
  // the cast leaves no target, and the entity faces the way it walks.
  const auto enemy = Cast<DoradiroEnemyController>(StickShooterRoster::Instance->FindClosestOnScreen(GetPosition()));
  TargetEntity = enemy ? enemy->EntityController : nullptr;
  Face(TargetEntity ? TargetEntity->RootTransform->GetPosition() - GetPosition() : moveDirection);
}

void DoradiroEntityController::UpdateFireDelay() {
  // The order matters: the delay counts down first, then a shot is tried, and a new delay is added
  // only after a real shot. A blocked attempt adds nothing, so the next step can try again.
  if (UseFireDelay && CountDown(CurrentFireDelay) && AttemptToFire()) CurrentFireDelay += FireDelay;
}

bool DoradiroEntityController::AttemptToFire() {
  if (!TargetEntity || !TargetEntity->IsAlive()) return false;
  const Vector3 target = TargetEntity->RootTransform->GetPosition();
  const float squaredDistance = Flat(target - RootTransform->GetPosition()).SquaredLength();
  if (MaxTargetDistanceToFire > 0 && MaxTargetDistanceToFire < squaredDistance) return false;
  if (!IsLineOfFireClear(Flat(GunTransform->GetPosition()) + Vector3::Up * FireCheckUpOffset, target)) return false;
  Fire(target);
  return true;
}

void DoradiroEntityController::Fire(const Vector3& targetPosition) {
  // Scatters the point aimed at, in x and z but not in height, so the spread at the target is the
  // same from near and far.
  const Vector2 scatter = Random::InCircle() * FirePositionXZRadius;
  Vector3 from = GunTransform->GetPosition();
  if (OverrideFireYPosition) from.y = FireYPosition;
  LaunchBullet(from, targetPosition + Vector3(scatter.x, 0, scatter.y));
  // Tells the place the bullet really left from, with the height override applied.
  OnBulletFiredAtPosition.Invoke(from);
}

DESCRIBE(DoradiroPlayerController, FIELDS(EntityController, OnNearMiss), OPERATIONS(EnteredTrigger))

void DoradiroPlayerController::EnteredTrigger() {
  // Shoots outside the fire delay: it neither waits for the delay nor adds to it, and a failed
  // attempt is dropped.
  if (GameplayManager::Instance->IsInGameplay() && EntityController->IsAlive()) EntityController->AttemptToFire();
}

// --------------------------------------------------------------------------------------------------------------- enemy

DESCRIBE(DoradiroEnemyController, FIELDS(EntityController, RotationFactor))

void DoradiroEnemyController::ChangeHealth(int offset, const Vector3& position) {
  // The entity handles its own death first; the callback then makes the enemy die too.
  EntityController->ChangeHealthFromPosition(offset, position, [this] { Die(); });
}

void DoradiroEnemyController::OnTriggerEnter(Collider& other) {
  if (const auto player = OwnerOf<DoradiroPlayerController>(other); player && CanUpdate)
    EntityController->TargetEntity = player->EntityController;
}

void DoradiroEnemyController::OnTriggerExit(Collider& other) {
  // Outside gameplay the target stays, so FindKiller can still return the one who was in range.
  if (CanUpdate && GameplayManager::Instance->IsInGameplay() && OwnerOf<DoradiroPlayerController>(other))
    EntityController->TargetEntity = nullptr;
}

void DoradiroEnemyController::OnPhysicsStep() {
  // Without a target the delay stands still, so an enemy doesn't use up its wait before someone
  // comes near.
  if (CanUpdate && GetTargetEntity()) EntityController->UpdateFireDelay();
}

void DoradiroEnemyController::OnLateFrame() {
  if (!CanUpdate || !GetTargetEntity()) return;
  const Quaternion wanted =
      Quaternion::LookRotation(GetTargetEntity()->RootTransform->GetPosition() - MyTransform->GetPosition());
  // A factor of 5 and a frame of 0.02 seconds turn it by a tenth of what remains, so it slows as
  // it closes in. A factor of 0 or less turns it at once.
  const float share = RotationFactor > 0 ? Time::Step * RotationFactor : 1;
  MyTransform->SetRotation(Slerp(MyTransform->GetRotation(), wanted, share));
}

void DoradiroEnemyController::TakeTarget(const Ref<Transform>& target) {
  // The target passed in must exist; if no entity is found on it, the enemy is left without a
  // target.
  EntityController->TargetEntity = target->Find<DoradiroEntityController>();
}

Ref<Transform> DoradiroEnemyController::FindKiller() const {
  // Without a current target it falls back to an entity found in the scenes, and returns null if
  // there is none.
  const auto killer = GetTargetEntity() ? GetTargetEntity() : FindInScenes<DoradiroEntityController>();
  return killer ? killer->RootTransform : nullptr;
}

// -------------------------------------------------------------------------------------------------------------- bullet

DESCRIBE(DoradiroBullet,
         FIELDS(MyRigidbody, MyTransform, Speed, InteractCollisionLayerMask, DestroyOnCollision,
                DestroyCollisionLayerMask, HealthChangeOnHit, IsPlayersBullet, ForwardPositionOffset, ExitTriggerTag))

void DoradiroBullet::OnReset() {
  FillOwn(*this, MyRigidbody);
  FillOwn(*this, MyTransform);
}

void DoradiroBullet::VisibleChanged(bool value) {
  // A bullet that leaves the view is removed, so misses don't pile up.
  if (!value) Destroy(&GetObject());
}

void DoradiroBullet::OnPhysicsStep() {
  MyRigidbody->MovePosition(MyRigidbody->GetPosition() + MyTransform->GetForward() * Time::Step * Speed);
}

void DoradiroBullet::OnTriggerEnter(Collider& other) {
  // The two masks are separate: a layer may stop a bullet without being hurt by it, or be hurt and
  // let it pass. The hit is dealt before the bullet destroys itself.
  if (InteractCollisionLayerMask.Has(other.GetObject().Layer)) Hurt(other);
  if (DestroyOnCollision && DestroyCollisionLayerMask.Has(other.GetObject().Layer)) Destroy(&GetObject());
}

void DoradiroBullet::Hurt(const Collider& other) {
  // The offset counts in seconds of flight: at a speed of 20, an offset of -0.05 puts the source
  // one metre behind the bullet.
  const Vector3 source = MyTransform->GetPosition() + MyTransform->GetForward() * Speed * ForwardPositionOffset;
  if (IsPlayersBullet) {
    // Those already dead are passed over, so a second bullet doesn't set off their death again.
    if (const auto enemy = OwnerOf<DoradiroEnemyController>(other); enemy && enemy->EntityController->IsAlive())
      enemy->ChangeHealth(HealthChangeOnHit, source);
  } else if (const auto player = OwnerOf<DoradiroPlayerController>(other);
             player && player->EntityController->IsAlive()) {
    _didDamagePlayer = true;
    player->EntityController->ChangeHealthFromPosition(HealthChangeOnHit, source);
  }
}

void DoradiroBullet::OnTriggerExit(Collider& other) {
  // A near miss is an enemy's bullet leaving the tagged trigger of a player it hasn't hurt. The
  // flag set in Hurt keeps a hit from counting as one too.
  if (IsPlayersBullet || _didDamagePlayer || other.GetObject().Tag != ExitTriggerTag) return;
  if (const auto player = OwnerOf<DoradiroPlayerController>(other)) player->NearMiss(MyTransform->GetPosition());
}

DESCRIBE(DoradiroObstacle)

// ------------------------------------------------------------------------------------------------------- for designers

DESCRIBE(DoradiroTargetingController, FIELDS(MyTransform))

void DoradiroTargetingController::FindClosestTarget(const std::vector<Ref<DoradiroEntityController>>& entities) {
  _target = LeastOf(entities, [this](const DoradiroEntityController& entity) {
    const Vector3 way = Flat(entity.GetPosition() - MyTransform->GetPosition());
    // Squared lengths order the same way as lengths, 9 before 16 as 3 before 4, and spare the
    // root. Dead or unseen entities get infinity, so any living, visible one comes before them.
    return entity.IsAlive() && entity.IsVisible ? way.SquaredLength() : Infinity;
  });
}

DESCRIBE(DoradiroHealthEntityController,
         FIELDS(_currentHealth, _initialHealth, DieOnHealthReachingZero, InvokeHealthLostOnZero, OnCurrentHealthChanged,
                OnCurrentHealthLost, OnDie),
         OPERATIONS(SetCurrentHealth))

void DoradiroHealthEntityController::SetCurrentHealth(int value) {
  // Follows the same rules as the entity's health, but raises an event in place of calling Die,
  // after the health events.
  if (StoreHealth(*this, _currentHealth, value)) OnDie.Invoke();
}
