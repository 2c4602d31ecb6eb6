#pragma once

#include <vector>

#include "Games/DadazUredideDeda/DadazUredideDedaPickups.h"
#include "ZidFramework/Effects/ObjectEffects.h"

// Breaks for a racer with enough fat, throws a thinner one back, and takes its price from both.
class DadazUredideDedaWall : public engine::Component {
 public:
  float RequiredFat = 0.3f;
  engine::Ref<ExplosionForceEffect> ExplosionEffect;  // holds its pieces
  std::vector<engine::Ref<engine::Material>> TeamMaterials;
  engine::Vector2 PitchRange{1, 1};  // of breaking, from the first wall of a row on
  int PitchRangeCount = 5;           // walls until the last pitch is reached
  engine::Ref<engine::AudioSource> SfxSource;
  engine::Ref<engine::AudioClip> ClipBreak, ClipFail;
  engine::SceneEvent OnPlayerBounced;  // he has too little fat
  int Team = 0;
  int WallInRow = 0;

  void Setup(int wallInRow, int team);
  void Break(const engine::Vector3& position);
  bool IsDone() const { return _isDone; }  // punched, and about to break

  void OnCollisionBegin(const engine::Collision& collision) override;

 private:
  engine::Routine GiveWayCRT(engine::Ref<DadazUredideDedaCharacterController> racer, engine::Vector3 push);
  void PlayForPlayer(const engine::Ref<engine::AudioClip>& clip, float pitch);

  bool _isDone = false;
  COMPONENT(DadazUredideDedaWall, engine::Component)
};

// One team's straight way to the next platform, with a row of walls.
class DadazUredideDedaBridge : public engine::Component, public IDadazUredideDedaTeamFloor {
 public:
  engine::Ref<engine::Transform> Start, End;
  engine::Ref<DadazUredideDedaWall> WallTemplate;
  int WallCount = 0;
  std::vector<engine::Ref<engine::SceneObject>> TeamObjects;  // only its team's is shown
  std::vector<engine::Ref<DadazUredideDedaWall>> Walls;       // from the start on; broken ones read as none

  int GetRestrictedToTeam() const override { return _restrictedToTeam; }
  void SetTeam(int teamIndex);
  engine::Ref<DadazUredideDedaWall> GetFirstObstacle() const;

 private:
  int _restrictedToTeam = 0;
  COMPONENT(DadazUredideDedaBridge, engine::Component)
};

// Where racers feed. What is eaten comes back in the same place.
class DadazUredideDedaPlatform : public engine::Component {
 public:
  static constexpr float RespawnTime = 2;  // seconds

  std::vector<engine::Ref<DadazUredideDedaBridge>> Bridges;  // by team
  engine::Ref<DadazUredideDedaSpawner> Spawner;

  engine::Ref<DadazUredideDedaFatPickup> GetPickup(
      const DadazUredideDedaCharacterController& racer) const;  // any of his team's
  const engine::Bounds& GetBounds() const { return _bounds; }

  void OnCreated() override;

 private:
  void Fill(int index);
  engine::Routine RefillCRT(int index);

  std::vector<engine::Ref<DadazUredideDedaFatPickup>> _pickupInstances;  // by spawn point
  engine::Bounds _bounds;
  COMPONENT(DadazUredideDedaPlatform, engine::Component)
};

// A trigger. Who arrives is put on its origin.
class DadazUredideDedaGoalPlatform : public engine::Component {
 public:
  SafeEvent<DadazUredideDedaCharacterController&> OnGoalEntered;

  void OnTriggerEnter(engine::Collider& other) override;
  COMPONENT(DadazUredideDedaGoalPlatform, engine::Component)
};

// The root of a level's template, beside a NavMeshDataModel.
class DadazUredideDedaLevel : public engine::Component {
 public:
  SafeEvent<DadazUredideDedaCharacterController&> OnGameOver;  // somebody arrived
  engine::Ref<DadazUredideDedaGoalPlatform> Goal;
  std::vector<engine::Ref<engine::Transform>> PlayerSpawnPoints;  // by team, the player's first
  std::vector<engine::Ref<DadazUredideDedaPlatform>> Platforms;   // in the order of the race
  engine::Ref<engine::Material> SkyboxMaterial;                   // none: the scene's

  void OnCreated() override;
  COMPONENT(DadazUredideDedaLevel, engine::Component)
};
