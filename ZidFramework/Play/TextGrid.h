#pragma once

#include <algorithm>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "Engine/Math/Vector.h"

// A level's text as rows and cells, written on whatever machine. Every cell keeps its column: empty ones count, and so
// do empty rows, but for what follows the last line end. Blanks around a cell are dropped.
class TextGrid {
 public:
  explicit TextGrid(std::string_view text, std::string_view separator = ";");  // its first character separates

  int GetRowCount() const { return static_cast<int>(_rows.size()); }
  int GetColumnCount(int row = 0) const;
  std::string_view At(int row, int column) const;  // empty outside

 private:
  std::vector<std::vector<std::string>> _rows;
};

// Lanes lie side by side around x = 0, the first on the left; steps go along z from 0.
engine::Vector3 TrackPosition(int lane, int step, int laneCount, int stepCount, float width, float length);

// None unless the whole text is such a number; blanks around it are fine.
std::optional<int> ParseInt(std::string_view text);
std::optional<float> ParseFloat(std::string_view text);
std::optional<engine::Vector2Int> ParseIntPair(std::string_view text, char between);  // "0C1"

// In a table of two lists, such as symbols and what they stand for: the value beside the first such key.
template <class Key, class Value>
std::optional<Value> FindPaired(const std::vector<Key>& keys, const std::vector<Value>& values,
                                const std::type_identity_t<Key>& key) {
  const std::size_t index = std::ranges::find(keys, key) - keys.begin();
  if (index >= keys.size() || index >= values.size()) return {};
  return values[index];
}
