#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "Engine/Types/Type.h"

// Splits at each of the characters and drops empty pieces; nothing is trimmed.
std::vector<std::string> SplitText(std::string_view text, std::string_view separators);
std::string ReplaceInText(std::string text, std::string_view what, std::string_view with);
std::string Quoted(std::string_view text);  // between double quotes

struct StringListData {
  std::vector<std::string> IDList;
  RECORD(StringListData)
};
// The cells of each line that holds any: how levels are written as text, on whatever machine.
std::vector<StringListData> SplitLinesAndCells(std::string_view text, std::string_view separators);

// Lines of IDs, written as text.
struct StringIDListData {
  std::string SeparatorToken = ";";  // each of its characters separates
  std::string TabReplacementSeparatorToken = ";";
  std::string LevelDataAreaString;
  std::vector<StringListData> DataList;

  void RemoveTabsFromTextInputs();
  void ReplaceTabsWithSeparatorToken();
  void ParseLevelData();
  RECORD(StringIDListData)
};

struct StringPair {
  std::string Key = "Key";
  std::string Value = "Value";
  RECORD(StringPair)
};
