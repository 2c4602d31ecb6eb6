/*
 * Opens small scenes written as text, draws them and compares single pixels of the saved picture
 * with the colours expected there. Most scenes share an orthographic camera, for which a metre is
 * ten pixels, so places in the scene can be turned into pixels by plain arithmetic; scenes in
 * perspective ask the camera instead. Some tests change settings shared by the whole program, such
 * as the hook for the interface or whether lines are shown, and put them back before they end.
 */
#include "Engine/Rendering/Camera.h"
#include "Engine/Rendering/Graphics.h"
#include "Engine/Rendering/Lines.h"
#include "Engine/Rendering/Painting.h"
#include "Engine/Rendering/Renderer.h"
#include "Engine/Rendering/SpriteRenderer.h"
#include "Engine/Rendering/Triangles.h"
#include "Engine/Scene/Scene.h"
#include "Tests/Rendering/Painted.h"

using namespace engine;

class Pictures : public Painted {
 protected:
  // A camera that sees 18 x 32 metres, ten pixels for each, and a square of so many metres at a place.
  static constexpr const char* kCamera =
      "Camera: { at: [0, 0, -10], components: { Camera: { IsOrthographic: true, OrthographicSize: 16, Clear: Color, "
      "Background: black } } }\n";
  // The texts are pasted in as they are: `material` becomes the value of Materials, and `more`
  // lands beside `components`, so it has to start with a comma, as in ", layer: 3".
  static std::string Square(const std::string& name, const std::string& at, float size, const std::string& material,
                            const std::string& more = "") {
    return name + ": { at: " + at + ", scale: " + ToText(size) +
           ", components: { MeshFilter: { Mesh: { shape: Quad } }, MeshRenderer: { Materials: " + material + " } }" +
           more + " }\n";
  }
  // At a point in metres, as the camera above sees it.
  static Color At(const Ref<Texture>& picture, float x, float y) {
    // The origin is at pixel (90, 160) and y grows upwards, so (4, -9) becomes (130, 70). This
    // holds only for the 180 x 320 screen that the fixture sets.
    return picture->GetPixel(90 + static_cast<int>(x * 10), 160 + static_cast<int>(y * 10));
  }
};

// `seen` is evaluated once, and three times more for the message if the check fails. A colour with
// commas needs its type and parentheses, as the preprocessor would split a bare braced list.
#define EXPECT_COLOR(seen, meant) \
  EXPECT_TRUE(IsNear(seen, meant)) << (seen).r << " " << (seen).g << " " << (seen).b << " for " << #meant

TEST_F(Pictures, ShowAScene) {
  // Larger than the fixture's size, which is why the places below are found with WorldToScreen.
  // The fixture's destructor sets the size again afterwards.
  Screen::Width = 720;
  Screen::Height = 1280;
  Open(R"(
Camera: { at: [0, 5, -9], turn: [25, 0, 0], components: { Camera: {} } }
Sun: { turn: [50, -30, 0], components: { Light: {} } }
Ground:
  components: { MeshFilter: { Mesh: { shape: Plane, size: [40, 0, 40] } },
      MeshRenderer: { Materials: { _Color: "#8fbf6a" } } }
Box:
  at: [-1.5, 0.5, 0]
  turn: [0, 30, 0]
  components: { MeshFilter: { Mesh: { shape: Box } }, MeshRenderer: { Materials: { _Color: "#e2574c" } } }
Ball:
  at: [0, 0.75, 1]
  components: { MeshFilter: { Mesh: { shape: Sphere, size: 1.5 } }, MeshRenderer: { Materials: { _Color: "#3b8ee0",
      _Glossiness: 0.8 } } }
Capsule:
  at: [1.6, 1, 0]
  components: { MeshFilter: { Mesh: { shape: Capsule } }, MeshRenderer: { Materials: { _Color: "#f2c14e" } } }
Cylinder:
  at: [-1.6, 0.5, 3]
  components: { MeshFilter: { Mesh: { shape: Cylinder } }, MeshRenderer: { Materials: { _Color: "#ffffff" } } }
Cone:
  at: [1.6, 0.75, 3]
  components: { MeshFilter: { Mesh: { shape: Cone, size: [1, 1.5, 1] } },
      MeshRenderer: { Materials: { _Color: "#b565d9" } } }
Ring:
  at: [0, 1, -2]
  turn: [60, 0, 0]
  components: { MeshFilter: { Mesh: { shape: Torus } }, MeshRenderer: { Materials: { _Color: "#ffaa33", _Metallic: 1,
      _Glossiness: 0.9 } } }
)");
  Frames(1);
  const Ref<Texture> picture = TakePicture();
  const Ref<Camera> camera = Camera::GetMain();
  const auto at = [&](const Vector3& place) {
    const Vector3 point = camera->WorldToScreen(place);
    return picture->GetPixel(static_cast<int>(point.x), static_cast<int>(point.y));
  };
  // The ring's shadow lies on the ground; beside it, the sun does.
  const Color lit = at({1.5f, 0, -3}), shaded = at({-0.5f, 0, -1.33f});
  // Light and shadow are compared by ratio, since exact colours depend on the shading. The lower
  // limit for the shaded ground makes sure that shadows aren't black.
  EXPECT_GT(lit.g, shaded.g * 1.3f);
  EXPECT_GT(shaded.g, 0.2f);
  EXPECT_GT(at({0, 0.75f, 0.25f}).b, at({0, 0.75f, 0.25f}).r * 1.5f);
  EXPECT_GT(at({0, 90, 300}).b, 0.8f);
}

