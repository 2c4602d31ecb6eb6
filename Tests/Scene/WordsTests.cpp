/*
 * Checks how values are put into the places of a text pattern, and how colours are read from names
 * and hex digits.
 */
#include "Engine/Math/Color.h"
#include "Engine/Platform/Text.h"
#include "Tests/Play.h"

using namespace engine;

namespace {

using WordsTest = Play;

TEST_F(WordsTest, PlacesAreFilled) {
  // Eleven values, so {10} tests an index of two digits and {11} is out of range.
  const std::vector<std::string> values{"7", "-1234.567", "Ann", "0.25", "", "", "", "", "", "", "ten"};
  const std::pair<const char*, const char*> kCases[] = {
      {"{2} has {0}, {10}", "Ann has 7, ten"},
      {"{0:00}:{0:D3}", "07:007"},
      {"{1:0.0} {1:F2} {1:N0} {1:#,0.####}", "-1234.6 -1234.57 -1,235 -1,234.567"},
      {"{0:#.#} {3:#.#} {3:0%} {0:x0.0}", "7 .3 25% x7.0"},
      {"{2:00}", "Ann"},
      {"[{0,3}][{2,-4}][{0,3:00}]", "[  7][Ann ][ 07]"},
      {"{{0}} {{{0}}}", "{0} {7}"},
  };
  for (const auto& [pattern, text] : kCases) EXPECT_EQ(Format(pattern, values), text);
  // Rounds to zero, and then the minus sign must go too.
  EXPECT_EQ(FormatNumber(-0.01, "0.0"), "0.0");
  EXPECT_TRUE(Logged.Lines.empty());
  // One bad place spoils the whole pattern: it comes back unchanged, even its good {0}, with one
  // error each.
  for (const char* wrong : {"{0} {11}", "{0} {", "{0} }", "{name}", "{}", "{-1}", "{0,99999999}"})
    EXPECT_EQ(Format(wrong, values), wrong);
  EXPECT_EQ(Logged.Count(LogLevel::Error), 7);
}

TEST_F(WordsTest, ColoursHaveNames) {
  EXPECT_EQ(Color::FromText("Red"), Color::Red);
  EXPECT_EQ(Color::FromText("orange"), Color::FromHex("#ffa500"));
  EXPECT_EQ(Color::FromText("#00f"), Color::Blue);
  for (const char* wrong : {"FF0000", "#red", "reddish", ""}) EXPECT_FALSE(Color::FromText(wrong)) << wrong;
}

}  // namespace
