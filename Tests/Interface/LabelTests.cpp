/*
 * Checks how labels turn text into placed characters: tags, line breaks, alignment, and letters
 * moved by hand. Make opens a world with a single label, and the tests change its fields and read
 * GetCharacters or GetTextSize, which answer for the new values without a frame in between. No
 * picture is drawn; positions are judged by the characters' corners.
 */
#include "Engine/Interface/Label.h"
#include "Engine/Interface/Rectangle.h"
#include "Tests/Play.h"

namespace {

using namespace engine;

class LabelTest : public Play {
 protected:
  // A label of 400 x 200 on a canvas, or alone in the world.
  Ref<Label> Make(const std::string& type, const std::string& fields, bool isOnCanvas = true) {
    // Without the reset, FindInScenes could return the label of an earlier call. A Ref from that
    // call must not be used afterwards.
    World::Get().Reset();
    const std::string label = type + ": " + fields;
    Open(isOnCanvas
             ? "C: { components: { Canvas: {} }, children: { It: { components: { Rectangle: { Size: [400, 200] }, " +
                   label + " } } } }"
             : "It: { components: { " + label + " } }");
    return FindInScenes<Label>();
  }
  static int CountLines(Label& label) {
    int lines = 0;
    // Starting at infinity makes the first visible character count as a new line. A line without
    // visible characters isn't counted.
    float last = Infinity;
    for (const Label::Character& character : label.GetCharacters()) {
      if (!character.IsVisible) continue;
      lines += character.Corners[0].x < last;  // back to the left
      last = character.Corners[0].x;
    }
    return lines;
  }
};

TEST_F(LabelTest, TagsStyleWhatFollowsThem) {
  struct Case {
    const char* text;
    const char* shown;
    int at;        // a character
    Color color;   // its own
    // A negative height skips the comparison, for text that holds no H to measure.
    float height;  // times that of the label's plain letters
  };
  // The label's own color is red, yet plain characters must say white: they hold only what tags
  // gave them.
  const Color plain = Color::White;
  // Sizes are set against a font size of 40: 80 doubles it, and -20 is relative and leaves 20, a
  // half. An unknown tag such as <x> and one that is never finished stay in the text as they are.
  const Case cases[] = {
      {"a<color=#ff0000>H</color>H", "aHH", 1, {1, 0, 0}, 1},
      {"a<color=#ff0000>H</color>H", "aHH", 2, plain, 1},
      {"<color=#ff0000>H<color=#00ff0080>HH", "HHH", 2, {0, 1, 0, 128 / 255.0f}, 1},  // unclosed ones run on
      {"H<size=80>H", "HH", 1, plain, 2},
      {"H<size=-20>H", "HH", 1, plain, 0.5f},
      {"H<size=150%>H</size>H", "HHH", 2, plain, 1},
      {"H<b><i>H</i></b>", "HH", 1, plain, 1.05f},
      {"3 < 4 <x> H", "3 < 4 <x> H", 10, plain, 1},
      {"<color=#ff0000", "<color=#ff0000", 7, plain, -1},
  };
  for (const Case& each : cases) {
    SCOPED_TRACE(each.text);
    const Ref<Label> label =
        Make("RichLabel", std::string("{ FontSize: 40, Color: red, Text: \"") + each.text + "\" }");
    std::string shown;
    for (const Label::Character& character : label->GetCharacters()) shown += static_cast<char>(character.Code);
    EXPECT_EQ(shown, each.shown);
    const Label::Character character = label->GetCharacters()[static_cast<std::size_t>(each.at)];
    EXPECT_EQ(character.Color, each.color);
    if (each.height < 0) continue;
    // The character was copied above, so the same label can now be given a plain H as the measure.
    label->Text = "H";
    const auto heightOf = [](const Label::Character& c) { return c.Corners[1].y - c.Corners[0].y; };
    EXPECT_NEAR(heightOf(character) / heightOf(label->GetCharacters()[0]), each.height, 0.051f);
  }
  EXPECT_EQ(Make("Label", "{ Text: \"<b>x</b>\" }")->GetCharacters().size(), 8u);  // a plain label has no tags
}

TEST_F(LabelTest, LinesBreakWhereTheyMay) {
  const Ref<Label> label = Make("Label", "{ Text: \"one two three four five six\", FontSize: 60 }");
  EXPECT_EQ(CountLines(*label), 2);
  label->Wraps = false;
  EXPECT_EQ(CountLines(*label), 1);
  label->Wraps = true;
  // There are no spaces here, so lines must break between characters. At 60 each, six fit into
  // 400, and 18 characters fill three lines.
  label->Text = "关卡完成恭喜你获得了新角色，继续努力";
  EXPECT_EQ(CountLines(*label), 3);
  EXPECT_LE(label->GetTextSize().x, 400);
  label->Text = "ab\nab\n\nab";
  // The empty line has no letters to count, but it does take up height: four lines of 60 * 1.2.
  EXPECT_EQ(CountLines(*label), 3);
  EXPECT_NEAR(label->GetTextSize().y, 4 * 60 * 1.2f, 0.01f);

  label->Text = "Incomprehensibilities everywhere you look, and more of them";
  label->BestFit = true;
  // Best fit shrinks the text until it fits the box; the lower bound of 100 below shows that it
  // doesn't shrink far more than needed.
  EXPECT_LE(label->GetTextSize().y, 200);
  EXPECT_LE(label->GetTextSize().x, 400);
  EXPECT_GT(label->GetTextSize().y, 100);
  label->Text = "Hi";
  EXPECT_NEAR(label->GetTextSize().y, 72, 0.01f);  // never larger than asked for
}

TEST_F(LabelTest, StandsWhereItIsAligned) {
  const auto middleOf = [](Label& label) {
    const Label::Character& character = label.GetCharacters()[0];
    return (character.Corners[0] + character.Corners[2]) / 2;
  };
  Ref<Label> label = Make("Label", "{ Text: H, FontSize: 50 }");
  EXPECT_NEAR(middleOf(*label).x, 0, 2);
  EXPECT_NEAR(middleOf(*label).y, 0, 0.5f);  // capitals are exactly in the middle
  label->Alignment = TextAlignment::BottomRight;
  EXPECT_NEAR(middleOf(*label).x, 180, 5);
  // The box ends at -100 and a line is 50 * 1.2 = 60 high, so its middle lies at -70.
  EXPECT_NEAR(middleOf(*label).y, -70, 1);
  label = Make("RichLabel", "{ Text: \"+5\", FontSize: 20 }", false);  // two metres high in the world
  EXPECT_NEAR(label->GetTextSize().y, 2.4f, 0.01f);
  EXPECT_NEAR(middleOf(*label).x, -0.55f, 0.3f);
}

TEST_F(LabelTest, LettersCanBeMovedUntilTheTextChanges) {
  const Ref<Label> label = Make("RichLabel", "{ Text: \"a <b>b</b>c\" }");
  std::vector<Label::Character>& characters = label->GetCharacters();
  ASSERT_EQ(characters.size(), 4u);
  // The tags are gone from the list, which leaves a, a space, b and c. The space keeps its place
  // but isn't visible.
  EXPECT_FALSE(characters[1].IsVisible);
  EXPECT_TRUE(characters[2].IsVisible);
  const Vector3 before = characters[2].Corners[0];
  // This writes into the label's own list, and the change must outlast a frame. Only a new layout
  // puts the letter back.
  characters[2].Corners[0] += Vector3(0, 50, 0);
  Frames(1);
  EXPECT_EQ(label->GetCharacters()[2].Corners[0], before + Vector3(0, 50, 0));
  label->LayOutAfresh();
  EXPECT_EQ(label->GetCharacters()[2].Corners[0], before);
}

TEST_F(LabelTest, BrokenTextIsShownAsFarAsItGoes) {
  const Ref<Label> label = Make("RichLabel", "{}");
  // Bytes that aren't UTF-8, characters cut off in the middle, and tags with empty, huge or
  // unmatched values. None of them may yield more characters than the text has bytes.
  for (const char* text :
       {"\xff\xfe", "\xe4\xb8", "a\xc3", "<size=>", "<size=1e9>x", "<color=>", "</b></color></size>", "<>"}) {
    label->Text = text;
    EXPECT_LE(label->GetCharacters().size(), std::string(text).size());
  }
}

}  // namespace
