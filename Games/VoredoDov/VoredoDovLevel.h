#pragma once

#include "ZidFramework/Play/TextTrack.h"

namespace VoredoDov {

// Also the index of that form in the player's list.
enum class VoredoDovTransformationType { SUPERHERO, CAR, FAST_ANIMAL, SPY, ARMCHAIR, SLOW_ANIMAL };

// A level: a grid of one-letter symbols, and the forms that its gates give. Its size is in floor units.
struct VoredoDovLevelDataSerializable : TextTrackSerializable {
  static constexpr float kMetresPerUnit = 10;

  enum class ObstacleType { ENEMY, LETHAL_OBSTACLE, WALL, GATE_WIDE, GATE_ONE, UNDEFINED };

  struct ObstacleInfo {
    ObstacleType Type = ObstacleType::UNDEFINED;
    engine::Vector3 Position;  // metres from the floor's origin
  };

  // Entry k of one list belongs to entry k of the other.
  struct ObstacleDictionary {
    std::vector<char> ObstacleSymbols{'E', 'L', 'W', 'G', 'g', '_'};
    std::vector<ObstacleType> ObstacleTypes{ObstacleType::ENEMY,    ObstacleType::LETHAL_OBSTACLE,
                                            ObstacleType::WALL,     ObstacleType::GATE_WIDE,
                                            ObstacleType::GATE_ONE, ObstacleType::UNDEFINED};

    ObstacleType operator[](char symbol) const;
    char operator[](ObstacleType type) const;
    RECORD(ObstacleDictionary)
  };

  std::vector<VoredoDovTransformationType> PossibleTransformations;  // one listed twice is twice as likely
  ObstacleDictionary Dictionary;
  std::vector<ObstacleInfo> ObstacleList;  // from the text

  float GetPositionScale() const override { return kMetresPerUnit; }
  void ClearEntries() override { ObstacleList.clear(); }
  bool ReadCell(std::string_view cell, const engine::Vector3& position) override;
  RECORD(VoredoDovLevelDataSerializable, TextTrackSerializable)
};

class VoredoDovLevelDataSO : public LevelDataFromTextBaseSO {
 public:
  VoredoDovLevelDataSerializable Data;

  LevelDataFromTextBaseSerializable* GetSerializableLevelDataFromText() override { return &Data; }
  ASSET(VoredoDovLevelDataSO, LevelDataFromTextBaseSO)
};

// A runner that every gate turns into another form, drawn by chance: a car, an animal, a hero, a spy, an office chair.
// Each form breaks some obstacles and dies on the others; this builds the track that they stand on.
class VoredoDovGameManager : public TextTrackBuilder {
 public:
  struct ObstacleList {
    std::vector<engine::Ref<engine::SceneObject>> Obstacles;

    engine::Ref<engine::SceneObject> GetRandomElement() const;  // none of an empty list
    RECORD(ObstacleList)
  };

  void Setup() override;

 private:
  void Place(const VoredoDovLevelDataSerializable::ObstacleInfo& obstacle);

  std::vector<ObstacleList> _possibleObstacles;  // in the order of the obstacle types
  COMPONENT(VoredoDovGameManager, TextTrackBuilder)
};

// Wins the level when a form of the player enters.
class VoredoDovFinishTrigger : public engine::Component {
 public:
  void OnTriggerEnter(engine::Collider& other) override;
  COMPONENT(VoredoDovFinishTrigger, engine::Component)
};

}  // namespace VoredoDov
