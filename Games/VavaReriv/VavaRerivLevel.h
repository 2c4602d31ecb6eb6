#pragma once

#include <deque>
#include <vector>

#include "Engine/Math/Vector.h"
#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/Levels.h"

namespace engine {
class NavigationData;
}
class VavaRerivLadderBuildArea;
class VavaRerivPickupHuman;

struct LevelDataSerializable_VavaReriv : LevelDataBaseSerializable {
  engine::Ref<engine::SceneObject> LevelTemplate;  // its first children are where the player and the enemies start
  engine::Ref<engine::NavigationData> NavMeshData;

  engine::Ref<engine::Transform> GetSpawnPoint(int index) const;  // 0 is the player's; none is logged
  RECORD(LevelDataSerializable_VavaReriv, LevelDataBaseSerializable)
};

class LevelDataSO_VavaReriv : public LevelDataBaseSO {
 public:
  LevelDataSerializable_VavaReriv LevelDataSerializable;

  LevelDataBaseSerializable* GetSerializableLevelData() override { return &LevelDataSerializable; }
  ASSET(LevelDataSO_VavaReriv, LevelDataBaseSO)
};

// Its children are a level's floors from the bottom up; the top one holds the goal.
class VavaRerivLevelTemplateData : public engine::Component {
 public:
  using PickupList = std::vector<engine::Ref<VavaRerivPickupHuman>>;
  using BuildAreaList = std::vector<engine::Ref<VavaRerivLadderBuildArea>>;

  int LevelNum = 0;  // floors below the top
  engine::Vector3 GoalPosition;
  std::vector<float> PlatformHeights;     // of each floor
  std::vector<PickupList> Pickups;        // of each floor below the top
  std::vector<BuildAreaList> BuildAreas;  // likewise

  void Init(int levelNum);
  void Unsetup();
  COMPONENT(VavaRerivLevelTemplateData, engine::Component)
};

// The first runner in its trigger decides the level.
class VavaRerivLevelGoal : public engine::Component {
 public:
  void OnTriggerEnter(engine::Collider& other) override;
  COMPONENT(VavaRerivLevelGoal, engine::Component)
};

// Builds the level and keeps its floors stocked with humans. In the list of behaviours it stands before the main
// controllers. New humans come up to 24 m beside x = 0 and 12 m around z = 30 * floor - 2, so floors belong there.
class VavaRerivLevelController : public GameplayBehaviourBase {
 public:
  inline static Singleton<VavaRerivLevelController> Instance;

  engine::Ref<engine::SceneObject> PickupTemplate;
  int FloorNum = 3;                // below the top
  int MaxPickupsPerFloor = 8;      // below that, each one that is taken is replaced
  float PickupSummonDelay = 1.5f;  // seconds

  engine::Ref<VavaRerivLevelTemplateData> LevelTemplateData;
  engine::Ref<engine::SceneObject> LevelInstance;
  SafeEvent<engine::Ref<VavaRerivPickupHuman>> OnPickupSpawned;

  void Setup() override;
  void Stop() override;
  void Unsetup(bool isQuittingGameplay) override { Stop(); }

  void AddPickupToFloor(const engine::Ref<VavaRerivPickupHuman>& pickup, int floorNum);
  void RemovePickup(const engine::Vector3& position);
  engine::Vector3 SamplePositionOnFloor(int floor);

  void OnQuitting() override;
  void OnDrawLines() override;

 private:
  void ReadFloors();
  engine::Routine SummonPickupDelayed(engine::Vector3 point, int floor);

  engine::Vector3 _currentPosition;  // the last that was sampled
  std::deque<engine::RoutineHandle> _runningSummonPickupRoutines;
  COMPONENT(VavaRerivLevelController, GameplayBehaviourBase)
};
