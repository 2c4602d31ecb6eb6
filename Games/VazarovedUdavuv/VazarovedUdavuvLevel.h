#pragma once

#include "Engine/Physics/Rigidbody.h"
#include "Games/VazarovedUdavuv/VazarovedUdavuvUnits.h"

// Lets the pieces of a building fly off, group by group, in another order each time.
class VazarovedUdavuvRigidbodyCollapse : public engine::Component {
 public:
  float ExplosionForce = 0;                            // an impulse, away from this object
  std::vector<engine::Ref<engine::Rigidbody>> Bodies;  // kinematic until then
  int Chunks = 1;                                      // groups

  void Collapse(int chunk);

  void OnCreated() override;

 private:
  std::vector<engine::Ref<engine::Rigidbody>> _bodies;
  COMPONENT(VazarovedUdavuvRigidbodyCollapse, engine::Component)
};

// What the player has to destroy. It crumbles as its health falls.
class VazarovedUdavuvEnemyCastle : public engine::Component {
 public:
  engine::SceneEvent OnCollapse;
  engine::Ref<VazarovedUdavuvHealthEntity> Health;
  std::vector<engine::Ref<engine::SceneObject>> DestroyList;  // at the collapse
  engine::Ref<VazarovedUdavuvRigidbodyCollapse> CollapseEffect;

  void Collapse();

  void OnCreated() override;

 private:
  void Crumble();
  COMPONENT(VazarovedUdavuvEnemyCastle, engine::Component)
};

// Sends out one enemy after the other, the first at once.
class VazarovedUdavuvEnemySpawnController : public GameplayBehaviourBaseUpdateable {
 public:
  engine::Ref<VazarovedUdavuvActorController> ActorController;
  engine::Ref<VazarovedUdavuvUnitType> EnemyTypeTemplate;
  float SpawnTime = 4;  // seconds
  engine::Ref<engine::Transform> SpawnTransform;

  void SpawnEnemy();

  void Setup() override;
  void CustomUpdate() override;

 private:
  float _spawnTimeRemaining = 0;
  COMPONENT(VazarovedUdavuvEnemySpawnController, GameplayBehaviourBaseUpdateable)
};

// The root of a level: it sends the first armies to fight, and keeps a modifier on the field.
class VazarovedUdavuvLevelDefinition : public engine::Component {
 public:
  engine::Ref<VazarovedUdavuvEnemyCastle> EnemyCastle;
  engine::Ref<VazarovedUdavuvEnemySpawnController> EnemySpawner;
  engine::Bounds LocalModifierSpawnBounds;
  float ModifierRespawnTime = 2;  // seconds
  std::vector<engine::Ref<VazarovedUdavuvSpawnModifier>> SpawnModifiers;
  std::vector<engine::Ref<VazarovedUdavuvUnitType>> PlayerStartingUnits;
  std::vector<engine::Ref<VazarovedUdavuvUnitType>> EnemyStartingUnits;

  void OnCreated() override;
  void OnFrame() override;
  void OnDrawLines() override;

 private:
  void SpawnModifier();

  float _modifierRespawnTimeRemaining = 0;
  engine::Ref<VazarovedUdavuvSpawnModifier> _spawnModifier;
  COMPONENT(VazarovedUdavuvLevelDefinition, engine::Component)
};
