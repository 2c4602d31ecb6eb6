#pragma once

// What a race's lanes are made of.

#include <vector>

#include "Engine/Physics/Collider.h"
#include "Engine/Physics/Rigidbody.h"
#include "Engine/Rendering/Camera.h"
#include "ZidFramework/Core/Levels.h"
#include "ZidFramework/Meta/AudioManager.h"

// The blocks that every lane has from start to finish, and the vehicles on offer.
struct DizozivirazUruLevelDataSerializable : LevelDataBaseSerializable {
  // A terrain, and the vehicle that suits it. Lists "by vehicle" and "by terrain" have this order.
  enum class ObstacleType { NATURAL, ENEMY, BARREL, LAVA, WATER, SOLID_BLOCK };

  struct LevelBlockInfo {
    ObstacleType Type = ObstacleType::NATURAL;
    bool IsAICorrect = false;  // computer racers take the right vehicle at once
    int Length = 2;            // tiles of a metre; of a SOLID_BLOCK, upwards
    RECORD(LevelBlockInfo)
  };

  std::vector<ObstacleType> SelectedTypes;
  std::vector<LevelBlockInfo> LevelBlocks;
  RECORD(DizozivirazUruLevelDataSerializable, LevelDataBaseSerializable)
};

using DizozivirazUruType = DizozivirazUruLevelDataSerializable::ObstacleType;

// The entry of a list by vehicle, terrain or speed. One that is missing is logged, and reads as none or zero.
template <class Entry, class Key>
Entry DizozivirazUruEntry(const std::vector<Entry>& list, Key key, const char* listName) {
  if (static_cast<std::size_t>(key) < list.size()) return list[static_cast<std::size_t>(key)];
  engine::LogError(listName, " has no entry for ", key);
  return {};
}

class DizozivirazUruLevelDataSO : public LevelDataBaseSO {
 public:
  DizozivirazUruLevelDataSerializable Data;

  LevelDataBaseSerializable* GetSerializableLevelData() override { return &Data; }
  ASSET(DizozivirazUruLevelDataSO, LevelDataBaseSO)
};

// One terrain of one lane. It lays its own tiles, and its box trigger tells the racer what it has entered.
class DizozivirazUruObstacleController : public engine::Component {
 public:
  enum class SpeedTypes { NO_SPEED, SLOW, FAST, DEATH };

  struct ObstacleInfo {
    DizozivirazUruType ObstacleType = DizozivirazUruType::NATURAL;
    std::vector<SpeedTypes> SpeedTable;  // by vehicle
    engine::Vector3 Direction{0, 0, 1};  // forward, or up for a cliff
    bool EnableGravity = false;          // for the racer

    SpeedTypes GetSpeed(DizozivirazUruType vehicle) const {
      return DizozivirazUruEntry(SpeedTable, vehicle, "SpeedTable");
    }
    SpeedTypes GetMaxSpeed() const;  // DEATH, if the table holds it
    RECORD(ObstacleInfo)
  };

  const ObstacleInfo& GetInfo() const { return _info; }
  void InitializeTile(int length, const engine::Vector3& startPosition,
                      const engine::Ref<engine::Camera>& reflectionCamera,
                      const engine::Ref<engine::Camera>& refractionCamera, bool isPreviousCliff);

  void OnCreated() override { _correspondingTrigger = Find<engine::BoxCollider>(); }
  void OnTriggerEnter(engine::Collider& other) override;
  void OnTriggerExit(engine::Collider& other) override;

 private:
  void LayWater(int length, int firstTile);
  void LayTiles(int length);
  void FitColliders(float length, float triggerShare);
  engine::Ref<engine::SceneObject> GetMiddleTile(int index) const;

  ObstacleInfo _info;
  bool _doesEnemyReport = true;  // a computer racer chooses its next vehicle here
  engine::Ref<engine::SceneObject> _middleTileTemplate;
  engine::Ref<engine::SceneObject> _middleTileObstacleTemplate;  // once, half way
  engine::Ref<engine::SceneObject> _middleTileTemplateEmpty;
  bool _useMiddleTileTemplateModCount = false;  // only every so many tiles are middle tiles, the others empty
  int _middleTileTemplateModCount = 1;
  engine::Ref<engine::Transform> _endTile;
  engine::Ref<engine::Transform> _collider;  // a cube of a metre, stretched to be the ground or the wall
  float _triggerLengthPercentage = 1;        // share of the length
  bool _isWaterBlock = false;                // it is stretched as a whole

  engine::Ref<engine::BoxCollider> _correspondingTrigger;
  COMPONENT(DizozivirazUruObstacleController, engine::Component)
};

// The finish line.
class DizozivirazUruWinTrigger : public engine::Component {
 public:
  void OnTriggerEnter(engine::Collider& other) override;
  COMPONENT(DizozivirazUruWinTrigger, engine::Component)
};

// Falls apart before a racer.
class DizozivirazUruWallController : public engine::Component {
 public:
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  std::vector<engine::Ref<engine::Rigidbody>> _rigidbodies;
  AudioSFXData _destructionSound;
  COMPONENT(DizozivirazUruWallController, engine::Component)
};
