/*
 * Drives rectangles, canvases and layouts through small YAML scenes and checks where they end up
 * in pixels or world units. A test opens a scene, changes the screen, a transform or a rectangle,
 * runs frames where the result depends on one, and compares corners or positions with figures
 * worked out by hand. The screen size is global state that the fixture sets around a test. Heights
 * count upwards from the bottom edge, so on a screen 1280 high the top is at y 1280.
 */
#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Layout.h"
#include "Engine/Interface/Rectangle.h"
#include "Engine/Interface/Widgets.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Rendering/Camera.h"
#include "Tests/Play.h"

namespace {

using namespace engine;

class RectangleTest : public Play {
 protected:
  // The size has to stand before Open, since the canvas is laid out against it. The destructor
  // sets it again because Screen outlives the test.
  RectangleTest() { SetScreen(720, 1280); }
  ~RectangleTest() override { SetScreen(720, 1280); }
  static void SetScreen(int width, int height) {
    Screen::Width = width;
    Screen::Height = height;
  }
  static Ref<Rectangle> Get(const char* name) { return FindObject(name)->Find<Rectangle>(); }
  static Rect OnScreen(const char* name) {
    const auto corners = Get(name)->GetCorners();
    // Corner 0 is the lower left and corner 2 the one diagonally opposite, so their difference is
    // the size. This holds for rectangles that aren't turned.
    return {corners[0].x, corners[0].y, corners[2].x - corners[0].x, corners[2].y - corners[0].y};
  }
};

void ExpectNear(const Rect& actual, const Rect& expected) {
  EXPECT_NEAR(actual.x, expected.x, 0.01f);
  EXPECT_NEAR(actual.y, expected.y, 0.01f);
  EXPECT_NEAR(actual.width, expected.width, 0.01f);
  EXPECT_NEAR(actual.height, expected.height, 0.01f);
}

TEST_F(RectangleTest, AnchorsHoldOnEveryScreen) {
  struct Case {
    const char* fields;
    Rect small;  // on 720 x 1280, the size the layout was made for
    Rect wide;   // on 1600 x 1280: as high, with more room at the sides
  };
  // StretchTop shows the arithmetic: margins of 10 and 30 leave 720 - 40 = 680 of the width, and a
  // height of 50 under the top edge starts at 1280 - 50 = 1230. With fractions as anchors, 0.25 to
  // 0.75 of 720 spans 180 to 540, and a margin of 10 makes that 190 with a width of 340.
  const Case cases[] = {
      {"{}", {310, 590, 100, 100}, {750, 590, 100, 100}},
      {"{ Anchor: TopLeft, Position: [20, -30], Size: [80, 40] }", {20, 1210, 80, 40}, {20, 1210, 80, 40}},
      {"{ Anchor: BottomRight, Pivot: [0.5, 0.5], Size: [80, 40] }", {680, -20, 80, 40}, {1560, -20, 80, 40}},
      {"{ Anchor: Stretch }", {0, 0, 720, 1280}, {0, 0, 1600, 1280}},
      {"{ Anchor: StretchTop, Margins: [10, 0, 30, 0], Size: [0, 50] }", {10, 1230, 680, 50}, {10, 1230, 1560, 50}},
      {"{ Anchor: [0.25, 0, 0.75, 0.5], Margins: 10 }", {190, 10, 340, 620}, {410, 10, 780, 620}},
  };
  for (const Case& each : cases) {
    SCOPED_TRACE(each.fields);
    Open(std::string("C: { components: { Canvas: {} }, children: { It: { components: { Rectangle: ") + each.fields +
         " } } } }");
    // Read before a frame has run: the places must be right as soon as the scene is open.
    ExpectNear(OnScreen("It"), each.small);
    // The height is unchanged, so the scale stays 1 and just the anchors move things: the centred
    // box goes from 360 - 50 = 310 to 800 - 50 = 750.
    SetScreen(1600, 1280);
    Frames(1);
    ExpectNear(OnScreen("It"), each.wide);
    SetScreen(360, 640);  // half as large: everything shrinks
    Frames(1);
    ExpectNear(OnScreen("It"), {each.small.x / 2, each.small.y / 2, each.small.width / 2, each.small.height / 2});
    SetScreen(720, 1280);
    // Empties the world, so that FindObject meets the next case's "It" and not this one.
    World::Get().Reset();
  }
}

TEST_F(RectangleTest, TransformAndRectangleFollowEachOther) {
  Open(R"(
C:
  components: { Canvas: {} }
  children:
    Panel:
      components: { Rectangle: { Anchor: BottomLeft, Position: [100, 200], Size: [400, 300] } }
      children:
        Corner: { components: { Rectangle: { Anchor: TopRight, Size: [50, 50] } } }
        Inner: { components: { Rectangle: { Anchor: Stretch, Margins: 20 } } }
)");
  const Ref<Rectangle> panel = Get("Panel"), corner = Get("Corner");
  Transform& transform = panel->GetTransform();
  // The transform sits at the pivot. The BottomLeft preset puts that in the panel's lower left
  // corner, so both positions read the same here.
  EXPECT_EQ(Vector2(transform.GetPosition()), Vector2(100, 200));
  panel->SetPosition({150, 200});
  EXPECT_EQ(transform.GetPosition().x, 150);
  transform.SetPosition({300, 300, 0});
  EXPECT_EQ(panel->GetPosition(), Vector2(300, 300));

  panel->SetSize({600, 300});
  // No frame runs in between: reading the child's transform must already reflect the parent's new
  // size. The panel's upper right corner is at 300 + 600 and 300 + 300.
  EXPECT_EQ(Vector2(corner->GetTransform().GetPosition()), Vector2(900, 600));
  EXPECT_EQ(corner->GetPosition(), Vector2(0, 0));
  // A margin of 20 on both sides takes 40 from 600 and from 300.
  EXPECT_EQ(Get("Inner")->GetSize(), Vector2(560, 260));

  // To another parent: its place on the screen stays, and it keeps to the new surroundings from then on.
  corner->GetTransform().SetParent(&FindObject("C")->GetTransform());
  EXPECT_EQ(Vector2(corner->GetTransform().GetPosition()), Vector2(900, 600));
  // Measured from the canvas's upper right corner now: 900 - 720 = 180 and 600 - 1280 = -680.
  EXPECT_EQ(corner->GetPosition(), Vector2(180, -680));
  SetScreen(1000, 1280);
  Frames(1);
  // The anchor moves with the right edge to 1000, and the offset of 180 is kept.
  EXPECT_NEAR(corner->GetTransform().GetPosition().x, 1180, 0.01f);
}

TEST_F(RectangleTest, CopiesGoWhereTheyArePut) {
  Open(R"(
C:
  components: { Canvas: {} }
  children:
    Room: { components: { Rectangle: { Anchor: TopLeft, Size: [200, 200] } } }
    Coin: { components: { Rectangle: { Anchor: TopRight, Position: [-10, -10], Size: [40, 40] } } }
)");
  const Ref<SceneObject> coin = FindObject("Coin");
  const Ref<Transform> room = &FindObject("Room")->GetTransform();
  // Without a position the copy keeps its offset and applies it to the new parent: the room's
  // upper right corner is at (200, 1280), less 10 each way.
  EXPECT_EQ(Vector2(Copy(coin, room)->GetTransform().GetPosition()), Vector2(190, 1270));
  // A position given here is one in the world, not an offset from the room's anchor. The frames
  // that follow make sure that layout doesn't pull the copy back to the coin's own offset.
  const Ref<SceneObject> flying = Copy(coin, {360, 500, 0}, Quaternion::Identity, room);
  EXPECT_EQ(Vector2(flying->GetTransform().GetPosition()), Vector2(360, 500));
  Frames(2);
  EXPECT_EQ(Vector2(flying->GetTransform().GetPosition()), Vector2(360, 500));
}

TEST_F(RectangleTest, CanvasesStandBeforeCamerasAndInTheWorld) {
  Open(R"(
Eye: { at: [0, 1, 0], turn: [0, 90, 0], components: { Camera: { FieldOfView: 90 } } }
Before: { components: { Canvas: { Mode: Camera, Camera: Eye, PlaneDistance: 5 } }, children: { Corner: { components: { Rectangle: { Anchor: TopLeft, Size: [10, 10] } } } } }
Sign: { at: [8, 1, 0], turn: [0, 90, 0], scale: 0.01, components: { Canvas: { Mode: World }, Rectangle: { Size: [200, 100] } } }
)");
  const Ref<Camera> eye = FindInScenes<Camera>();
  const Vector3 corner = FindObject("Corner")->GetTransform().GetPosition();
  // The eye looks along x after its quarter turn, so the plane stands at x 5. With a field of view
  // of 90 degrees half its height equals the distance, which puts the top edge at 1 + 5 = 6.
  EXPECT_NEAR(corner.x, 5, 0.001f);
  EXPECT_NEAR(corner.y, 6, 0.001f);
  EXPECT_NEAR(eye->WorldToScreen(corner).x, 0, 0.1f);
  EXPECT_NEAR(eye->WorldToScreen(corner).y, 1280, 0.1f);
  eye->GetTransform().SetPosition({0, 11, 0});
  // The canvas catches up with its camera during a frame.
  Frames(1);
  EXPECT_NEAR(FindObject("Corner")->GetTransform().GetPosition().y, 16, 0.001f);

  // Back from the screen into a rectangle that stands in the world.
  eye->GetTransform().SetPosition({0, 1, 0});
  // On the sign this is 0.25 above the middle and 0.5 to its right, as the sign's right points
  // along negative z. Divided by the scale of 0.01 that gives (50, 25), counted from the pivot.
  const Vector3 point = eye->WorldToScreen({8, 1.25f, -0.5f});
  const std::optional<Vector2> local = Get("Sign")->ToLocalPoint({point.x, point.y});
  ASSERT_TRUE(local);
  EXPECT_NEAR(local->x, 50, 0.1f);
  EXPECT_NEAR(local->y, 25, 0.1f);
}

TEST_F(RectangleTest, LayoutsPlaceTheirChildren) {
  Open(R"(
C:
  components: { Canvas: {} }
  children:
    Row:
      components: { Rectangle: { Anchor: BottomLeft, Size: [300, 100] }, HorizontalLayout: { Spacing: 10, Padding: 5, Alignment: Center } }
      children: { A: { components: { Rectangle: { Size: [50, 20] } } }, B: { components: { Rectangle: { Size: [70, 40] } } } }
    Grid:
      components: { Rectangle: { Anchor: TopLeft, Size: [230, 10] }, GridLayout: { CellSize: [100, 50], Spacing: [10, 10], FitsContent: true } }
      children: { D: { components: { Rectangle: {} } }, E: { components: { Rectangle: {} } }, F: { components: { Rectangle: {} } } }
)");
  Frames(1);
  // The row's content is 50 + 10 + 70 = 130 wide, so it starts at (300 - 130) / 2 = 85. Upwards
  // the children are centred one by one: (100 - 20) / 2 = 40 for A.
  ExpectNear(OnScreen("A"), {85, 40, 50, 20});
  ExpectNear(OnScreen("B"), {145, 30, 70, 40});
  ExpectNear(OnScreen("E"), {110, 1230, 100, 50});
  // Three cells would need 320 of the 230 available, so F wraps to a second row: 1280 - 50 - 10 -
  // 50 = 1170.
  ExpectNear(OnScreen("F"), {0, 1170, 100, 50});
  // Fitting to the content changes both directions: two columns take 210, two rows 110.
  EXPECT_EQ(Get("Grid")->GetSize(), Vector2(210, 110));

  FindObject("A")->SetActive(false);
  Frames(1);
  // An inactive child gives up its place and its spacing: (300 - 70) / 2 = 115.
  ExpectNear(OnScreen("B"), {115, 30, 70, 40});
}

TEST_F(RectangleTest, WrongContentIsNamed) {
  // Column 33, counted from 1, is where the key Anchor begins, not its misspelt value.
  EXPECT_EQ(Fault("C: { components: { Rectangle: { Anchor: TopLetf } } }"),
            "test.yaml:1:33: no anchor \"TopLetf\"; did you mean `TopLeft`?");
}

}  // namespace
