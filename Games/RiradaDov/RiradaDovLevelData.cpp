/*
 * Turns a level's text into the list of cubes that the game manager spawns. ConvertString swaps
 * the tabs for separators and then parses; ParseLevelData walks the grid with a row for each lane
 * and a column for each step, and ReadCell decodes one cell at a time.
 */
#include "Games/RiradaDov/RiradaDovLevelData.h"

#include "Games/RiradaDov/RiradaDovDressing.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Play/TextGrid.h"

using namespace engine;

DESCRIBE(RiradaDovLevelDataSerializable,
         FIELDS(MidiPaths, Melody, NotesSO, HurdleTimestamps, ColorPallete, CubeInfoList, TrackWidth, TrackLength))

void RiradaDovLevelDataSerializable::ParseLevelData() {
  // Parsing again must replace the cubes, not add to them.
  CubeInfoList.clear();
  const TextGrid grid(LevelDataAreaString, TabReplacementSeparatorToken);
  TrackWidth = grid.GetRowCount();
  for (int lane = 0; lane < TrackWidth; ++lane) {
    // Set again for each lane, so the last one decides; lanes are expected to be equally long.
    TrackLength = grid.GetColumnCount(lane);
    for (int step = 0; step < TrackLength; ++step) {
      const std::string_view cell = grid.At(lane, step);
      if (cell.starts_with('_')) continue;
      SpawnInfo cube;
      // Centres the lanes on x = 0: five lanes run from -2 to 2, four from -1.5 to 1.5.
      cube.Position = Vector3(lane - (TrackWidth - 1) / 2.f, -2, step);
      // The first unreadable cell ends the parse, and the cubes found before it stay in the list.
      if (!ReadCell(cell, cube)) return LogInfo("Can't parse ", cell);
      CubeInfoList.push_back(cube);
    }
  }
}

bool RiradaDovLevelDataSerializable::ReadCell(std::string_view cell, SpawnInfo& cube) const {
  bool areDigits = true;
  const auto digit = [&](int place) {
    const int value = CharacterAt(cell, place) - '0';
    areDigits &= value >= 0 && value <= 9;
    return value;
  };
  const char kind = CharacterAt(cell, 0);
  if (kind == 'C') return true;
  if (kind == 'N') {
    cube.CoinNoteIndex = cell.size() == 2 ? digit(1) : 10 * digit(1) + digit(2);
    return areDigits;
  }
  const auto symbol = std::ranges::find(_hurdleSymbols, kind);
  if (symbol == _hurdleSymbols.end()) return false;
  cube.Moveable = true;
  // The place in _hurdleSymbols is the enum's value, so both must keep the same order.
  cube.Type = static_cast<RiradaDovHurdle>(symbol - _hurdleSymbols.begin());
  cube.Modulo = digit(1);
  cube.Offset = digit(2);
  cube.Amount = digit(3);
  // A modulo of 0 has no multiples to wait for, so it is refused. "W412" reads as modulo 4, offset
  // 1 and amount 2, and moves on beats 3, 7 and 11.
  return areDigits && cube.Modulo > 0;
}

void RiradaDovLevelDataSerializable::ConvertString() {
  if (LevelDataAreaString.empty()) return LogError("The LevelDataArea string is empty, please assign the string!");
  ReplaceTabsWithSeparatorToken();
  ParseLevelData();
}

DESCRIBE(RiradaDovNotesSO, FIELDS(Notes))
DESCRIBE(RiradaDovLevelDataSerializable::SpawnInfo,
         FIELDS(Position, Moveable, Type, Modulo, Offset, Amount, CoinNoteIndex))
DESCRIBE(RiradaDovLevelDataSerializable::TimeStamps, FIELDS(Timestamps))
DESCRIBE(RiradaDovLevelDataSO, FIELDS(Data))
