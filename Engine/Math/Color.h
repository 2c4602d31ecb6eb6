#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "Engine/Math/Vector.h"

namespace engine {

// Red, green, blue and opacity, 0 to 1; brighter than 1 where light glows.
class Color {
 public:
  float r = 0, g = 0, b = 0, a = 0;

  constexpr Color() = default;
  constexpr Color(float r, float g, float b, float a = 1) : r(r), g(g), b(b), a(a) {}
  constexpr explicit Color(const Vector4& v) : r(v.x), g(v.y), b(v.z), a(v.w) {}
  constexpr explicit operator Vector4() const { return {r, g, b, a}; }

  static const Color White, Black, Clear, Gray, Red, Green, Blue, Yellow, Cyan, Magenta;

  // "#rgb", "#rgba", "#rrggbb" or "#rrggbbaa" in either case; nothing for any other text.
  static std::optional<Color> FromHex(std::string_view text);
  // Those, or a name in either case: the constants above, orange, brown, pink, purple, gold, silver and a few more.
  static std::optional<Color> FromText(std::string_view text);
  std::string ToHex(bool withAlpha = false) const;  // "RRGGBB" or "RRGGBBAA", without the #

  // Hue, saturation and value, each 0 to 1; the value of glowing colours is above 1. Greys have hue and saturation 0.
  struct Hsv {
    float Hue, Saturation, Value;
  };
  static Color FromHsv(float hue, float saturation, float value, float alpha = 1);
  Hsv ToHsv() const;
  constexpr float Grayscale() const { return 0.299f * r + 0.587f * g + 0.114f * b; }  // as bright as the eye sees it
  constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }

  constexpr bool operator==(const Color&) const = default;
};

inline constexpr Color Color::White{1, 1, 1, 1}, Color::Black{0, 0, 0, 1}, Color::Clear{0, 0, 0, 0},
    Color::Gray{0.5f, 0.5f, 0.5f, 1}, Color::Red{1, 0, 0, 1}, Color::Green{0, 1, 0, 1}, Color::Blue{0, 0, 1, 1},
    Color::Yellow{1, 235 / 255.f, 4 / 255.f, 1}, Color::Cyan{0, 1, 1, 1}, Color::Magenta{1, 0, 1, 1};

constexpr Color operator+(const Color& a, const Color& b) { return {a.r + b.r, a.g + b.g, a.b + b.b, a.a + b.a}; }
constexpr Color operator-(const Color& a, const Color& b) { return {a.r - b.r, a.g - b.g, a.b - b.b, a.a - b.a}; }
constexpr Color operator*(const Color& a, const Color& b) { return {a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a}; }
constexpr Color operator*(const Color& c, float s) { return {c.r * s, c.g * s, c.b * s, c.a * s}; }

constexpr Color LerpUnclamped(const Color& from, const Color& to, float factor) { return from + (to - from) * factor; }
constexpr Color Lerp(const Color& from, const Color& to, float factor) {
  return factor <= 0 ? from : factor >= 1 ? to : LerpUnclamped(from, to, factor);
}

}  // namespace engine
