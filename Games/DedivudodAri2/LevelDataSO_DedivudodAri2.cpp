/*
 * Reads a level's text into lanes of cells, and can write that text from a short list of pieces
 * and values. The pregenerator checks its whole input before it changes anything, then builds the
 * lanes, replaces the text and has it parsed, so that Data matches the new text.
 */
#include "Games/DedivudodAri2/LevelDataSO_DedivudodAri2.h"

#include <algorithm>

#include "Engine/Platform/Log.h"
#include "ZidFramework/Core/StringLists.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;
using LaneData = LevelDataSerializable_DedivudodAri2::LaneData;

DESCRIBE(LaneData, FIELDS(IDList))
DESCRIBE(LevelDataSerializable_DedivudodAri2,
         FIELDS(PregeneratorDataString, Data, SeparatorToken, Template, PregeneratorLaneCount, AllLanesElementIDList,
                PerLaneElementIDList, LaneElementSeparator, EmptyElement))
DESCRIBE(LevelDataSO_DedivudodAri2, FIELDS(LevelDataSerializable))

void LevelDataSerializable_DedivudodAri2::ParseLevelData() {
  Data.clear();
  for (const std::string& line : SplitText(LevelDataAreaString, "\r\n"))
    Data.push_back({SplitText(line, SeparatorToken)});
}

void LevelDataSerializable_DedivudodAri2::ParsePregenerator() {
  const std::vector<std::string> tokens = SplitText(PregeneratorDataString, SeparatorToken);
  const auto standsOnce = [this](const std::string& piece) {
    return std::find(AllLanesElementIDList.begin(), AllLanesElementIDList.end(), piece) != AllLanesElementIDList.end();
  };
  const std::size_t laneCount = static_cast<std::size_t>(std::max(PregeneratorLaneCount, 0));

  // A fault in the input must not cost the designer the level's text.
  if (tokens.size() % 2 != 0) {
    LogError("PregeneratorDataString: \"", tokens.back(), "\" has no value; the level's text stays as it was.");
    return;
  }
  // A piece that isn't single takes one value for each lane, so a shorter list would be read past
  // its end below.
  for (std::size_t i = 0; i < tokens.size(); i += 2)
    if (!standsOnce(tokens[i]) && PerLaneElementIDList.size() < laneCount) {
      LogError("PerLaneElementIDList has ", static_cast<int>(PerLaneElementIDList.size()), " values for ",
               PregeneratorLaneCount, " lanes; the level's text stays as it was.");
      return;
    }

  // For "G,5,P,0" with G single, three lanes and the shuffled values 2, 0, 1, the lanes become
  // "___,P_2", "G_5,P_0" and "___,P_1".
  std::vector<std::string> lanes(laneCount);
  for (std::size_t i = 0; i < tokens.size(); i += 2) {
    const bool isSingle = standsOnce(tokens[i]);
    // Shuffles the level's own list, whose order stays changed afterwards. If it is longer than
    // the lane count, chance also decides which values are left out.
    if (!isSingle) ListUtilityZid::Shuffle(PerLaneElementIDList);
    for (std::size_t lane = 0; lane < laneCount; ++lane) {
      if (i > 0) lanes[lane] += SeparatorToken;
      if (!isSingle) {
        lanes[lane] += tokens[i] + LaneElementSeparator + PerLaneElementIDList[lane];
      } else if (lane == laneCount / 2) {
        // The division rounds down: lane 1 of 3, lane 2 of 4.
        lanes[lane] += tokens[i] + LaneElementSeparator + tokens[i + 1];
      } else {
        lanes[lane] += EmptyElement;
      }
    }
  }
  LevelDataAreaString.clear();
  for (const std::string& lane : lanes) LevelDataAreaString += lane + "\n";
  ParseLevelData();
}
