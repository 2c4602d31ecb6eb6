/*
 * Checks colours as hexadecimal text and as hue, saturation and value, and then the gradients
 * built from them. Expected values are exact where the conversion allows it and compared with Near
 * where rounding comes in. Gradients are evaluated between, on and outside their keys.
 */
#include "Engine/Math/Color.h"
#include "Engine/Math/Gradient.h"
#include "Tests/Math/Near.h"

using namespace engine;

TEST(Color, ReadsAndWritesHexadecimalText) {
  EXPECT_EQ(Color::FromHex("#ff8000"), Color(1, 128 / 255.f, 0));
  EXPECT_EQ(Color::FromHex("#FF800033"), Color(1, 128 / 255.f, 0, 0.2f));
  // A short digit stands for itself twice: a becomes aa, which is 170, and 3 becomes 33, which is
  // 51 / 255 = 0.2.
  EXPECT_EQ(Color::FromHex("#f0a"), Color(1, 0, 170 / 255.f));
  EXPECT_EQ(Color::FromHex("#f0a3"), Color(1, 0, 170 / 255.f, 0.2f));
  // The hash is required and just 3, 4, 6 or 8 digits will do. The plus sign is there because
  // common number parsers accept one.
  for (const char* text : {"", "#", "ff8000", "#ff", "#ff800", "#ff80001", "#ff800g", "#ff80003344", "#+f8000"}) {
    EXPECT_FALSE(Color::FromHex(text)) << text;
  }
  // Channels are limited to 0 to 1 first, and 0.5 * 255 = 127.5 rounds up to 80. The text has no
  // hash, so FromHex needs one put in front.
  EXPECT_EQ(Color(1, 0.5f, -3).ToHex(), "FF8000");
  EXPECT_EQ(Color(7, 0, 0, 0.2f).ToHex(true), "FF000033");
}

TEST(Color, ConvertsHueSaturationAndValue) {
  const struct {
    Color color;
    // Hue is a fraction of a full turn. For (0.5, 0.25, 0.375) it comes out at -1/12 and wraps to
    // 11/12. Greys have no hue and read as 0, and a value above 1 is kept.
    Color::Hsv hsv;
  } cases[] = {{Color::Red, {0, 1, 1}},
               {{1, 1, 0}, {1 / 6.f, 1, 1}},
               {Color::Green, {1 / 3.f, 1, 1}},
               {Color::Blue, {2 / 3.f, 1, 1}},
               {{0.5f, 0.25f, 0.375f}, {11 / 12.f, 0.5f, 0.5f}},
               {Color::Gray, {0, 0, 0.5f}},
               {Color::Black, {0, 0, 0}},
               {{4, 2, 2}, {0, 0.5f, 4}}};  // glowing
  for (const auto& [color, wanted] : cases) {
    const auto [hue, saturation, value] = color.ToHsv();
    EXPECT_TRUE(Near(Vector3{hue, saturation, value}, {wanted.Hue, wanted.Saturation, wanted.Value}));
    EXPECT_TRUE(Near(Color::FromHsv(hue, saturation, value), color));
  }
}

TEST(Gradient, StartsWhiteAndBlendsColourAndAlphaApart) {
  Gradient gradient;
  EXPECT_EQ(gradient.Evaluate(0.3f), Color::White);
  gradient.ColorKeys = {{Color::Red, 0.2f}, {Color::Blue, 0.6f}};
  gradient.AlphaKeys = {{0, 0}, {1, 1}};
  EXPECT_TRUE(Near(gradient.Evaluate(0.1f), {1, 0, 0, 0.1f}));
  // A quarter of the way from 0.2 to 0.6, while alpha follows its own keys.
  EXPECT_TRUE(Near(gradient.Evaluate(0.3f), {0.75f, 0, 0.25f, 0.3f}));
  EXPECT_TRUE(Near(gradient.Evaluate(2), {0, 0, 1, 1}));
  gradient.Mode = GradientMode::Fixed;
  // In fixed mode a key's colour holds up to and including its time, so 0.3 already belongs to the
  // blue key at 0.6.
  EXPECT_EQ(gradient.Evaluate(0.2f).WithAlpha(1), Color::Red);
  EXPECT_EQ(gradient.Evaluate(0.3f).WithAlpha(1), Color::Blue);
}

TEST(Gradient, ReadsKeysInAnyOrder) {
  Gradient gradient;
  gradient.AlphaKeys = {{0, 0.9f}, {1, 0.5f}, {0.2f, 0.1f}};
  EXPECT_NEAR(gradient.Evaluate(0.7f).a, 0.5f, 1e-5);
  EXPECT_NEAR(gradient.Evaluate(0.3f).a, 0.6f, 1e-5);
  EXPECT_NEAR(gradient.Evaluate(0).a, 0.2f, 1e-5);
  // Evaluating must not sort the caller's keys in place.
  EXPECT_EQ(gradient.AlphaKeys[0].Time, 0.9f);
}
