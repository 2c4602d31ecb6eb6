#pragma once

#include "Engine/Math/Vector.h"
#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/Levels.h"
#include "ZidFramework/Core/StringLists.h"
#include "ZidFramework/Geometry/LevelPiece.h"

// A level written as text: a line for each lane from left to right, and in it the cells from the start on.
//
//   Coin;_;Wall;_
//   _;_;Coin;Coin
struct LevelDataSerializable_GenericRunnerLanes : LevelDataFromTextBaseSerializable {
  using LaneData = StringListData;

  std::vector<LaneData> Data;        // what the text says
  std::string SeparatorToken = ";";  // each of its characters separates cells

  void ParseLevelData() override;
  RECORD(LevelDataSerializable_GenericRunnerLanes, LevelDataFromTextBaseSerializable)
};

class LevelDataSO_GenericRunnerLanes : public LevelDataFromTextBaseSO {
 public:
  LevelDataSerializable_GenericRunnerLanes LevelDataSerializable;

  LevelDataFromTextBaseSerializable* GetSerializableLevelDataFromText() override { return &LevelDataSerializable; }
  ASSET(LevelDataSO_GenericRunnerLanes, LevelDataFromTextBaseSO)
};

// Implemented by a level piece that wants to know where it was placed.
class IStraightRunnerObjectSetupable {
 public:
  virtual void Setup(float x, int laneIndex, int laneCount) = 0;

 protected:
  ~IStraightRunnerObjectSetupable() = default;
};

// Builds a straight level from its text: lanes side by side across x, their cells one after the other along z.
class GenericStraightRunnerLevelController : public GameplayBehaviourBase {
 public:
  using LaneData = LevelDataSerializable_GenericRunnerLanes::LaneData;

  engine::Ref<engine::Transform> FinishLineTransform;
  engine::Ref<engine::Transform> LevelRootTransform;  // above all that is built
  bool ShouldSpawnFloor = false;
  engine::Ref<engine::SceneObject> FloorTemplate;         // of one cell
  engine::Ref<engine::Transform> LongFloorRootTransform;  // may be none; placed behind the last floor
  engine::Ref<engine::SceneObject> SideObjectTemplate;    // may be none
  float SideObjectSpacing = 8;                            // along z
  float SideX = 4;                                        // they stand this far left and right
  std::vector<GenericStraightRunnerLevelSerializableData> LevelPieceList;
  engine::Ref<GenericStraightRunnerLevelContainerDataSO> LevelContainerDataSO;  // in place of the list, if there is one
  float QuantSize = 4;                                                          // of a cell along z
  float LaneSize = 1;                                                           // along x
  float FinishLineUnitOffsetAfterLastContent = 20;
  bool UseCheckIDSettings = false;  // warn of cells that name no piece
  std::vector<std::string> CheckIDIgnoreList{"_"};
  engine::Ref<LevelDataSO_GenericRunnerLanes> CheckIDLevelDataSOGenericRunnerLanes;
  bool UseFirstLaneDataAsHeight = false;  // the text's first line says how high each row of cells lies
  float HeightPerQuant = 4;
  bool SpawnHeightFloors = false;        // one for each row; the piece its height names, or the generic one
  bool UseHeightInHeightFloors = false;  // else they stay at 0
  bool UseGenericHeightFloorTemplate = false;
  engine::Ref<engine::SceneObject> GenericHeightFloorTemplate;
  std::vector<engine::Ref<engine::SceneObject>> InstanceList;  // all that was built

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override;
  engine::Ref<engine::SceneObject> SpawnFloor(const engine::Vector3& position);

  // For designers: whether each cell of a level names a piece. The log tells.
  void CheckIDLevelData(const engine::Ref<LevelDataSO_GenericRunnerLanes>& levelDataSO) const;
  void CheckIDLevelDataLocal() const { CheckIDLevelData(CheckIDLevelDataSOGenericRunnerLanes); }

 protected:
  std::vector<LaneData> GetLanes() const;  // of the current level
  float GetLaneX(int lane, int laneCount) const { return (lane - laneCount * 0.5f + 0.5f) * LaneSize; }
  engine::Ref<engine::SceneObject> Place(const engine::Ref<engine::SceneObject>& original,
                                         const engine::Vector3& position);
  // A cell's object, if it names one, with its floor below.
  engine::Ref<engine::SceneObject> PlaceCell(const std::string& id, const engine::Vector3& position);
  virtual void PlaceSideObjects(float finish, float height);  // on both sides, from the start to the finish line

 private:
  const std::vector<GenericStraightRunnerLevelSerializableData>& GetPieces() const;
  bool IsIgnored(const std::string& id) const;
  void BuildHeights(const LaneData& heights, int laneCount);
  void BuildFinish(int rowCount);
  float GetHeight(int row) const;  // the last one's beyond it

  std::vector<float> _rowHeights;
  COMPONENT(GenericStraightRunnerLevelController, GameplayBehaviourBase)
};
