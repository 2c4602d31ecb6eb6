#pragma once

#include <string>
#include <vector>

#include "Engine/Rendering/Material.h"
#include "ZidFramework/Core/Levels.h"

class LimberPlayerController;

// How a level looks.
class LimberLevelThemeData : public engine::DataAsset {
 public:
  engine::Color FogColor;
  engine::Ref<engine::SceneObject> BackgroundTemplate;
  engine::Ref<engine::SceneObject> ChunkTemplate;  // ten metres of track
  engine::Ref<engine::Material> SkyboxMaterial;
  ASSET(LimberLevelThemeData, engine::DataAsset)
};

// A row of things along x.
struct LevelDataSerializable_Limber : LevelDataBaseSerializable {
  enum class LimberLevelElementType { Pickup, Obstacle, Ball, ObstacleCoins, ObstacleBendBack, Step };
  struct LimberLevelElementDefinition {
    float Distance = 0;
    LimberLevelElementType Type = LimberLevelElementType::Obstacle;
    float BendRequired = 0.2f;  // 0 to 1, to pass under an obstacle
    RECORD(LimberLevelElementDefinition)
  };

  engine::Ref<LimberLevelThemeData> Theme;
  std::vector<LimberLevelElementDefinition> LevelElements;
  RECORD(LevelDataSerializable_Limber, LevelDataBaseSerializable)
};

// A level, and the line that it is written as: "_;o_30;p;oc_45;b;op_20;s". A gap, an obstacle that needs a bend of 0.3,
// a pickup, an obstacle with coins, a ball, an obstacle to bend back under, a step.
class LevelDataSO_Limber : public LevelDataBaseSO {
 public:
  float SegmentLength = 7;  // metres from token to token
  std::string GenerationText;
  LevelDataSerializable_Limber LevelDataSerializable;

  void FillData();  // from the text; a slip in it is logged and changes nothing
  LevelDataBaseSerializable* GetSerializableLevelData() override { return &LevelDataSerializable; }
  void OnLoaded() override;  // fills one that has only its text
  ASSET(LevelDataSO_Limber, LevelDataBaseSO)
};

// Builds the level, and keeps each obstacle ahead as high as the stack reaches at the bend which that asks for.
class LimberLevelController : public engine::Component {
 public:
  using ElementDefinition = LevelDataSerializable_Limber::LimberLevelElementDefinition;
  struct LevelElementInstanceData {
    ElementDefinition Definition;
    engine::Ref<engine::SceneObject> Instance;
  };

  static constexpr float GoalExtent = 2.5f;  // half the width of the field at the goal
  float GetGoalPosition() const { return _goalPosition; }

  void SpawnLevel(const engine::Ref<LimberPlayerController>& playerController);
  void ClearLevel();
  const LevelElementInstanceData* GetNextLevelElement(float distance) const;  // lasts until the level is cleared
  void PlayerStackChangeListener();

 private:
  engine::Ref<engine::SceneObject> GetTemplate(LevelDataSerializable_Limber::LimberLevelElementType type) const;
  void SpawnElements(const std::vector<ElementDefinition>& definitions);
  void SpawnTheme(const LimberLevelThemeData& theme);
  void SpawnChunk(const engine::Ref<engine::SceneObject>& original, float x);

  engine::Ref<engine::SceneObject> _pickupTemplate;
  engine::Ref<engine::SceneObject> _obstacleTemplate;
  engine::Ref<engine::SceneObject> _ballTemplate;
  engine::Ref<engine::SceneObject> _obstacleCoinsTemplate;
  engine::Ref<engine::SceneObject> _obstaclePickupTemplate;  // for ObstacleBendBack
  engine::Ref<engine::SceneObject> _stepTemplate;
  engine::Ref<engine::SceneObject> _goalTemplate;
  float _goalEndOffset = 0;  // from the last element to the goal
  float _startOffset = -30;  // where the track begins
  float _endOffset = 30;     // how far it goes on behind the goal

  float _goalPosition = 0;
  engine::Ref<LimberPlayerController> _playerController;
  std::vector<LevelElementInstanceData> _instances;          // by distance
  std::vector<engine::Ref<engine::Transform>> _levelChunks;  // background, track and goal
  COMPONENT(LimberLevelController, engine::Component)
};
