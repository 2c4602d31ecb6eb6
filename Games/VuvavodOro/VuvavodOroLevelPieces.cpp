/*
 * Level pieces that react to what enters their triggers. An explosive hideable waits, kills the
 * guards that its explosion radius has listed, moves the creature out and destroys itself once the
 * effect has ended. An obstacle listens to the creature's hiding for as long as that is in its
 * trigger.
 */
#include "Games/VuvavodOro/VuvavodOroLevelPieces.h"

#include "Engine/Scene/Scene.h"
#include "ZidFramework/Core/Finding.h"

using namespace engine;

DESCRIBE(VuvavodOroExplosionRadius)

void VuvavodOroExplosionRadius::OnTriggerEnter(Collider& other) {
  if (const auto guard = OwnerOf<VuvavodOroEnemy>(other)) EnemiesInRange.push_back(guard);
}

void VuvavodOroExplosionRadius::OnTriggerExit(Collider& other) {
  const auto guard = OwnerOf<VuvavodOroEnemy>(other);
  // Removes one entry for each collider that leaves, so a guard with two stays listed until both
  // are out.
  if (const auto entry = std::ranges::find(EnemiesInRange, guard); guard && entry != EnemiesInRange.end())
    EnemiesInRange.erase(entry);
}

DESCRIBE(VuvavodOroHideable,
         FIELDS(HideTransform, ItemCollider, ItemMesh, IsExplosive, TimeUntilExplosion, ExplosionRadius,
                ExplosionEffect),
         OPERATIONS(SetCollliderEnabled, StopExploding))

void VuvavodOroHideable::Explode(const Ref<VuvavodOroPlayerController>& player) {
  if (IsExplosive && !_isExploding) StartRoutine(WaitAndExplode(player));
}

void VuvavodOroHideable::StopExploding() {
  // After the blast the routine must run on to reach Destroy. Before it, stopping resets the wait,
  // and the next Explode starts from the full time.
  if (!IsExplosive || _isDestroyed) return;
  _isExploding = false;
  StopAllRoutines();
}

Routine VuvavodOroHideable::WaitAndExplode(Ref<VuvavodOroPlayerController> player) {
  _isExploding = true;
  co_await Seconds(TimeUntilExplosion);
  // Taking the list out first means that guards leaving the trigger meanwhile can't change the one
  // being walked through.
  for (const Ref<VuvavodOroEnemy>& guard : std::exchange(ExplosionRadius->EnemiesInRange, {}))
    if (guard) guard->Die();
  if (player) player->MoveOutOfHideableItem(this);
  ExplosionEffect->GetObject().SetActive(true);
  ExplosionEffect->Play();
  ItemMesh->SetEnabled(false);
  _isDestroyed = true;
  co_await Until([this] { return !ExplosionEffect->IsPlaying(); });
  Destroy(&GetObject());
}

DESCRIBE(VuvavodOroObstacle, FIELDS(_collider))

void VuvavodOroObstacle::OnTriggerEnter(Collider& other) {
  const auto player = OwnerOf<VuvavodOroPlayerController>(other);
  if (!player) return;
  player->OnIsHiddenChanged.AddListener({this, &Self::OnPlayerHiddenChanged});
  // The creature may come in already hidden, and the event only tells of later changes.
  OnPlayerHiddenChanged(player->IsHidden());
}

void VuvavodOroObstacle::OnTriggerExit(Collider& other) {
  const auto player = OwnerOf<VuvavodOroPlayerController>(other);
  if (!player) return;
  player->OnIsHiddenChanged.RemoveListener({this, &Self::OnPlayerHiddenChanged});
  // Nothing is heard from the creature any more, so the collider must not be left off.
  _collider->SetEnabled(true);
}

DESCRIBE(VuvavodOroPuddle)
DESCRIBE(VuvavodOroGoal)
