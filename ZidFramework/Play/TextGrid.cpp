/*
 * Cuts separated text into rows of trimmed cells and reads numbers from such text. Cells are kept
 * as strings of the grid's own, so the source text may go after construction. Bad places and
 * unreadable numbers give empty results, not errors.
 */
#include "ZidFramework/Play/TextGrid.h"

#include <charconv>
#include <cmath>

#include "ZidFramework/Meta/MetaHelpers.h"

using namespace engine;

namespace {

// "a;;b" gives three pieces, and empty text gives one empty piece. The result is therefore never
// empty, which lines.back() in the constructor relies on.
std::vector<std::string_view> SplitKeepingEmpty(std::string_view text, char separator) {
  std::vector<std::string_view> pieces;
  for (std::size_t end = text.find(separator); end != text.npos; end = text.find(separator)) {
    pieces.push_back(text.substr(0, end));
    text.remove_prefix(end + 1);
  }
  pieces.push_back(text);
  return pieces;
}

template <class Number>
std::optional<Number> ParseWhole(std::string_view text) {
  text = Trimmed(text);
  // from_chars takes no leading plus, so one is removed; "+-5" keeps its plus and fails.
  if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
  Number number{};
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  // The whole text has to be used up, so "12a" gives none, as do "inf" and "nan".
  if (error != std::errc() || end != text.data() + text.size() || !std::isfinite(number)) return {};
  return number;
}

}  // namespace

TextGrid::TextGrid(std::string_view text, std::string_view separator) {
  constexpr std::string_view kByteOrderMark = "\xEF\xBB\xBF";
  if (text.starts_with(kByteOrderMark)) text.remove_prefix(kByteOrderMark.size());
  std::vector<std::string_view> lines = SplitKeepingEmpty(text, '\n');
  // Drops just the piece after a final line break; blank lines further up stay as rows, so row
  // numbers match the text.
  if (Trimmed(lines.back()).empty()) lines.pop_back();
  for (const std::string_view line : lines) {
    std::vector<std::string>& row = _rows.emplace_back();
    for (const std::string_view cell : SplitKeepingEmpty(line, separator.empty() ? ';' : separator[0]))
      row.emplace_back(Trimmed(cell));
  }
}

int TextGrid::GetColumnCount(int row) const {
  return row >= 0 && row < GetRowCount() ? static_cast<int>(_rows[row].size()) : 0;
}

// The view points into the grid and is valid only as long as the grid is.
std::string_view TextGrid::At(int row, int column) const {
  if (column < 0 || column >= GetColumnCount(row)) return {};
  return _rows[row][column];
}

Vector3 TrackPosition(int lane, int step, int laneCount, int stepCount, float width, float length) {
  const float lanes = static_cast<float>(std::max(laneCount, 1));
  const float steps = static_cast<float>(std::max(stepCount, 1));
  // Lanes are centred on zero: 3 lanes on a width of 6 lie at -2, 0 and 2.
  return {(lane - (lanes - 1) / 2) / lanes * width, 0, step / steps * length};
}

std::optional<int> ParseInt(std::string_view text) { return ParseWhole<int>(text); }
std::optional<float> ParseFloat(std::string_view text) { return ParseWhole<float>(text); }

std::optional<Vector2Int> ParseIntPair(std::string_view text, char between) {
  // Splits at the first `between`: with '-', "-3-4" has an empty first half and gives none.
  const std::size_t middle = text.find(between);
  if (middle == text.npos) return {};
  const std::optional<int> first = ParseInt(text.substr(0, middle)), second = ParseInt(text.substr(middle + 1));
  if (!first || !second) return {};
  return Vector2Int(*first, *second);
}
