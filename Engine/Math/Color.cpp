/*
 * Converts colours between float channels, text, and hue, saturation and value. FromText tries the
 * names and hands the rest to FromHex, which returns nothing for what it can't read. ToHex limits
 * each channel to 0 to 1 and so loses glow, which ToHsv keeps in its value.
 */
#include "Engine/Math/Color.h"

#include <cctype>

namespace engine {

static int HexDigit(char c) {
  if (c >= '0' && c <= '9') return c - '0';
  if (c >= 'a' && c <= 'f') return c - 'a' + 10;
  if (c >= 'A' && c <= 'F') return c - 'A' + 10;
  return -1;
}

std::optional<Color> Color::FromHex(std::string_view text) {
  if (text.empty() || text[0] != '#') return {};
  text.remove_prefix(1);
  // Lengths of 5 and 7 count as two digits a channel and then fail as odd.
  const std::size_t digits = text.size() > 4 ? 2 : 1;  // of each channel
  const std::size_t channels = text.size() / digits;
  if (text.size() % digits != 0 || channels < 3 || channels > 4) return {};
  float values[4] = {0, 0, 0, 1};
  for (std::size_t i = 0; i < channels; ++i) {
    // With one digit a channel both indices meet the same character, which doubles it: the 8 in
    // "#f80" becomes 8 * 16 + 8 = 136.
    const int high = HexDigit(text[i * digits]), low = HexDigit(text[i * digits + digits - 1]);
    if (high < 0 || low < 0) return {};
    values[i] = (high * 16 + low) / 255.f;
  }
  return Color(values[0], values[1], values[2], values[3]);
}

std::optional<Color> Color::FromText(std::string_view text) {
  static constexpr std::pair<std::string_view, Color> kConstants[] = {
      {"white", White}, {"black", Black}, {"clear", Clear},   {"gray", Gray}, {"grey", Gray},      {"red", Red},
      {"green", Green}, {"blue", Blue},   {"yellow", Yellow}, {"cyan", Cyan}, {"magenta", Magenta}};
  static constexpr std::pair<std::string_view, std::string_view> kOthers[] = {
      {"orange", "#ffa500"}, {"brown", "#a52a2a"},  {"pink", "#ffc0cb"},  {"purple", "#800080"},
      {"gold", "#ffd700"},   {"silver", "#c0c0c0"}, {"lime", "#00ff00"},  {"olive", "#808000"},
      {"teal", "#008080"},   {"navy", "#000080"},   {"maroon", "#800000"}};
  std::string name(text);
  // The cast matters, since tolower is undefined for negative values.
  for (char& letter : name) letter = static_cast<char>(std::tolower(static_cast<unsigned char>(letter)));
  for (const auto& [known, color] : kConstants)
    if (name == known) return color;
  for (const auto& [known, hex] : kOthers)
    if (name == known) return FromHex(hex);
  return FromHex(text);
}

std::string Color::ToHex(bool withAlpha) const {
  std::string text;
  for (const float channel : {r, g, b, a}) {
    if (text.size() == 6 && !withAlpha) break;
    // 0.2 gives 51, written as "33".
    const int value = RoundToInt(Clamp01(channel) * 255);
    text += "0123456789ABCDEF"[value / 16];
    text += "0123456789ABCDEF"[value % 16];
  }
  return text;
}

Color Color::FromHsv(float hue, float saturation, float value, float alpha) {
  // Each channel is full for a third of the circle, and fades over a sixth on either side.
  const auto channel = [&](float start) {
    // Orange, hue 1/12, turns by 0.5: red's place is 5.5 and stays full, green's 3.5 loses half,
    // blue's 1.5 loses all, so it is (1, 0.5, 0).
    const float place = Repeat(start + hue * 6, 6);
    return value - value * saturation * Clamp01(std::min(place, 4 - place));
  };
  return {channel(5), channel(3), channel(1), alpha};
}

Color::Hsv Color::ToHsv() const {
  const float value = std::max({r, g, b});
  const float range = value - std::min({r, g, b});
  // Greys have no hue, and the divisions below need both above zero.
  if (range <= 0 || value <= 0) return {0, 0, value};
  // Counted from the strongest channel. Red with some blue comes out negative and is wrapped: (1,
  // 0, 0.5) gives -0.5 / 6, so about 0.917.
  const float sixths = value == r ? (g - b) / range : value == g ? 2 + (b - r) / range : 4 + (r - g) / range;
  return {Repeat(sixths / 6, 1), range / value, value};
}

}  // namespace engine
