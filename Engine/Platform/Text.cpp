/*
 * Turns numbers, vectors and patterns into text. Shortest writes a number with as few digits as it
 * needs, while FormatNumber follows a pattern such as "0.00". TryFormat fills the places in braces
 * through FillPlace, which hands what follows a colon to FormatNumber. The values arrive as text
 * and are read back as numbers where a place asks for a format. If the places don't fit, TryFormat
 * gives nothing, and Format logs an error and returns the pattern itself.
 */
#include "Engine/Platform/Text.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdio>
#include <cstring>

#include "Engine/Math/Vector.h"
#include "Engine/Platform/Log.h"

namespace engine {
namespace {

// The fewest digits that read back as what `digits` of them say.
std::string Shortest(double value, int digits) {
  if (std::isnan(value)) return "NaN";
  if (std::isinf(value)) return value > 0 ? "Infinity" : "-Infinity";
  // Catches negative zero too, which would otherwise keep its sign.
  if (value == 0) return "0";
  char scientific[48];
  // One digit stands before the point, hence one less after it. 1234.5 with 7 digits gives
  // "1.234500e+03", from which the mantissa "12345" and the exponent 3 are taken.
  const auto [end, error] =
      std::to_chars(scientific, scientific + 48, value, std::chars_format::scientific, digits - 1);
  std::string_view text(scientific, end - scientific);
  std::string sign;
  if (text.front() == '-') {
    sign = "-";
    text.remove_prefix(1);
  }
  const std::size_t e = text.find('e');
  std::string mantissa(text.substr(0, 1));
  if (e > 2) mantissa += text.substr(2, e - 2);
  int exponent = 0;
  std::string_view power = text.substr(e + 1);
  // from_chars reads a minus but no plus.
  if (power.front() == '+') power.remove_prefix(1);
  std::from_chars(power.data(), power.data() + power.size(), exponent);
  while (mantissa.size() > 1 && mantissa.back() == '0') mantissa.pop_back();
  const int count = static_cast<int>(mantissa.size());
  // Exponents from -5 to digits - 1 are written plainly. With 7 digits, 0.00001 stays as it is and
  // 10000000 becomes "1E+07".
  if (exponent < -5 || exponent >= digits) {
    std::string text = sign + mantissa.substr(0, 1);
    if (count > 1) text += "." + mantissa.substr(1);
    const int size = std::abs(exponent);
    return text + (exponent < 0 ? "E-" : "E+") + (size < 10 ? "0" : "") + std::to_string(size);
  }
  if (exponent < 0) return sign + "0." + std::string(-exponent - 1, '0') + mantissa;
  // A whole number gets its zeros back: "12" with exponent 3 is "1200".
  if (count <= exponent + 1) return sign + mantissa + std::string(exponent + 1 - count, '0');
  return sign + mantissa.substr(0, exponent + 1) + "." + mantissa.substr(exponent + 1);
}

// The whole text as a number, blanks before it aside.
template <class Number>
std::optional<Number> ParseNumber(std::string_view text) {
  while (text.starts_with(' ')) text.remove_prefix(1);
  Number number{};
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  // Anything left over makes it no number, so "12px" gives nothing.
  if (error != std::errc() || end != text.data() + text.size()) return {};
  return number;
}

// "F2" as "0.00", and the like; any other pattern as it is.
std::string SpellOut(std::string_view pattern) {
  if (pattern.empty() || pattern.size() > 3) return std::string(pattern);
  const char kind = static_cast<char>(std::toupper(static_cast<unsigned char>(pattern[0])));
  // Without a count, D means one digit, F and N two decimals. "D3" becomes "000" and "N1" becomes
  // "#,0.0".
  const std::optional<unsigned> count =
      pattern.size() == 1 ? (kind == 'D' ? 1 : 2) : ParseNumber<unsigned>(pattern.substr(1));
  if (!count || (kind != 'D' && kind != 'F' && kind != 'N')) return std::string(pattern);
  if (kind == 'D') return std::string(std::max(*count, 1u), '0');
  return (kind == 'N' ? "#,0." : "0.") + std::string(*count, '0');
}

// What stands between a pair of braces: "0", "0:00", "0,5", "0,5:00".
std::optional<std::string> FillPlace(std::string_view place, const std::vector<std::string>& values) {
  constexpr int kWidest = 1000;
  const std::size_t colon = place.find(':');
  const std::string_view head = place.substr(0, colon);
  const std::size_t comma = head.find(',');
  const std::optional<std::size_t> index = ParseNumber<std::size_t>(head.substr(0, comma));
  const std::optional<int> width = comma == head.npos ? 0 : ParseNumber<int>(head.substr(comma + 1));
  // The limit on the width keeps a pattern from asking for endless blanks, and abs below from
  // overflowing on the smallest int.
  if (!index || *index >= values.size() || !width || *width < -kWidest || *width > kWidest) return {};
  std::string text = values[*index];
  // A value that is no number ignores the format and is put in as it is.
  if (const std::optional<double> number = ParseNumber<double>(text); number && colon != place.npos)
    text = FormatNumber(*number, place.substr(colon + 1));
  const std::string blanks(std::max(std::abs(*width) - static_cast<int>(text.size()), 0), ' ');
  // A negative width puts the blanks behind the text, a positive one before it.
  return *width < 0 ? text + blanks : blanks + text;
}

}  // namespace

// Seven digits hide what a float can't hold exactly: 0.1f reads "0.1".
std::string ToText(float value) { return Shortest(value, 7); }
std::string ToText(double value) { return Shortest(value, 15); }
std::string ToText(bool value) { return value ? "True" : "False"; }
std::string ToText(long long value) { return std::to_string(value); }
std::string ToText(unsigned long long value) { return std::to_string(value); }

std::string ToText(const Vector2& value) { return Join("(", value.x, ", ", value.y, ")"); }
std::string ToText(const Vector3& value) { return Join("(", value.x, ", ", value.y, ", ", value.z, ")"); }

std::string ToText(double value, int decimals) {
  // 1.005 times 100 comes out just below 100.5. The tiny factor lifts it over the half, so two
  // decimals give "1.01" and not "1.00".
  const double scale = std::pow(10.0, decimals);
  // What was a float near a half should round like the decimal number it was written as.
  const double rounded = std::round(value * scale * (1 + 1e-12)) / scale;
  // The largest double has 309 digits before the point. A text that doesn't fit comes back empty.
  // The test for 0 below turns negative zero into plain zero.
  char text[400];
  const auto [end, error] =
      std::to_chars(text, text + sizeof text, rounded == 0 ? 0.0 : rounded, std::chars_format::fixed, decimals);
  return std::string(text, error == std::errc() ? end : text);
}

std::string FormatNumber(double value, std::string_view pattern) {
  const std::string spelt = SpellOut(pattern);
  // What stands before and after the run of digit signs is copied to the result. For 0.25, "0%"
  // gives "25%".
  const std::size_t begin = spelt.find_first_of("0#.");
  if (begin == spelt.npos || !std::isfinite(value)) return ToText(value);
  const std::size_t end = std::min(spelt.find_first_not_of("0#.,", begin), spelt.size());
  const std::string digits = spelt.substr(begin, end - begin);
  const std::size_t point = std::min(digits.find('.'), digits.size());
  const std::string before = digits.substr(0, point), after = digits.substr(std::min(point + 1, digits.size()));
  if (spelt.find('%') != spelt.npos) value *= 100;

  const std::string plain = ToText(std::abs(value), static_cast<int>(after.size()));
  std::string whole = plain.substr(0, plain.find('.'));
  // Final zeros go where the pattern has '#': 1.5 is "1.5" with "0.0#" but "1.50" with "0.00".
  std::string fraction = after.empty() ? "" : plain.substr(std::min(whole.size() + 1, plain.size()));
  while (fraction.ends_with('0') && after[fraction.size() - 1] == '#') fraction.pop_back();
  // Each '0' before the point asks for a digit, so 7 with "000" gives "007". A lone zero is
  // cleared first, so that 0.5 with "#.0" gives ".5".
  const std::size_t least = static_cast<std::size_t>(std::count(before.begin(), before.end(), '0'));
  if (whole == "0") whole.clear();
  if (whole.size() < least) whole.insert(0, least - whole.size(), '0');
  if (before.find(',') != before.npos)
    for (std::size_t i = whole.size(); i > 3; i -= 3) whole.insert(i - 3, ",");
  // Judged by the rounded digits, so that -0.001 with "0.00" doesn't become "-0.00".
  const bool isNegative = value < 0 && plain.find_first_not_of("0.") != plain.npos;
  return Join(isNegative ? "-" : "", spelt.substr(0, begin), whole, fraction.empty() ? "" : ".", fraction,
              spelt.substr(end));
}

std::optional<std::string> TryFormat(std::string_view pattern, const std::vector<std::string>& values) {
  std::string text;
  for (std::size_t i = 0; i < pattern.size(); ++i) {
    const char letter = pattern[i];
    if (letter != '{' && letter != '}') {
      text += letter;
    } else if (i + 1 < pattern.size() && pattern[i + 1] == letter) {
      // A doubled brace stands for a single one: "{{0}}" gives "{0}".
      text += pattern[++i];
    } else {
      const std::size_t end = pattern.find('}', i);
      // A closing brace on its own, or an opening one that is never closed, spoils the whole
      // pattern.
      if (letter == '}' || end == pattern.npos) return {};
      const std::optional<std::string> value = FillPlace(pattern.substr(i + 1, end - i - 1), values);
      if (!value) return {};
      // The value isn't scanned again, so braces inside it stay as they are.
      text += *value;
      i = end;
    }
  }
  return text;
}

std::string Format(std::string_view pattern, const std::vector<std::string>& values) {
  if (std::optional<std::string> text = TryFormat(pattern, values)) return std::move(*text);
  LogError("the places in \"", pattern, "\" don't fit the values, of which there are ", values.size());
  return std::string(pattern);
}

}  // namespace engine
