/*
 * Feeds pointer input to a stroke recorder and checks which shape a small grid controller reports
 * for it. The recorder turns movement into points and strokes; the grid controller marks cells for
 * them and compares these with sample drawings once the allowed number of strokes is in, or when
 * asked. Listeners write the events into one string, so that their order can be compared. Input is
 * followed by a frame, in which the recorder can take it up.
 */
#include "Engine/Interface/Graphic.h"
#include "Engine/Platform/Input.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Rendering/Texture.h"
#include "Tests/Play.h"
#include "ZidFramework/Components/ShapeRecognition.h"

using engine::FindInScenes;
using engine::Input;
using engine::Vector2;

namespace {

// Eight cells each way, thin lines.
const std::string kShapes = R"([
      { Name: Cross, Drawing: "...#....\n...#....\n...#....\n...#....\n########\n...#....\n...#....\n...#...." },
      { Name: Corner, Drawing: "#.......\n#.......\n#.......\n#.......\n#.......\n#.......\n#.......\n########" } ])";

struct ShapeRecognition : Play {
  std::string Heard;

  // The texts input and texture are pasted inside the braces of the two controllers, so they have
  // to begin with a comma, while more adds further objects after Sheet.
  void OpenSheet(const std::string& input = "", const std::string& texture = "", const std::string& more = "") {
    Open(R"(
Sheet:
  components:
    ShapeRecognizeInputController: { SelfUpdate: true)" +
         input + R"( }
    ShapeRecognizeTextureController: { InputController: Sheet, TextureSize: 8, PixelPadding: 1, DataSOList: )" +
         kShapes + texture + " }\n" + more);
    Sheet().OnMeasureFinishSuccess.AddListener([this](std::string name) { Heard += name + " "; });
    Sheet().OnMeasureFinishFail.AddListener([this] { Heard += "unknown "; });
    Pen().OnStrokeFinished.AddListener([this](bool isFirst) { Heard += isFirst ? "first " : "next "; });
    Frames(1);
  }
  ShapeRecognizeTextureController& Sheet() { return *FindInScenes<ShapeRecognizeTextureController>(); }
  ShapeRecognizeInputController& Pen() { return *FindInScenes<ShapeRecognizeInputController>(); }
  std::string Take() { return std::exchange(Heard, ""); }

  // Ten steps with a frame each give the recorder places between the two ends, where a single jump
  // would give it none.
  void Draw(const Vector2& from, const Vector2& to) {
    Input::Down(0, from.x, from.y);
    Frames(1);
    for (int i = 1; i <= 10; ++i) {
      const Vector2 place = Lerp(from, to, i / 10.f);
      Input::Move(0, place.x, place.y);
      Frames(1);
    }
    Input::Up(0, to.x, to.y);
    Frames(1);
  }
};

TEST_F(ShapeRecognition, StrokesAreNamed) {
  OpenSheet();
  Draw({100, 300}, {500, 300});
  Draw({300, 500}, {300, 100});
  EXPECT_EQ(Take(), "first next Cross ");
  EXPECT_TRUE(
      Logged.Has("Best measure: 1 shape=\"Cross\" file=\"\"\nAll measures:\n[0] shape=\"Cross\" file = \" "
                 "measure=1.0000\n[1] shape=\"Corner\""));
  EXPECT_TRUE(Logged.Has("Processing time = 0.000ms"));
  // Drawn higher and further right than the cross, the corner is still known, so the place on the
  // screen does not count. "first" is heard again because naming the cross has cleared its
  // strokes.
  Draw({300, 900}, {300, 500});
  Draw({300, 500}, {700, 500});
  EXPECT_EQ(Take(), "first next Corner ");
  Draw({100, 100}, {100, 500});  // two lines beside each other
  Draw({500, 100}, {500, 500});
  EXPECT_EQ(Take(), "first next unknown ");
}

TEST_F(ShapeRecognition, ShapesThatCannotBeComparedAreSkipped) {
  OpenSheet();
  const auto larger = engine::Make<ShapeRecognizeDataSO>(), empty = engine::Make<ShapeRecognizeDataSO>();
  larger->Name = "Larger";
  larger->Pixels = Sheet().DataSOList[0]->Pixels;  // as far as the sheet reaches, it fits perfectly
  // 81 cells are more than the sheet's 8 by 8, and Empty has the right 64 but none marked. Each
  // logs one error, and the drawing is still named.
  larger->Pixels.resize(81);
  larger->CalculateCount();
  empty->Name = "Empty";
  empty->Pixels.resize(64);
  Sheet().DataSOList.insert(Sheet().DataSOList.begin(), {larger, empty});
  Draw({100, 300}, {500, 300});
  Draw({300, 500}, {300, 100});
  EXPECT_EQ(Take(), "first next Cross ");
  EXPECT_TRUE(Logged.Has("\"Larger\" is skipped") && Logged.Has("\"Empty\" is skipped"));
  EXPECT_EQ(Logged.Count(engine::LogLevel::Error), 2);
}