TEST_F(Pictures, HideWhatIsBehindAndMixWhatIsSeenThrough) {
  Open(kCamera + Square("Near", "[0, 0, 0]", 4, "{ shader: Unlit, _Color: red }") +
       Square("Far", "[2, 0, 5]", 4, "{ shader: Unlit, _Color: blue }") +
       Square("Glass", "[0, 2, -1]", 2, "{ shader: Unlit Transparent, _Color: [0, 1, 0, 0.5] }") +
       Square("Behind", "[0, 8, 0]", 2, "{ shader: Unlit, _Color: white }, Materials: { shader: Unlit }", ""));
  Frames(1);
  const Ref<Texture> picture = TakePicture();
  // Near covers x from -2 to 2 and Far from 0 to 4, so at 1.9 both are there and the nearer one
  // wins. Glass spans y from 1 to 3: its lower half mixes with red, its upper half with the black
  // background.
  EXPECT_COLOR(At(picture, 0, -1), Color::Red);
  EXPECT_COLOR(At(picture, 1.9f, 0), Color::Red);
  EXPECT_COLOR(At(picture, 3, 0), Color::Blue);
  EXPECT_COLOR(At(picture, 0, 1.5f), Color(0.5f, 0.5f, 0));
  EXPECT_COLOR(At(picture, 0, 2.5f), Color(0, 0.5f, 0));
  EXPECT_COLOR(At(picture, -6, 0), Color::Black);
}

TEST_F(Pictures, MeasureFogFromACameraWithoutPerspective) {
  Open(kCamera + Square("Near", "[-4, 0, 0]", 4, "{ shader: Unlit, _Color: red }") +
       Square("Far", "[4, 0, 90]", 4, "{ shader: Unlit, _Color: red }") +
       "Mood: { components: { Environment: { HasFog: true, FogMode: Linear, FogStart: 20, FogEnd: 80, FogColor: blue } "
       "} }");
  Frames(1);
  const Ref<Texture> picture = TakePicture();
  // The camera stands at z = -10, so the squares are 10 and 100 metres away: one before the fog
  // starts at 20, the other past its end at 80.
  EXPECT_COLOR(At(picture, -4, 0), Color::Red);
  EXPECT_COLOR(At(picture, 4, 0), Color::Blue);
}

TEST_F(Pictures, DrawAThousandThingsAtOnce) {
  std::string content = kCamera;
  for (int i = 0; i < 2000; ++i)
    content += Square("S" + ToText(i), "[" + ToText(i % 40 * 0.4f - 8) + ", " + ToText(i / 40 * 0.4f - 8) + ", 0]",
                      0.3f, i % 2 ? "{ shader: Unlit, _Color: red }" : "{ shader: Unlit, _Color: green }");
  Open(content);
  Frames(1);
  const Ref<Texture> picture = TakePicture();
  // With 2000 squares this limit can only be kept if many of them share a draw call, although
  // their two colours alternate.
  EXPECT_LE(Graphics::DrawCalls, 50);
  // A row has 40 squares, an even number, so each column keeps one colour: green at x = -8, red
  // one step of 0.4 further.
  EXPECT_COLOR(At(picture, -8, -8), Color::Green);
  EXPECT_COLOR(At(picture, -7.6f, -8), Color::Red);
}

