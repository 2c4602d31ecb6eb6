/*
 * Draws interfaces into pictures and compares single pixels with the expected colors. The tests
 * open a small scene, take a picture through ExpectSpots, change something and look again, so they
 * also catch elements that aren't redrawn. The last test looks at memory instead: this program's
 * operator new is replaced by one that counts, and a screen at rest must not call it.
 */
#include <cstdlib>
#include <new>

#include "Engine/Content/Pack.h"
#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Interface.h"
#include "Engine/Interface/Widgets.h"
#include "Engine/Platform/Input.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Rendering/Material.h"
#include "Tests/Rendering/Painted.h"

namespace {
// Stays at 0 where the replacements below are left out.
long allocations = 0;
}
#if !defined(__SANITIZE_ADDRESS__)  // which has its own, and wants to see them all
// Replaces the operator for the whole program, so allocations inside the engine and the standard
// library count too. The array form ends up here as well, by default.
void* operator new(std::size_t size) {
  ++allocations;
  if (void* memory = std::malloc(size)) return memory;
  throw std::bad_alloc();
}
// Memory from malloc has to go back through free, so both forms of delete must be replaced along
// with new.
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }
#endif

namespace {

using namespace engine;

// The screen is 180 x 320, so a canvas without a reference size counts in its pixels.
class InterfacePicture : public Painted {
 protected:
  // In pixels, with y counted from the bottom.
  struct Spot {
    int x, y;
    Color color;
  };
  void ExpectSpots(std::initializer_list<Spot> spots) {
    // One picture serves the whole list, so its spots are all judged in the same state.
    const Ref<Texture> picture = TakePicture();
    for (const Spot& spot : spots)
      EXPECT_TRUE(IsNear(picture->GetPixel(spot.x, spot.y), spot.color))
          << spot.x << ", " << spot.y << " is " << picture->GetPixel(spot.x, spot.y).ToHex();
  }
};

TEST_F(InterfacePicture, ShapesLieOverEachOtherAsTheyStandInTheTree) {
  Open(R"(
Eye: { components: { Camera: { Clear: Color, Background: black } } }
Lower: { components: { Canvas: { ReferenceSize: [0, 0] } }, children: { Ground: { components: { Rectangle: { Anchor: Stretch }, Image: { Color: blue } } } } }
Upper:
  components: { Canvas: { ReferenceSize: [0, 0], SortingOrder: 1 } }
  children:
    Round: { components: { Rectangle: { Anchor: BottomLeft, Size: [60, 60] }, Image: { Color: red, Radius: 30 } } }
    Framed: { components: { Rectangle: { Anchor: BottomLeft, Position: [30, 0], Size: [60, 60] }, Image: { Color: green, Frame: 10 } } }
    Half: { components: { Rectangle: { Anchor: TopLeft, Size: [100, 20] }, Image: { FillAmount: 0.5, FillOrigin: 1 } } }
    Pale: { components: { Rectangle: { Anchor: TopRight, Size: [40, 40] }, CanvasGroup: { Alpha: 0.5 }, Image: {} } }
    Window:
      components: { Rectangle: { Position: [0, 20], Size: [40, 40] }, ScrollView: {} }
      children: { Large: { components: { Rectangle: { Size: [100, 100] }, Image: { Color: yellow } } } }
)");
  // The first spot shows the ground through the rounded corner of Round. At 35 Framed's white rim
  // lies over Round, and 60 is its green inside. Half is filled from the right, so only 75 is
  // white. Pale mixes white evenly with blue. Large would reach from 40 to 140, but its window
  // cuts it off at 70, so 65 stays blue.
  ExpectSpots({{3, 3, Color::Blue},
               {20, 30, Color::Red},
               {35, 30, Color::White},
               {60, 30, Color::Green},
               {10, 310, Color::Blue},
               {75, 310, Color::White},
               {160, 300, {0.5f, 0.5f, 1}},
               {90, 180, Color::Yellow},
               {65, 180, Color::Blue}});

  // What changes is drawn anew, also when only its place or a group did.
  FindObject("Framed")->GetTransform().Translate({60, 100, 0});
  FindObject("Pale")->Find<CanvasGroup>()->Alpha = 1;
  FindObject("Lower")->Find<Canvas>()->SetEnabled(false);
  // Framed has moved off Round, Pale is opaque, and without the lower canvas the camera's black
  // shows.
  ExpectSpots({{40, 30, Color::Red}, {120, 130, Color::Green}, {160, 300, Color::White}, {3, 3, Color::Black}});
}

TEST_F(InterfacePicture, AnImageWithoutASpriteShowsItsMaterialsTexture) {
  Open(R"(
Eye: { components: { Camera: { Clear: Color, Background: blue } } }
C: { components: { Canvas: { ReferenceSize: [0, 0] } }, children: { Map: { components: { Image: { Material: {} } } } } }
)");
  const Ref<Texture> halves = Make<Texture>(4, 1);
  const Pixel red(Color::Red), green(Color::Green);
  halves->SetPixels(std::vector{red, red, green, green});
  FindInScenes<Image>()->Material->SetTexture("_MainTex", halves);
  // The spots lie 25 pixels to either side of the middle at 90, well away from the seam between
  // the two colors.
  ExpectSpots({{65, 160, Color::Red}, {115, 160, Color::Green}});
}

TEST_F(InterfacePicture, LettersHaveInkAndAnOutline) {
  Open(R"(
Eye: { components: { Camera: { Clear: Color, Background: blue } } }
C:
  components: { Canvas: { ReferenceSize: [0, 0] } }
  children: { Word: { components: { RichLabel: { Text: "■", FontSize: 100, Bold: true }, Outline: { Width: 8, Color: red } } } }
Sign: { at: [0, -3, 10], components: { Label: { Text: "■", FontSize: 40, Color: green } } }
)");
  const Label::Character square = FindObject("Word")->Find<Label>()->GetCharacters()[0];
  // Corners are measured from the middle of the canvas, so half the screen, 90 and 160, is added.
  // From the left edge, 12 inwards is ink, 5 outwards lies within the outline of 8, and 14 is
  // beyond it.
  const int left = static_cast<int>(90 + square.Corners[0].x),
            middle = static_cast<int>(160 + square.Corners[0].y + 20);
  ExpectSpots({{left + 12, middle, Color::White}, {left - 5, middle, Color::Red}, {left - 14, middle, Color::Blue}});
  const Vector3 sign = FindInScenes<Camera>()->WorldToScreen({0, -3, 10});
  ExpectSpots({{static_cast<int>(sign.x), static_cast<int>(sign.y), Color::Green}});
  // The tag colors the ink only; the outline keeps its red.
  FindObject("Word")->Find<Label>()->Text = "<color=#00ff00>■";
  ExpectSpots({{left + 12, middle, Color::Green}, {left - 5, middle, Color::Red}});
}

TEST_F(InterfacePicture, AFullAtlasMakesRoom) {
  Open(R"(
Eye: { components: { Camera: { Clear: Color, Background: blue } } }
C: { components: { Canvas: { ReferenceSize: [0, 0] } }, children: { Word: { components: { Label: { Text: "■", FontSize: 150 } } } } }
)");
  const Ref<Label> label = FindInScenes<Label>();
  // Each round shows 12 new characters, 180 in all, so letters from earlier rounds must give up
  // their place.
  for (int i = 0; i < 15; ++i) {  // far more letters than fit at this size
    label->Text = "";
    for (int j = 0; j < 12; ++j) {
      const int code = 0x4e00 + i * 12 + j;
      // Encodes the code point as three bytes of UTF-8: 0x4e00 becomes e4 b8 80.
      label->Text += {static_cast<char>(0xe0 | code >> 12), static_cast<char>(0x80 | (code >> 6 & 0x3f)),
                      static_cast<char>(0x80 | (code & 0x3f))};
    }
    // Drawing is what brings the letters into the atlas. The picture itself isn't looked at.
    WritePicture(testing::TempDir() + "Letters.png");
  }
  label->Text = "■";
  // A letter drawn after all this must still be whole, and nothing may be smeared over the corner.
  ExpectSpots({{90, 160, Color::White}, {2, 2, Color::Blue}});
}

TEST_F(InterfacePicture, AButtonShowsThatItIsPressed) {
  Open(R"(
Eye: { components: { Camera: { Clear: Color, Background: black } } }
C:
  components: { Canvas: { ReferenceSize: [0, 0] } }
  children: { Go: { components: { Rectangle: { Size: [100, 100] }, Image: {}, Button: { PressedColor: red, DisabledColor: blue, PressedScale: 0.8 } } } }
)");
  // The button reaches from 40 to 140. Pressed, it shrinks to 0.8 and begins at 50, so the spot at
  // 43 turns black.
  ExpectSpots({{90, 160, Color::White}, {43, 160, Color::White}});
  Input::Down(0, 90, 160);
  // The change of color and size gets some frames to run its course.
  Frames(10);
  ExpectSpots({{90, 160, Color::Red}, {43, 160, Color::Black}});
  Input::Up(0, 90, 160);
  Frames(30);
  ExpectSpots({{90, 160, Color::White}, {43, 160, Color::White}});
  FindInScenes<Button>()->Interactable = false;
  ExpectSpots({{90, 160, Color::Blue}});
}

TEST_F(InterfacePicture, AStillScreenAsksForNoMemory) {
  Pack::Get().Open("Content/Gallery");
  World::Get().Open("Gallery", Pack::Get().GetScene(0));
  const auto play = [&] {
    Frames(1);
    DrawInterface(nullptr);
  };
  Input::Down(0, 90, 20);  // a finger rests on it
  // The first frames may still allocate while buffers and caches grow; counting begins after them.
  for (int i = 0; i < 60; ++i) play();
  const long before = allocations;
  for (int i = 0; i < 10; ++i) play();
  EXPECT_EQ(allocations, before);
  // The pack is shared by the whole program, so it is closed for the tests that follow.
  Pack::Get().Close();
}

}  // namespace
