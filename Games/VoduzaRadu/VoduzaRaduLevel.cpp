/*
 * Turns a level's text into a row of slots. ParseLevelData cuts the text at each separator, and
 * ReadSlot makes one slot of each piece, looking up letters in the dictionary's paired lists. A
 * piece that can't be read is logged and still yields a gap, so the slots after it keep their
 * places.
 */
#include "Games/VoduzaRadu/VoduzaRaduLevel.h"

#include "Engine/Platform/Log.h"
#include "ZidFramework/Play/TextGrid.h"

using namespace engine;

DESCRIBE(VoduzaRaduLevelDataSerializable::PlatformInfo, FIELDS(Type, Speed))
DESCRIBE(VoduzaRaduLevelDataSerializable::PlatformDictionary, FIELDS(PlatformTypes, Shortcuts))
DESCRIBE(VoduzaRaduLevelDataSerializable, FIELDS(PlatformList, LevelSpeed, PlayerPlatformSpeed, Dictionary))
DESCRIBE(VoduzaRaduLevelDataSO, FIELDS(Data))

auto VoduzaRaduLevelDataSerializable::PlatformDictionary::FindPlatformType(char shortcut) const -> LevelPlatformType {
  const std::optional<LevelPlatformType> type = FindPaired(Shortcuts, PlatformTypes, shortcut);
  if (!type)
    LogError("The shortcut you used does not exist in the shortcut dictionary. Please check your area level string.");
  return type.value_or(LevelPlatformType::Gap);
}

char VoduzaRaduLevelDataSerializable::PlatformDictionary::FindShortcut(LevelPlatformType type) const {
  return FindPaired(PlatformTypes, Shortcuts, type).value_or(0);
}

void VoduzaRaduLevelDataSerializable::ParseLevelData() {
  PlatformList.clear();
  const char separator = TabReplacementSeparatorToken.empty() ? ';' : TabReplacementSeparatorToken[0];
  const std::string_view text = LevelDataAreaString;
  // The <= lets the piece after the last separator count too: "P8;G" has 4 characters, gives P8 at
  // 0 and G at 3, and ends with start at 5. An empty text gives one empty piece.
  for (std::size_t start = 0; start <= text.size();) {
    const std::size_t end = std::min(text.find(separator, start), text.size());
    PlatformList.push_back(ReadSlot(text.substr(start, end - start)));
    start = end + 1;
  }
}

auto VoduzaRaduLevelDataSerializable::ReadSlot(std::string_view piece) const -> PlatformInfo {
  // Tested before the number is read, so that a gap needs no speed.
  if (piece.starts_with(Dictionary.FindShortcut(LevelPlatformType::Gap))) return {LevelPlatformType::Gap, 0};
  if (const std::optional<int> speed = piece.empty() ? std::nullopt : ParseInt(piece.substr(1)))
    return {Dictionary.FindPlatformType(piece[0]), static_cast<float>(*speed)};
  LogError("The slot \"", piece, "\" is not a letter and a whole number, and stays a gap");
  return {LevelPlatformType::Gap, 0};
}

void VoduzaRaduLevelDataSerializable::ConvertString() {
  ReplaceTabsWithSeparatorToken();
  ConvertStringsToData();
}
