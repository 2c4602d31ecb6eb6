#pragma once

#include <string>
#include <vector>

#include "ZidFramework/Core/Levels.h"

enum class DezezoViriLevelDataType { Track, Obstacle, Bouncer };

// One stretch of the track, and which template of its kind it is.
struct DezezoViriChunkData {
  DezezoViriLevelDataType Type = DezezoViriLevelDataType::Track;
  int Index = 0;
  RECORD(DezezoViriChunkData)
};

// A level is drawn by its number, or written as a line of chunks: "o0,o0,x1,o0,b0,o2".
struct LevelDataSerializable_DezezoViri : LevelDataFromTextBaseSerializable {
  bool UseRandom = true;  // the text isn't used then
  std::vector<DezezoViriChunkData> ChunkDataList;
  std::string TrackPrefix = "o";
  std::string ObstaclePrefix = "x";
  std::string BouncerPrefix = "b";

  void ParseLevelData() override;
  RECORD(LevelDataSerializable_DezezoViri, LevelDataFromTextBaseSerializable)
};

class LevelDataSO_DezezoViri : public LevelDataFromTextBaseSO {
 public:
  LevelDataSerializable_DezezoViri LevelDataSerializable;

  LevelDataFromTextBaseSerializable* GetSerializableLevelDataFromText() override { return &LevelDataSerializable; }
  ASSET(LevelDataSO_DezezoViri, LevelDataFromTextBaseSO)
};