TEST_F(Pictures, ShowSeveralCameras) {
  Open(kCamera + Square("Wall", "[0, 0, 0]", 20, "{ shader: Unlit, _Color: red }") +
       Square("Badge", "[0, 0, 1]", 2, "{ shader: Unlit, _Color: white }", ", layer: 3") + R"(
Corner:
  at: [0, 0, -10]
  components: { Camera: { Clear: Color, Background: blue, Order: 1, Sees: 0, Viewport: [0, 0, 0.5, 0.25] } }
Above:
  at: [0, 0, -10]
  components: { Camera: { IsOrthographic: true, OrthographicSize: 16, Clear: Depth, Order: 2, Sees: 8 } }
)");
  Frames(1);
  const Ref<Texture> picture = TakePicture();
  // Sees is a mask of layers: 8 is the bit of layer 3, where Badge is. Clearing only the depth
  // keeps the picture so far but forgets the wall, which would otherwise hide the badge.
  EXPECT_COLOR(At(picture, 0, 0), Color::White);  // behind the wall, but drawn after it
  EXPECT_COLOR(At(picture, 4, 4), Color::Red);
  // Corner's viewport covers pixels 0 to 90 across and 0 to 80 up. This point is pixel (50, 70),
  // inside it; the next one, (130, 70), is beside it.
  EXPECT_COLOR(At(picture, -4, -9), Color::Blue);
  EXPECT_COLOR(At(picture, 4, -9), Color::Red);

  const int drawCalls = CountDrawCalls();
  FindObject("Corner")->Find<Camera>()->Viewport = {0, 0, 1, 1};
  // The change shows without another frame being played, because taking a picture draws the scene
  // anew.
  EXPECT_COLOR(At(TakePicture(), 4, 4), Color::Blue);
  // Corner now clears the whole screen after the main camera, so what that one would draw can be
  // left out.
  EXPECT_LT(CountDrawCalls(), drawCalls) << "what is covered isn't drawn";
}

TEST_F(Pictures, ShowWhatACameraSeesOnAMonitor) {
  Open(kCamera + Square("Monitor", "[0, 0, 0]", 10, "{ shader: Unlit }") + R"(
Eye: { at: [100, 0, 0], components: { Camera: { Clear: Color, Background: "#00ff00", Order: -1, FieldOfView: 90 } } }
)" + Square("Target", "[100, 0, 1]", 1, "{ shader: Unlit, _Color: red }"));
  const Ref<RenderTexture> screen = Make<RenderTexture>(100, 100);
  // Eye's order of -1 puts it before the main camera, so the monitor shows this frame's picture.
  // The target square is 100 metres away from the monitor, out of the main camera's sight.
  FindObject("Eye")->Find<Camera>()->Target = screen;
  FindObject("Monitor")->Find<MeshRenderer>()->GetMaterial()->SetTexture(screen);
  Frames(1);
  const Ref<Texture> picture = TakePicture();
  EXPECT_COLOR(At(picture, 0, 0), Color::Red);
  // At 90 degrees Eye sees 2 metres at a distance of 1, so the square fills the middle half of its
  // picture. On the 10 metre monitor that is x from -2.5 to 2.5, with green beyond.
  EXPECT_COLOR(At(picture, 2, 0), Color::Red);
  EXPECT_COLOR(At(picture, 4, 0), Color::Green);
  EXPECT_COLOR(screen->GetPixel(50, 50), Color::Red);
}

TEST_F(Pictures, KeepASnapshotThatWasTakenWhileNobodyWatched) {
  Open(kCamera + Square("Motif", "[0, 0, 0]", 10, "{ shader: Unlit, _Color: red }"));
  const Ref<RenderTexture> snapshot = Make<RenderTexture>(100, 100);
  const Ref<Camera> camera = Camera::GetMain();
  camera->Target = snapshot;
  Frames(1);
  // The next frame goes to the screen again and must leave the snapshot's pixels alone.
  camera->Target = nullptr;
  Frames(1);
  EXPECT_COLOR(snapshot->GetPixel(50, 50), Color::Red);
}

TEST_F(Pictures, FadeIntoFog) {
  Open(R"(
Camera: { components: { Camera: { Clear: Color, Background: black, Far: 200 } } }
Mood: { components: { Environment: { HasFog: true, FogMode: Linear, FogStart: 10, FogEnd: 110, FogColor: blue } } }
)" + Square("Near", "[-2, 0, 8]", 4, "{ shader: Unlit, _Color: red }") +
       Square("Middle", "[6, 0, 60]", 10, "{ shader: Unlit, _Color: red }"));
  Frames(1);
  const Ref<Texture> picture = TakePicture();
  const Ref<Camera> camera = Camera::GetMain();
  const auto at = [&](const Vector3& place) {
    const Vector3 point = camera->WorldToScreen(place);
    return picture->GetPixel(static_cast<int>(point.x), static_cast<int>(point.y));
  };
  EXPECT_COLOR(at({-1, 0, 8}), Color::Red);
  // At a distance of 60 the fog is (60 - 10) / (110 - 10) = 0.5, half red and half blue. The
  // square at 8 is still before its start.
  EXPECT_COLOR(at({6, 0, 60}), Color(0.5f, 0, 0.5f));
}

