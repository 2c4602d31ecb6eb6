#pragma once

#include "ZidFramework/Core/Levels.h"

// A board of hexagons as text: a line is a row, from the nearest, and each row is centred.
struct MoatsLevelDataSerializable : LevelDataFromTextBaseSerializable {
  enum class TileType { TILE, SPAWNPOINT, OBSTACLE, CASTLE, UNDIGGABLE, UNDEFINED };
  enum class EnemyType { SWORDSMAN, SPEARMAN, CATAPULT };

  struct TileInfo {
    engine::Vector3 Position;
    TileType Type = TileType::TILE;
    RECORD(TileInfo)
  };
  struct EnemyInfo {
    EnemyType Type = EnemyType::SWORDSMAN;
    float SpeedMultiplier = 1;  // each is faster by a chance between 1 and this
    float EnemyChance = 0;      // its share of all; the last kind takes what is left
    RECORD(EnemyInfo)
  };
  struct TileDictionary {
    std::vector<TileType> TileTypes{TileType::TILE, TileType::SPAWNPOINT, TileType::OBSTACLE, TileType::CASTLE,
                                    TileType::UNDIGGABLE};
    std::vector<char> Shortcuts{'_', 'S', 'O', 'C', 'U'};

    TileType FindTileType(char shortcut) const;
    char FindShortcut(TileType type) const;  // 0 if it has none
    RECORD(TileDictionary)
  };

  std::vector<TileInfo> TileList;
  float TileDimensions = 1;  // the board's scale
  int NumberOfDigs = 0;      // holes at a time
  int EnemyAmount = 0;
  float SpawnDeltaTime = 0;  // seconds
  std::vector<EnemyInfo> EnemyInfoList{
      {EnemyType::SWORDSMAN, 1, 0.66f}, {EnemyType::SPEARMAN, 1, 0.33f}, {EnemyType::CATAPULT, 1, 0}};
  float LevelWidth = 0;
  float LevelHeight = 0;
  float HexRadius = 1;  // metres to a corner
  TileDictionary Dictionary;

  void ParseLevelData() override;
  void ConvertString();  // for a text whose cells are separated by tabs
  RECORD(MoatsLevelDataSerializable, LevelDataFromTextBaseSerializable)
};

// The file of such a board.
class MoatsLevelDataSO : public LevelDataFromTextBaseSO {
 public:
  MoatsLevelDataSerializable Data;
  LevelDataFromTextBaseSerializable* GetSerializableLevelDataFromText() override { return &Data; }
  ASSET(MoatsLevelDataSO, LevelDataFromTextBaseSO)
};
