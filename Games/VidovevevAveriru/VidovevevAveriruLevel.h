#pragma once

#include "ZidFramework/Core/Levels.h"

class VidovevevAveriruEnvironmentSO;

// A track as one line of cells, spread evenly over its length. The first character of each says what stands there.
struct VidovevevAveriruLevelDataSerializable : LevelDataFromTextBaseSerializable {
  enum class ObstacleType {
    GROUP_3,
    GROUP_4,
    GROUP_5,
    GROUP_6,
    GROUP_7,
    GROUP_8,
    GROUP_9,
    OBSTACLE,
    LEFT_ENEMY,
    RIGHT_ENEMY,
    PUSHABLE,
    UNDEFINED
  };
  enum class CelebrityType { ZORVELLE, PLENDARIS };

  struct TrackObstacle {
    float ZPosition = 0;
    ObstacleType Type = ObstacleType::UNDEFINED;
    bool operator==(const TrackObstacle&) const = default;
  };

  // Entry k of one list belongs to entry k of the other.
  struct ObstacleDictionary {
    std::vector<ObstacleType> ObstacleTypes;
    std::vector<char> Shortcuts;

    static ObstacleDictionary MakeDefault();
    ObstacleType FindObstacleType(char shortcut) const;
    char FindShortcut(ObstacleType type) const;
    RECORD(ObstacleDictionary)
  };

  float TrackLength = 0;
  ObstacleDictionary Dictionary = ObstacleDictionary::MakeDefault();
  engine::Ref<VidovevevAveriruEnvironmentSO> EnvironmentSO;
  CelebrityType Celebrity = CelebrityType::ZORVELLE;

  std::vector<TrackObstacle> TrackObstacles;

  void ParseLevelData() override;
  void ConvertString();  // for authoring: tabs separate cells too
  RECORD(VidovevevAveriruLevelDataSerializable, LevelDataFromTextBaseSerializable)
};

// A level as an asset.
class VidovevevAveriruLevelDataSO : public LevelDataFromTextBaseSO {
 public:
  VidovevevAveriruLevelDataSerializable Data;

  LevelDataFromTextBaseSerializable* GetSerializableLevelDataFromText() override { return &Data; }
  ASSET(VidovevevAveriruLevelDataSO, LevelDataFromTextBaseSO)
};

// What a track is built of. Of several templates in a list, the last is never drawn; of none, it says so.
class VidovevevAveriruEnvironmentSO : public engine::DataAsset {
 public:
  struct ObstaclesCategory {
    std::vector<engine::Ref<engine::SceneObject>> Obstacles;
    RECORD(ObstaclesCategory)
  };

  engine::Ref<engine::SceneObject> FinishLineChunk;
  float LevelChunkLength = 0;

  engine::Ref<engine::SceneObject> GetRandomObstacle(VidovevevAveriruLevelDataSerializable::ObstacleType type) const;
  engine::Ref<engine::SceneObject> GetRandomChunk() const;

 private:
  std::vector<ObstaclesCategory> _obstaclesCategories;  // in the order of the types
  std::vector<engine::Ref<engine::SceneObject>> _chunksToSpawn;
  ASSET(VidovevevAveriruEnvironmentSO, engine::DataAsset)
};
