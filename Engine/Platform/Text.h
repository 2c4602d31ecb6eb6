#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "Engine/Types/Enumeration.h"

namespace engine {

class Vector2;
class Vector3;

// Numbers and the like as the player and the log read them, whatever the machine's language: a decimal point, True and
// False, floats in their shortest form of at most seven digits, vectors as "(1, 0.5, 0)".
std::string ToText(float value);
std::string ToText(double value);
std::string ToText(bool value);
std::string ToText(long long value);
std::string ToText(unsigned long long value);
inline std::string ToText(int value) { return ToText(static_cast<long long>(value)); }
inline std::string ToText(unsigned value) { return ToText(static_cast<unsigned long long>(value)); }
inline std::string ToText(long value) { return ToText(static_cast<long long>(value)); }
inline std::string ToText(unsigned long value) { return ToText(static_cast<unsigned long long>(value)); }
inline std::string ToText(std::string_view value) { return std::string(value); }
inline std::string ToText(const std::string& value) { return value; }
inline std::string ToText(const char* value) { return value; }
inline std::string ToText(char value) { return std::string(1, value); }
std::string ToText(const Vector2& value);
std::string ToText(const Vector3& value);
// With exactly so many decimals; halves away from zero.
std::string ToText(double value, int decimals);

// Join("Level ", 3, " of ", 0.5f)
template <class... Parts>
std::string Join(const Parts&... parts) {
  std::string text;
  ((text += ToText(parts)), ...);
  return text;
}

// In a UTF-8 text: the other bytes go on with a character.
inline bool BeginsCharacter(char byte) { return (byte & 0xc0) != 0x80; }

// A number by a pattern. In "00", "0.0", "#.##" and "#,0" a 0 is a digit, a # one that is left out where it says
// nothing, and a comma groups thousands; what stands around them stays, and a % there counts in hundredths. "F2" is two
// decimals, "N2" the same with groups, "D3" at least three digits.
std::string FormatNumber(double value, std::string_view pattern);

// Puts the values in the places "{0}", "{1}" ... of a text. "{0:00}" gives a value that is a number a pattern, "{0,5}"
// and
// "{0,-5}" fill up with blanks before and after; "{{" and "}}" are braces. A text with a place that has no value, or
// with a stray brace, comes back as it is, with a line in the log.
std::string Format(std::string_view pattern, const std::vector<std::string>& values);
std::optional<std::string> TryFormat(std::string_view pattern, const std::vector<std::string>& values);  // or nothing

}  // namespace engine
