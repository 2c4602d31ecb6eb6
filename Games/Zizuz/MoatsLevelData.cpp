/*
 * Turns a level's text into a list of hexagonal tiles with positions around the board's centre.
 * ConvertString prepares a text with tabs and hands it to ParseLevelData, which looks up each
 * cell's first character in the dictionary.
 */
#include "Games/Zizuz/MoatsLevelData.h"

#include "ZidFramework/Play/TextGrid.h"

using namespace engine;

DESCRIBE(MoatsLevelDataSerializable::TileInfo, FIELDS(Position, Type))
DESCRIBE(MoatsLevelDataSerializable::EnemyInfo, FIELDS(Type, SpeedMultiplier, EnemyChance))
DESCRIBE(MoatsLevelDataSerializable::TileDictionary, FIELDS(TileTypes, Shortcuts))
DESCRIBE(MoatsLevelDataSerializable, FIELDS(TileList, TileDimensions, NumberOfDigs, EnemyAmount, SpawnDeltaTime,
                                            EnemyInfoList, LevelWidth, LevelHeight, HexRadius, Dictionary))
DESCRIBE(MoatsLevelDataSO, FIELDS(Data))

MoatsLevelDataSerializable::TileType MoatsLevelDataSerializable::TileDictionary::FindTileType(char shortcut) const {
  // The two lists are paired by index, so they must keep the same order and length.
  if (const auto type = FindPaired(Shortcuts, TileTypes, shortcut)) return *type;
  LogError("The shortcut ", std::string(1, shortcut),
           " you used does not exist in the shortcut dictionary. Please check your area level string.");
  // The manager builds an undefined tile as a diggable one, so a wrong character leaves no gap in
  // the board.
  return TileType::UNDEFINED;
}

char MoatsLevelDataSerializable::TileDictionary::FindShortcut(TileType type) const {
  return FindPaired(TileTypes, Shortcuts, type).value_or(0);
}

void MoatsLevelDataSerializable::ParseLevelData() {
  const TextGrid grid(LevelDataAreaString, TabReplacementSeparatorToken);
  const int rows = grid.GetRowCount();
  const float radius = HexRadius * TileDimensions, halfWidth = radius * 0.8660254f;
  TileList.clear();
  LevelHeight = radius * rows;
  for (int row = 0; row < rows; ++row) {
    // An empty first cell is an indent and doesn't count toward the row's width. Three tiles lie
    // at -2, 0 and 2 half widths with or without it, and four at -3, -1, 1 and 3, so rows that
    // differ by one tile interlock.
    const int end = grid.GetColumnCount(row), first = grid.At(row, 0).empty() ? 1 : 0;
    const float z = 1.5f * radius * (row - (rows - 1) / 2.f);
    for (int column = first; column < end; ++column) {
      const std::string_view cell = grid.At(row, column);
      if (!cell.empty())
        TileList.push_back({{halfWidth * (2 * column - first - end + 1), 0, z}, Dictionary.FindTileType(cell[0])});
    }
    LevelWidth = 2 * halfWidth * end;
  }
}

void MoatsLevelDataSerializable::ConvertString() {
  if (LevelDataAreaString.empty()) return LogError("The LevelDataArea string is empty, please assign the string!");
  // Must come before parsing, which splits cells at the token.
  ReplaceTabsWithSeparatorToken();
  ParseLevelData();
}
