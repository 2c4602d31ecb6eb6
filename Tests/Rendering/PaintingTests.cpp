/*
 * Checks drawing into render textures without a scene, then a chain of image effects on a camera.
 * Sheets are cleared, drawn on and copied with Blit, and single pixels are read back to see where
 * the colour went. The last test runs a whole frame, in which each effect reads what the one
 * before it wrote.
 */
#include "Engine/Rendering/Camera.h"
#include "Engine/Rendering/Painting.h"
#include "Engine/Rendering/Renderer.h"
#include "Engine/Scene/Scene.h"
#include "Tests/Rendering/Painted.h"

using namespace engine;

class Painting : public Painted {};

TEST_F(Painting, ClearsCopiesAndReadsBack) {
  const Ref<RenderTexture> sheet = Make<RenderTexture>(32, 16), other = Make<RenderTexture>(64, 32);
  EXPECT_EQ(sheet->GetPixel(3, 3), Color::Clear);
  Clear(sheet, Color::Red);
  EXPECT_EQ(sheet->GetPixel(3, 3), Color::Red);

  const Ref<Material> blue = Make<Material>(Shader::Find("Unlit"));
  blue->SetColor(Color::Blue);
  // The rectangle is in parts of the sheet, so the quarter from (16, 8) upwards turns blue. On the
  // copy, twice as large, that is the quarter from (32, 16). A copy flipped either way would show
  // blue at one of the two points expected to be red.
  DrawQuad(blue, sheet, {0.5f, 0.5f, 0.5f, 0.5f});
  Blit(sheet, other);
  EXPECT_TRUE(IsNear(other->GetPixel(60, 30), Color::Blue));
  EXPECT_TRUE(IsNear(other->GetPixel(60, 4), Color::Red));
  EXPECT_TRUE(IsNear(other->GetPixel(4, 30), Color::Red));

  sheet->SetPixel(0, 0, Color::Green);  // what was painted stays around it
  EXPECT_EQ(sheet->GetPixel(0, 0), Color::Green);
  Blit(sheet, other);
  EXPECT_TRUE(IsNear(other->GetPixel(0, 0), Color::Green));
  EXPECT_TRUE(IsNear(other->GetPixel(60, 30), Color::Blue));
}

TEST_F(Painting, StampsABrush) {
  const Ref<RenderTexture> sheet = Make<RenderTexture>(100, 100), next = Make<RenderTexture>(100, 100);
  const Ref<Material> paint = Make<Material>(Shader::Find("Paint"));
  paint->SetTexture("_Brush", Make<Texture>(4, 4));
  paint->SetFloat("_BrushScaleX", 0.2f);
  paint->SetFloat("_BrushScaleY", 0.2f);
  // A scale of 0.2 on 100 pixels makes a stamp 20 wide, from 40 to 60 around the middle. Centred
  // on the left edge it covers 0 to 10 and, if it goes on at the opposite edge, 90 to 100 as well.
  // With repeatX it becomes a band across the whole width.
  const struct {
    Vector4 place;  // and whether the stamp goes on at the opposite edge, each way
    float repeatX;
    Vector2Int painted, bare;
  } kCases[] = {
      {{0.5f, 0.5f, 1, 1}, 0, {50, 50}, {65, 50}}, {{0.5f, 0.5f, 1, 1}, 0, {42, 58}, {38, 50}},
      {{0, 0.5f, 1, 1}, 0, {95, 50}, {85, 50}},    {{0, 0.5f, 0, 1}, 0, {5, 50}, {95, 50}},
      {{0.5f, 0.5f, 1, 1}, 1, {2, 50}, {2, 65}},
  };
  for (const auto& [place, repeatX, painted, bare] : kCases) {
    Clear(sheet, Color::White);
    paint->SetVector("_PaintUV", place);
    paint->SetFloat("_RepeatX", repeatX);
    paint->SetColor("_PaintColor", {1, 0, 0, 0.5f});
    // A texture can't be read and drawn to in one pass, so the stamp goes onto a second sheet and
    // is copied back. Half-transparent red over white gives (1, 0.5, 0.5).
    Blit(sheet, next, paint);
    Blit(next, sheet);
    EXPECT_TRUE(IsNear(sheet->GetPixel(painted.x, painted.y), {1, 0.5f, 0.5f})) << place.x << " " << repeatX;
    EXPECT_TRUE(IsNear(sheet->GetPixel(bare.x, bare.y), Color::White)) << place.x << " " << repeatX;
  }
}

// Passes the picture through a material.
class Tint : public Component {
 public:
  Ref<Material> Through;
  // The target has to be written in full, as the next effect or the screen takes its picture from
  // there.
  void OnImageEffect(RenderTexture& source, RenderTexture& target) override { Blit(&source, &target, Through); }
  COMPONENT(Tint, Component)
};
DESCRIBE(Tint, FIELDS(Through))

TEST_F(Painting, ImageEffectsFollowEachOther) {
  Open(R"(
Camera:
  components:
    - Camera: { Clear: Color, Background: [1, 0.5, 0], NeedsDepth: true }
    - Tint: { Through: { shader: Hidden/PostProcessGrayscale, _Saturation: 0 } }
    - Tint: { Through: { shader: Hidden/PostProcessTextureFog, _FogStartDistance: 0, _FogEndDistance: 20,
        _FogStartColor: blue, _FogEndColor: blue } }
Wall: { at: [0, 0, 10.3], scale: 6, components: { MeshFilter: { Mesh: { shape: Quad } },
    MeshRenderer: { Materials: { shader: Unlit, _Color: red } } } }
)");
  const Ref<Camera> camera = Camera::GetMain();
  const Ref<Material> fog = camera->GetObject().FindAll<Tint>()[1]->Through;
  // Lets the fog turn a pixel and its depth back into a place in the world. It is worked out once,
  // so the camera mustn't move before the picture is taken.
  fog->SetMatrix("_ViewProjectInverse", (camera->GetProjection() * camera->GetView()).Inverse());
  Frames(1);
  // Red without saturation is a grey of about 0.3. Half of it plus half of the blue fog gives
  // (0.15, 0.15, 0.65). In the opposite order the fog would have been greyed too, leaving three
  // equal channels.
  const Ref<Texture> picture = TakePicture();
  // Half way into the fog, over grey; far away, all fog.
  EXPECT_TRUE(IsNear(picture->GetPixel(90, 160), {0.15f, 0.15f, 0.65f})) << picture->GetPixel(90, 160).b;
  EXPECT_TRUE(IsNear(picture->GetPixel(90, 10), Color::Blue));
}
