/*
 * Runs a level's castle, its stream of enemies, and the modifiers on its field. Changes in the
 * castle's health set groups of its pieces loose, while the spawner and the level root work from
 * countdowns. Both hand their units to the actor controller together with a faction.
 */
#include "Games/VazarovedUdavuv/VazarovedUdavuvLevel.h"

#include "Engine/Math/Random.h"
#include "Engine/Rendering/Lines.h"
#include "Engine/Scene/Scene.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

DESCRIBE(VazarovedUdavuvRigidbodyCollapse, FIELDS(ExplosionForce, Bodies, Chunks), OPERATIONS(Collapse))

void VazarovedUdavuvRigidbodyCollapse::OnCreated() {
  // Shuffling a copy once fixes the groups, so different chunk numbers hit different entries.
  _bodies = Bodies;
  ListUtilityZid::Shuffle(_bodies);
}

void VazarovedUdavuvRigidbodyCollapse::Collapse(int chunk) {
  const int count = static_cast<int>(_bodies.size());
  // Rounding up leaves no body over: 10 bodies in 3 chunks make groups of 4, 4 and 2. A chunk
  // number outside the range selects nothing.
  const int each = CeilToInt(static_cast<float>(count) / std::max(Chunks, 1));
  for (int i = std::max(each * chunk, 0); i < std::min(count, each * (chunk + 1)); ++i) {
    const Ref<Rigidbody>& body = _bodies[i];
    if (!body) continue;
    // Forces don't move a kinematic body, so this has to come before the impulse.
    body->IsKinematic = false;
    const Vector3 away = body->GetTransform().GetPosition() - GetTransform().GetPosition();
    body->AddForce(away.Normalized() * ExplosionForce, ForceMode::Impulse);
  }
}

DESCRIBE(VazarovedUdavuvEnemyCastle, FIELDS(OnCollapse, Health, DestroyList, CollapseEffect))

void VazarovedUdavuvEnemyCastle::OnCreated() {
  Health->OnUpdate.AddListener({this, &Self::Crumble});
  Health->OnDie.AddListener({this, [this] { Destroy(Health); }});
}

void VazarovedUdavuvEnemyCastle::Crumble() {
  // Groups go from high to low: a health of 3 frees group 2, and a health of 1 frees group 0.
  if (Health->CurrentHealth > 0) CollapseEffect->Collapse(Health->CurrentHealth - 1);
}

void VazarovedUdavuvEnemyCastle::Collapse() {
  // Listeners hear of the collapse before the objects are destroyed.
  OnCollapse.Invoke();
  ListUtilityZid::DestroyObjects(DestroyList);
}

DESCRIBE(VazarovedUdavuvEnemySpawnController, FIELDS(ActorController, EnemyTypeTemplate, SpawnTime, SpawnTransform))

void VazarovedUdavuvEnemySpawnController::Setup() {
  Super::Setup();
  ActorController = FindInScenes<VazarovedUdavuvActorController>();
}

void VazarovedUdavuvEnemySpawnController::CustomUpdate() {
  // The countdown starts at 0, so the first update already spawns. It is then set back to the full
  // SpawnTime, and at most one enemy comes per update.
  _spawnTimeRemaining -= Time::Step;
  if (_spawnTimeRemaining >= 0) return;
  _spawnTimeRemaining = SpawnTime;
  SpawnEnemy();
}

void VazarovedUdavuvEnemySpawnController::SpawnEnemy() {
  const auto unit = Copy(EnemyTypeTemplate, SpawnTransform->GetPosition(), SpawnTransform->GetRotation());
  ActorController->SpawnActorFromTypeInstance(unit, VazarovedUdavuvHealthEntity::kEnemyFaction);
}

DESCRIBE(VazarovedUdavuvLevelDefinition,
         FIELDS(EnemyCastle, EnemySpawner, LocalModifierSpawnBounds, ModifierRespawnTime, SpawnModifiers,
                PlayerStartingUnits, EnemyStartingUnits))

void VazarovedUdavuvLevelDefinition::OnCreated() {
  // Unlike the enemy spawner, this countdown starts full, so the first modifier has to wait.
  _modifierRespawnTimeRemaining = ModifierRespawnTime;
  const auto actors = FindInScenes<VazarovedUdavuvActorController>();
  for (const auto& unit : PlayerStartingUnits)
    actors->SpawnActorFromTypeInstance(unit, VazarovedUdavuvHealthEntity::kPlayerFaction);
  for (const auto& unit : EnemyStartingUnits)
    actors->SpawnActorFromTypeInstance(unit, VazarovedUdavuvHealthEntity::kEnemyFaction);
}

void VazarovedUdavuvLevelDefinition::OnFrame() {
  // The countdown stands still while a modifier exists, so the wait begins when the last one is
  // gone. The empty list is ruled out here because SpawnModifier picks from it unchecked.
  if (_spawnModifier || SpawnModifiers.empty()) return;
  _modifierRespawnTimeRemaining -= Time::Step;
  if (_modifierRespawnTimeRemaining > 0) return;
  _modifierRespawnTimeRemaining = ModifierRespawnTime;
  SpawnModifier();
}

void VazarovedUdavuvLevelDefinition::SpawnModifier() {
  const Vector3 min = LocalModifierSpawnBounds.Min(), max = LocalModifierSpawnBounds.Max();
  // The box is relative to the level, and its height isn't used: modifiers appear level with the
  // root. As children of the root, they belong to it.
  const Vector3 offset{Random::Range(min.x, max.x), 0, Random::Range(min.z, max.z)};
  _spawnModifier = Copy(ListUtilityZid::GetAtRandomIndex(SpawnModifiers), GetTransform().GetPosition() + offset,
                        Quaternion::Identity, &GetTransform());
}

void VazarovedUdavuvLevelDefinition::OnDrawLines() {
  Lines::Color = Color::Green;
  Lines::Box(GetTransform().GetPosition() + LocalModifierSpawnBounds.Center, LocalModifierSpawnBounds.Size());
}
