/*
 * Turns a comma-separated line into track chunks, each a kind and a template index: "x1" becomes
 * obstacle 1.
 */
#include "Games/DezezoViri/DezezoViriLevelData.h"

#include <cctype>

#include "ZidFramework/Core/StringLists.h"
#include "ZidFramework/Play/TextGrid.h"

using namespace engine;

DESCRIBE(LevelDataSerializable_DezezoViri, FIELDS(UseRandom, ChunkDataList, TrackPrefix, ObstaclePrefix, BouncerPrefix))

void LevelDataSerializable_DezezoViri::ParseLevelData() {
  using enum DezezoViriLevelDataType;
  ChunkDataList.clear();
  std::string text = LevelDataAreaString;
  // Only the text is lowered, so prefixes must be lower-case to match. The cast matters because
  // tolower is undefined for negative values.
  for (char& letter : text) letter = static_cast<char>(std::tolower(static_cast<unsigned char>(letter)));
  for (const std::string& piece : SplitText(text, ",")) {
    // Added before matching, so an unknown piece still counts, as track 0.
    DezezoViriChunkData& chunk = ChunkDataList.emplace_back();
    for (const auto& [prefix, type] :
         {std::pair(TrackPrefix, Track), {ObstaclePrefix, Obstacle}, {BouncerPrefix, Bouncer}}) {
      if (!piece.starts_with(prefix)) continue;
      chunk.Type = type;
      chunk.Index = ParseInt(piece.substr(prefix.size())).value_or(0);
      break;
    }
  }
}

DESCRIBE(DezezoViriChunkData, FIELDS(Type, Index))
DESCRIBE(LevelDataSO_DezezoViri, FIELDS(LevelDataSerializable))
