#pragma once

#include "Games/Rur3E/Rur3EElements.h"
#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/Levels.h"

namespace Rur3E {

bool IsOnGrid(const ElementGrid& grid, const engine::Vector2Int& cell);

// A room as text: a line for each lane, and in it the ID of a piece for each cell.
struct Rur3E_LevelDataSerializable_GenericGrid : LevelDataFromTextBaseSerializable {
  struct LaneData {
    std::vector<std::string> IDList;
    RECORD(LaneData)
  };

  std::vector<LaneData> Data;
  std::vector<std::string> CustomDataStringList;  // not read by the game
  std::string SeparatorToken = ";";               // each of its characters separates

  void ParseLevelData() override;
  int GetLaneCount() const { return static_cast<int>(Data.size()); }
  int GetCellCount() const;  // of the longest lane
  RECORD(Rur3E_LevelDataSerializable_GenericGrid, LevelDataFromTextBaseSerializable)
};

// The file of such a room.
class LevelDataSO_Rur3E_GenericGridSO : public LevelDataFromTextBaseSO {
 public:
  Rur3E_LevelDataSerializable_GenericGrid LevelDataSerializable;
  LevelDataFromTextBaseSerializable* GetSerializableLevelDataFromText() override { return &LevelDataSerializable; }
  ASSET(LevelDataSO_Rur3E_GenericGridSO, LevelDataFromTextBaseSO)
};

// What an ID stands for.
struct Rur3E_GenericGridLevelSerializableData {
  std::string ID;
  engine::Ref<engine::SceneObject> Template;
  bool RequiresFloor = false;  // a plain tile is laid under it
  RECORD(Rur3E_GenericGridLevelSerializableData)
};

// The list of IDs, in a file of its own.
class Rur3E_GenericGridLevelContainerDataSO : public engine::DataAsset {
 public:
  std::vector<Rur3E_GenericGridLevelSerializableData> DataList;
  engine::Ref<engine::SceneObject> GetObjectForID(const std::string& id) const;
  ASSET(Rur3E_GenericGridLevelContainerDataSO, engine::DataAsset)
};

// Builds the room, with its lanes side by side along x and their cells along z, and knows what stands where.
class Rur3E_GenericGridLevelController : public GameplayBehaviourBase {
 public:
  engine::Ref<engine::Transform> LevelRootTransform;
  bool ShouldSpawnFloor = false;  // plain tiles, which are only looked at
  engine::Ref<engine::SceneObject> FloorTemplate;
  std::vector<Rur3E_GenericGridLevelSerializableData> LevelPieceList;  // unless there is a container
  engine::Ref<Rur3E_GenericGridLevelContainerDataSO> LevelContainerDataSO;
  float QuantSize = 1;  // metres from cell to cell
  float LaneSize = 1;   // and from lane to lane
  bool UseCheckIDSettings = false;
  std::vector<std::string> CheckIDIgnoreList{"_"};
  engine::Ref<LevelDataSO_Rur3E_GenericGridSO> CheckIDLevelDataSOGenericRunnerLanes;
  std::vector<engine::Ref<engine::SceneObject>> InstanceList;
  ElementGrid Grid;

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override { InstanceList.clear(); }

  engine::Ref<Rur3EGridElementBase> GetElement(const engine::Vector2Int& cell) const;  // none beyond the grid
  engine::Vector3 GetCellPosition(const engine::Vector2Int& cell) const;
  int FindMaxGridHeight() const;
  std::vector<engine::Ref<Rur3EGridElementBase>> FindAllTilesOfType(GridElementTypeEnum elementType) const;
  std::vector<engine::Ref<Rur3EGridElementPlayerPosition>> GetPlayerStartingPosition() const;
  engine::Ref<engine::SceneObject> SpawnFloor(const engine::Vector3& position) {
    return Spawn(FloorTemplate, position);
  }

  // For designers: logs the IDs of a level that stand for nothing.
  void CheckIDLevelDataLocal() { CheckIDLevelData(CheckIDLevelDataSOGenericRunnerLanes); }
  void CheckIDLevelData(const engine::Ref<LevelDataSO_Rur3E_GenericGridSO>& levelDataSO);

 private:
  const Rur3E_GenericGridLevelSerializableData* FindPiece(const std::string& id) const;
  bool IsUnlisted(const std::string& id) const;
  void Build(const std::string& id, const engine::Vector2Int& cell);
  engine::Ref<engine::SceneObject> Spawn(const engine::Ref<engine::SceneObject>& original,
                                         const engine::Vector3& position);
  COMPONENT(Rur3E_GenericGridLevelController, GameplayBehaviourBase)
};

}  // namespace Rur3E
