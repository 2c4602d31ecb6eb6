#pragma once

#include <vector>

#include "Engine/Interface/Label.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Engine/Scene/Scene.h"

// Spiders and stickmen run at each other in pairs. That is a show: the spiders win if they are more.
class VevaVevUdove_Swarm : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> StickmenSpawnUnit, SpiderSwarmUnit;
  // Two corners of where the stickmen appear, and where the spiders that are left over run to.
  std::vector<engine::Ref<engine::Transform>> SpawnPointsHuman;
  std::vector<engine::Ref<engine::ParticleSystem>> PoffVFX;
  float StickmenSpeed = 0;  // of the spiders, in metres per physics step
  float SpiderSpeed = 0;    // of the stickmen
  engine::Ref<engine::Label> StickmanSwarmNr;
  std::vector<engine::Ref<engine::ParticleSystem>> Explosions;  // on a win

  void StartFight(int defenders, int attackers, const engine::Vector3& atckSpawnPos,
                  const engine::Ref<engine::Label>& SwarmUiNr);
  void MoveUnit(engine::Transform& unit, engine::Transform& target, float speed);
  void MoveUnit(engine::Transform& unit, const engine::Vector3& target, float speed);
  engine::Routine BattleSpawner();
  engine::Routine StickmenSpawn();
  engine::Vector3 GetHumanPoint(int index) const;  // its own place where the list has none

  void OnPhysicsStep() override;

 private:
  using Units = std::vector<engine::Ref<engine::Transform>>;

  engine::Ref<engine::Transform> Spawn(const engine::Ref<engine::SceneObject>& unit, const engine::Vector3& position);
  void MoveSide(const Units& side, const Units& others, const engine::Vector3& goalOfSurplus, float speed);

  int _defAmount = 0, _attAmount = 0;
  Units _stickmen, _spiders;
  engine::Vector3 _attackSpawn;
  bool _spawnStarted = false;
  COMPONENT(VevaVevUdove_Swarm, engine::Component)
};

// On the city's trigger, tagged "Finish".
class VevaVevUdove_CityFight : public engine::Component {
 public:
  engine::Ref<VevaVevUdove_Swarm> Swarm;
  int StickmenAmount = 0;
  engine::Ref<engine::Label> DefendersNr;  // designers write it

  void StartFight(int amount, const engine::Vector3& pos, const engine::Ref<engine::Label>& SwarmUi) {
    Swarm->StartFight(StickmenAmount, amount, pos, SwarmUi);
  }
  COMPONENT(VevaVevUdove_CityFight, engine::Component)
};
