#pragma once

#include <string>
#include <vector>

#include "ZidFramework/Core/Levels.h"

// A level of a curve road, written as text: a line for each lane across the road, and in it the cells along the road,
// from its start to its end.
//
//   ___,C_0,___,X_0        a piece's ID, "_" and a colour's ID; "___" stays empty
//   G_1,___,___,___
struct LevelDataSerializable_DedivudodAri2 : LevelDataFromTextBaseSerializable {
  struct LaneData {
    std::vector<std::string> IDList;  // the cells in their order
    RECORD(LaneData)
  };

  std::string PregeneratorDataString;         // pieces and values by turns: "G,5,P,0"
  std::vector<LaneData> Data;                 // what the text says
  std::string SeparatorToken = ",";           // each of its characters separates cells
  engine::Ref<engine::SceneObject> Template;  // brings the level's own road; none: the scene's
  int PregeneratorLaneCount = 3;
  std::vector<std::string> AllLanesElementIDList;  // pieces that stand once, in the middle lane
  std::vector<std::string> PerLaneElementIDList;   // values that the other pieces share out among the lanes
  std::string LaneElementSeparator = "_";
  std::string EmptyElement = "___";

  void ParseLevelData() override;
  // For designers: writes the level's text from PregeneratorDataString, all lanes equally long.
  void ParsePregenerator();
  RECORD(LevelDataSerializable_DedivudodAri2, LevelDataFromTextBaseSerializable)
};

class LevelDataSO_DedivudodAri2 : public LevelDataFromTextBaseSO {
 public:
  LevelDataSerializable_DedivudodAri2 LevelDataSerializable;

  LevelDataFromTextBaseSerializable* GetSerializableLevelDataFromText() override { return &LevelDataSerializable; }
  ASSET(LevelDataSO_DedivudodAri2, LevelDataFromTextBaseSO)
};
