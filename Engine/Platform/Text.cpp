#include "Engine/Platform/Text.h"

#include <charconv>
#include <cmath>
#include <cstdio>
#include <cstring>

#include "Engine/Math/Vector.h"

namespace engine {
namespace {

// The fewest digits that read back as what `digits` of them say.
std::string Shortest(double value, int digits) {
  if (std::isnan(value)) return "NaN";
  if (std::isinf(value)) return value > 0 ? "Infinity" : "-Infinity";
  if (value == 0) return "0";
  char scientific[48];
  const auto [end, error] = std::to_chars(scientific, scientific + 48, value, std::chars_format::scientific, digits - 1);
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
  if (power.front() == '+') power.remove_prefix(1);
  std::from_chars(power.data(), power.data() + power.size(), exponent);
  while (mantissa.size() > 1 && mantissa.back() == '0') mantissa.pop_back();
  const int count = static_cast<int>(mantissa.size());
  if (exponent < -5 || exponent >= digits) {
    std::string text = sign + mantissa.substr(0, 1);
    if (count > 1) text += "." + mantissa.substr(1);
    const int size = std::abs(exponent);
    return text + (exponent < 0 ? "E-" : "E+") + (size < 10 ? "0" : "") + std::to_string(size);
  }
  if (exponent < 0) return sign + "0." + std::string(-exponent - 1, '0') + mantissa;
  if (count <= exponent + 1) return sign + mantissa + std::string(exponent + 1 - count, '0');
  return sign + mantissa.substr(0, exponent + 1) + "." + mantissa.substr(exponent + 1);
}

}  // namespace

std::string ToText(float value) { return Shortest(value, 7); }
std::string ToText(double value) { return Shortest(value, 15); }
std::string ToText(bool value) { return value ? "True" : "False"; }
std::string ToText(long long value) { return std::to_string(value); }
std::string ToText(unsigned long long value) { return std::to_string(value); }

std::string ToText(const Vector2& value) { return Join("(", value.x, ", ", value.y, ")"); }
std::string ToText(const Vector3& value) { return Join("(", value.x, ", ", value.y, ", ", value.z, ")"); }

std::string ToText(double value, int decimals) {
  const double scale = std::pow(10.0, decimals);
  // What was a float near a half should round like the decimal number it was written as.
  const double rounded = std::round(value * scale * (1 + 1e-12)) / scale;
  char text[400];
  const auto [end, error] = std::to_chars(text, text + sizeof text, rounded == 0 ? 0.0 : rounded,
                                          std::chars_format::fixed, decimals);
  return std::string(text, error == std::errc() ? end : text);
}

std::string Format(std::string_view pattern, const std::vector<std::string>& values) {
  std::string text;
  for (std::size_t i = 0; i < pattern.size(); ++i) {
    if (pattern[i] == '{' && i + 2 < pattern.size() && pattern[i + 2] == '}') {
      const std::size_t index = static_cast<std::size_t>(pattern[i + 1] - '0');
      if (index < values.size()) {
        text += values[index];
        i += 2;
        continue;
      }
    }
    text += pattern[i];
  }
  return text;
}

}  // namespace engine