TEST_F(ShapeRecognition, AskedInTheMiddleItGoesOn) {
  OpenSheet(", AutoClearOnDetect: false");
  // Button 2 asks for a measure at once, however many strokes there are.
  const auto ask = [&] {
    Input::MouseDown(2);
    Frames(1);
    Input::MouseUp(2);
    Frames(1);
  };
  ask();
  EXPECT_TRUE(Logged.Has("No strokes"));
  Draw({100, 300}, {500, 300});
  ask();
  EXPECT_EQ(Take(), "unknown first unknown ");
  Draw({300, 500}, {300, 100});
  EXPECT_EQ(Take(), "next Cross ");
  Draw({100, 500}, {500, 100});  // no more strokes until it is cleared
  EXPECT_EQ(Take(), "");
  Input::MouseDown(1);
  Frames(1);
  EXPECT_EQ(Pen().CurrentStrokeCount, 0);
  EXPECT_EQ(std::count(Sheet().CurrentPixels.begin(), Sheet().CurrentPixels.end(), 1), 0);
}

TEST_F(ShapeRecognition, PointsKeepTheirDistanceAndDirection) {
  OpenSheet(", MaximumStrokeCount: 9");
  const float width = engine::Screen::Width;
  Draw({100, 100}, {100, 100});  // a tap
  EXPECT_EQ(Take(), "");
  EXPECT_FALSE(Pen().IsPressed);
  Draw({100, 100}, {100 + 0.05f * width, 100});  // every fourth of the steps is far enough
  // The start and steps 4 and 8 make three points: four steps cover 0.02 of the width, three only
  // 0.015.
  EXPECT_EQ(Pen().CurrentPointList.size(), 3u);
  const struct {
    Vector2 way;
    std::size_t points;
  } kCases[] = {{{100, 50}, 3}, {{100, 70}, 2}, {{100, -50}, 3}, {{-100, 10}, 2}};
  // Each stroke first goes right by 100, then bends. A bend of about 27 degrees up or down is kept
  // as a third point; one of 35 degrees, or turning back, is not.
  for (const auto& c : kCases) {
    Input::Down(0, 100, 100);
    Frames(1);
    Input::Move(0, 200, 100);
    Frames(1);
    Input::Move(0, 200 + c.way.x, 100 + c.way.y);
    Frames(1);
    EXPECT_EQ(Pen().CurrentPointList.size(), c.points) << c.way.x << " " << c.way.y;
    Input::Up(0, 200, 100);
    Frames(1);
  }
}

TEST_F(ShapeRecognition, StrokesEndAtTheAreasEdge) {
  OpenSheet(", UseTriggerArea: true, TriggerAreaCamera: Eye", "",
            "Wall: { at: [-5, 0, 5], components: { BoxCollider: { Size: [10, 20, 1], IsTrigger: true } } }\nEye: { "
            "components: { Camera: {} } }");
  // Wall spans x from -10 to 0 in front of a camera at x 0, so its right edge is seen at the
  // middle of the screen.
  const float middle = engine::Screen::Width / 2.f;
  Input::Down(0, middle - 100, 600);
  // The points at -100, -60 and -20 count; 50 leaves the area and ends the stroke, and coming back
  // while still pressed starts no new one.
  for (const float way : {-60, -20, 50, -100, -20}) {
    Frames(1);
    Input::Move(0, middle + way, 600);
  }
  Frames(1);
  EXPECT_EQ(Take(), "first ");
  EXPECT_EQ(Pen().CurrentPointList.size(), 3u);
  Input::Up(0, middle, 600);
  Frames(1);
  Draw({middle + 50, 600}, {middle - 100, 600});  // begun outside
  EXPECT_EQ(Take(), "");
}

TEST_F(ShapeRecognition, TheGridIsSeen) {
  OpenSheet("", "",
            "Screen: { components: { Canvas: {} }, children: { Grid: { components: { RawImage: {}, "
            "ShapeRecognizeTextureView: { RawImage: Grid, TextureController: Sheet } } } } }");
  Sheet().PixelPadding = 2;
  Frames(1);
  Draw({100, 100}, {500, 100});
  Draw({100, 100}, {500, 100});
  const auto texture = FindInScenes<engine::RawImage>()->Texture;
  ASSERT_TRUE(texture);
  EXPECT_EQ(texture, Sheet().Texture);
  EXPECT_EQ(texture->GetPixel(4, 0), engine::Color::Black);  // cleared when it was named
  Sheet().SetPixel(4, 0);
  Sheet().UpdateTexture();
  int white = 0;
  for (int x = 0; x < 8; ++x)
    for (int y = 0; y < 8; ++y) white += texture->GetPixel(x, y) == engine::Color::White;
  // Rows of 5, 3 and 1 cells add up to 9; what would fall below row 0 is left out.
  EXPECT_EQ(white, 9);  // the thick dot's upper part
}

TEST_F(ShapeRecognition, DesignersStampTheirOwnDots) {
  OpenSheet("", ", PixelPaddingArray: [[0, 0], [2, 1]]");
  Sheet().PixelPadding = 2;
  Sheet().UpdatePixelArray(true);
  Sheet().SetPixel(4, 0);
  // The listed offsets replace the dot that PixelPadding would give. They mark 4, 0 itself and,
  // moved by 2, 1, the cell 6, 1 at index 6 + 8 * 1 = 14.
  EXPECT_EQ(std::ranges::count(Sheet().CurrentPixels, 1), 2);
  EXPECT_EQ(Sheet().CurrentPixels[6 + 8], 1);
}

}  // namespace
