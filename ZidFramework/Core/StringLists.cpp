/*
 * Cuts text into pieces, lines and cells, and looks up stored texts by key. SplitLinesAndCells
 * uses SplitText twice, first at line breaks and then at the given separators. The two tab
 * operations of StringIDListData rewrite its text in place, so they only count if they run before
 * ParseLevelData fills DataList.
 */
#include "ZidFramework/Core/StringLists.h"

#include "Engine/Platform/Log.h"
#include "ZidFramework/Core/StoredValues.h"

using namespace engine;

std::vector<std::string> SplitText(std::string_view text, std::string_view separators) {
  std::vector<std::string> pieces;
  std::string piece;
  while (!text.empty()) {
    // A character may take several bytes; it is compared whole, so that no single byte of it
    // passes for a separator.
    std::size_t length = 1;
    while (length < text.size() && !BeginsCharacter(text[length])) ++length;
    const std::string_view character = text.substr(0, length);
    text.remove_prefix(length);
    if (separators.find(character) == std::string_view::npos) {
      piece += character;
    } else if (!piece.empty()) {
      pieces.push_back(std::exchange(piece, ""));
    }
  }
  if (!piece.empty()) pieces.push_back(piece);
  return pieces;
}

std::vector<StringListData> SplitLinesAndCells(std::string_view text, std::string_view separators) {
  std::vector<StringListData> lines;
  // Either character ends a line, so "\r\n" only adds an empty piece, which is dropped along with
  // blank lines.
  for (const std::string& line : SplitText(text, "\r\n")) lines.push_back({SplitText(line, separators)});
  return lines;
}

std::string ReplaceInText(std::string text, std::string_view what, std::string_view with) {
  // An empty text is found everywhere, and the loop below would never end.
  if (what.empty()) return text;
  // The search goes on behind what was put in, so replacing "a" with "aa" ends too.
  for (std::size_t i = text.find(what); i != std::string::npos; i = text.find(what, i + with.size()))
    text.replace(i, what.size(), with);
  return text;
}

std::string Quoted(std::string_view text) { return Join('"', text, '"'); }

DESCRIBE(StringIDListData, FIELDS(SeparatorToken, TabReplacementSeparatorToken, LevelDataAreaString, DataList))

void StringIDListData::RemoveTabsFromTextInputs() {
  LevelDataAreaString = ReplaceInText(LevelDataAreaString, "\t", "");
}

void StringIDListData::ReplaceTabsWithSeparatorToken() {
  LevelDataAreaString = ReplaceInText(LevelDataAreaString, "\t", TabReplacementSeparatorToken);
}

void StringIDListData::ParseLevelData() { DataList = SplitLinesAndCells(LevelDataAreaString, SeparatorToken); }

DESCRIBE(StringListData, FIELDS(IDList))
DESCRIBE(StringPair, FIELDS(Key, Value))

bool SaveLoadManager::Load(const std::string& key, std::string& value) {
  value = StoredSettings::GetText(key);
  // A stored empty text counts as loaded, which the text alone couldn't tell.
  if (!StoredSettings::Has(key)) {
    LogError("SaveLoadManager - no value for key \"", key, "\"");
    return false;
  }
  LogWarning("SaveLoadManager - loaded key-value pair [", key, "]->[", value, "]");
  return true;
}