// ------------------------------------------------------------------------------------------------------------- sprites

TEST_F(Pictures, SortAndMaskSprites) {
  const Ref<Sprite> sprite = Sprite::Of(Make<Texture>(100, 100));  // a metre each way
  Open(kCamera + std::string(R"(
Red: { scale: 4, components: { SpriteRenderer: { Color: red, SortingOrder: 2 } } }
Blue: { at: [2, 0, -5], scale: 4, components: { SpriteRenderer: { Color: blue, SortingOrder: 1 } } }
Hole: { at: [0, 8, 0], scale: 2, components: { SpriteMask: {} } }
Other: { at: [0, 8, 0], scale: 4, components: { SpriteMask: { HasCustomRange: true, BackOrder: 3, FrontOrder: 4 } } }
Inside: { at: [0, 8, 0], scale: 6, components: { SpriteRenderer: { Color: white, Masks: VisibleInside,
    SortingOrder: 3 } } }
Outside: { at: [0, 8, 0], scale: 6, components: { SpriteRenderer: { Color: red, Masks: VisibleOutside,
    SortingOrder: 4 } } }
)"));
  for (const Ref<SpriteRenderer>& renderer : FindAllInScenes<SpriteRenderer>()) renderer->SetSprite(sprite);
  for (const Ref<SpriteMask>& mask : FindAllInScenes<SpriteMask>()) mask->Sprite = sprite;
  Frames(1);
  const Ref<Texture> picture = TakePicture();
  EXPECT_COLOR(At(picture, 1, 0), Color::Red);  // nearer, but lower in order
  EXPECT_COLOR(At(picture, 3, 0), Color::Blue);
  EXPECT_COLOR(At(picture, 0, 8), Color::White);
  // Only Other covers this point. Its range leaves out BackOrder and includes FrontOrder: Inside,
  // at 3, isn't touched by it and stays hidden, while Outside, at 4, is masked away. Hole has no
  // range and works on both.
  EXPECT_COLOR(At(picture, 1.5f, 8), Color::Black);
  EXPECT_COLOR(At(picture, 2.5f, 8), Color::Red);
}

TEST_F(Pictures, DrawLinesAndTrails) {
  Open(kCamera + std::string(R"(
Rope: { components: { LineRenderer: { Points: [[-5, 0, 0], [0, 0, 0], [0, 5, 0]], Width: 1, Colors: [red, blue] } } }
Comet: { at: [-5, -5, 0], components: { TrailRenderer: { Width: 1, Colors: { colors: [[0, white]],
    alphas: [[0, 1], [0.5, 1], [0.51, 0]] } } } }
)"));
  Frames(1);
  // The first frame lays the trail's start at x = -5; moving before it would leave nothing to draw
  // between the two places.
  FindObject("Comet")->GetTransform().SetPosition({5, -5, 0});
  Frames(1);
  const Ref<Texture> picture = TakePicture();
  // Colours run along the whole length of 10 metres, across the bend: 0.1 metres in is 1 percent
  // blue, 4.8 metres up the second part is 98 percent.
  EXPECT_COLOR(At(picture, -4.9f, 0), Color(0.99f, 0, 0.01f));
  EXPECT_COLOR(At(picture, 0, 4.8f), Color(0.02f, 0, 0.98f));
  EXPECT_TRUE(IsNear(At(picture, -2.5f, 0), Color(0.75f, 0, 0.25f), 0.05f));
  EXPECT_COLOR(At(picture, -2.5f, 0.7f), Color::Black);
  // The trail's gradient starts at the newest end, at x = 5. This point is a tenth along and
  // opaque; x = -4 is nine tenths along, past the 0.51 where alpha reaches 0.
  EXPECT_COLOR(At(picture, 4, -5.3f), Color::White);
  EXPECT_COLOR(At(picture, -4, -5), Color::Black);  // the older half has faded
}

// A post of lines, two metres wide and high.
class Post : public Component {
 public:
  void OnDrawLines() override {
    // Placement and colour are shared state that applies to the lines drawn after it is set, so
    // each has to be set before the shapes that need it.
    Lines::Placement = GetTransform().ToWorld();
    Lines::Color = Color::Red;
    Lines::Box({}, {2, 2, 2});
    Lines::Color = Color::Blue;
    Lines::FilledBox({4, 0, 0}, {2, 2, 2});
  }
  COMPONENT(Post, Component)
};
DESCRIBE(Post)

TEST_F(Pictures, ShowDesignersLinesWhenAskedTo) {
  // Lines run through the middle of pixels.
  Open(kCamera + std::string("Post: { at: [0.05, 3.05, 0], components: { Post: {} } }"));
  // The extra 0.05 metres is half a pixel: y = 8.05 is 240.5 pixels up, the middle of row 240,
  // which is read below at y = 8.
  Lines::Keep({-8, 8.05f, 0}, {8, 8.05f, 0}, Color::Green, 1);
  EXPECT_COLOR(At(TakePicture(), 0, 4), Color::Black);
  Lines::AreShown = true;
  Frames(1);
  // Kept for one second: it is in the picture taken now and gone from the one taken 1.1 seconds
  // later.
  Lines::Keep({-8, 8.05f, 0}, {8, 8.05f, 0}, Color::Green, 1);
  const Ref<Texture> picture = TakePicture();
  Seconds(1.1);
  const Ref<Texture> later = TakePicture();
  Lines::AreShown = false;
  EXPECT_GT(At(picture, 0, 4).r, 0.4f);
  EXPECT_COLOR(At(picture, 0, 3), Color::Black);
  EXPECT_COLOR(At(picture, 4.5f, 3.2f), Color::Blue);
  EXPECT_GT(At(picture, 0, 8).g, 0.4f);
  EXPECT_COLOR(At(later, 0, 8), Color::Black);
}

// ------------------------------------------------------------------------------------------------------ what lies over

TEST_F(Pictures, TakeTrianglesOverThem) {
  // The hook's lambda captures nothing, so it can reach the texture only through a static.
  static Ref<Texture> letter;
  letter = Make<Texture>(2, 1);
  // With smooth filtering, pixel 45 would already take about 5 percent of the clear half, more
  // than the colour check allows.
  letter->Filter = TextureFilter::Point;
  letter->SetPixels({{9, 9, 9, 255}, {9, 9, 9, 0}});
  const auto hook = std::exchange(DrawInterfaceHook, [](Camera* camera) {
    // The hook is also called with a camera; drawing only on the call without one puts the shapes
    // over the finished picture once.
    if (camera) return;
    const auto draw = [](float x, const Color& color, TriangleStyle style) {
      const ColoredVertex vertices[] = {{{x, 0, 0}, {0, 0}, color},
                                        {{x, 20, 0}, {0, 1}, color},
                                        {{x + 20, 20, 0}, {1, 1}, color},
                                        {{x + 20, 0, 0}, {1, 0}, color}};
      const unsigned short indices[] = {0, 1, 2, 0, 2, 3};
      // Maps one unit to one pixel of the 180 x 320 screen, so the vertices and the pixels read
      // below use the same numbers.
      style.ToClip = Matrix4::Orthographic(0, 180, 0, 320, -1, 1);
      DrawTriangles(vertices, indices, style);
    };
    draw(0, Color::White, {});
    draw(40, Color::Blue, {.Texture = letter.Get(), .IsAlphaOnly = true});
    draw(80, Color::White, {.Clip = Rect{80, 0, 10, 10}});
  });
  Open(std::string(kCamera) + Square("Wall", "[0, 0, 0]", 40, "{ shader: Unlit, _Color: red }"));
  Frames(1);
  const Ref<Texture> picture = TakePicture();
  // Puts back the hook that was there before, so later tests don't draw these shapes. The static
  // would otherwise keep the texture alive after the test.
  DrawInterfaceHook = hook;
  letter = nullptr;
  EXPECT_COLOR(picture->GetPixel(10, 10), Color::White);
  EXPECT_COLOR(picture->GetPixel(30, 10), Color::Red);
  // Only the texture's alpha counts here: its left half shows the vertices' blue rather than its
  // own dark grey, and its right half lets the wall through.
  EXPECT_COLOR(picture->GetPixel(45, 10), Color::Blue);
  EXPECT_COLOR(picture->GetPixel(55, 10), Color::Red);
  EXPECT_COLOR(picture->GetPixel(85, 5), Color::White);
  // The clip leaves 10 x 10 pixels of the 20 x 20 square, so the wall shows above and beside them.
  EXPECT_COLOR(picture->GetPixel(85, 15), Color::Red);
  EXPECT_COLOR(picture->GetPixel(95, 5), Color::Red);
}
