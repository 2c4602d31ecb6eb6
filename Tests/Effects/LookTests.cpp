/*
 * Checks what effects do to the look of a scene: its lights, fog and sky, the finished picture of
 * a camera, and materials with their colours. Most tests open a small scene from text, switch
 * objects or call an effect, and then compare the environment, a pixel or a material with the
 * expected value. The environment belongs to the scene as a whole, so an effect that changes it
 * may have to put the old values back. The tests of records and colours need no scene and work on
 * values directly.
 */
#include "Engine/Math/Random.h"
#include "Engine/Rendering/Light.h"
#include "Engine/Rendering/Renderer.h"
#include "Engine/Scene/Scene.h"
#include "Tests/Rendering/Painted.h"
#include "ZidFramework/Effects/CameraImageEffects.h"
#include "ZidFramework/Effects/Lighting.h"
#include "ZidFramework/Effects/MaterialColors.h"
#include "ZidFramework/Effects/MaterialUtilities.h"

namespace {

using engine::Color;
using engine::Environment;
using engine::FindObject;
using engine::Make;
using engine::Material;
using engine::Ref;
using engine::Vector2;

struct Looks : Painted {
  template <class T>
  T& Get(const char* object) {
    // Dereferenced without a check, so the object must be active and carry a T.
    return *FindObject(object)->template Find<T>();
  }
};

// ------------------------------------------------------------------------------------------------------------ lighting

TEST_F(Looks, LightsAreFoundByID) {
  Open(R"(
Lights: { components: { LightIDController: {} } }
Sun: { components: { Light: {}, LightID: { _id: Main } } }
Lamp: { active: false, components: { Light: {}, LightID: { _id: Main } } }
)");
  LightIDController& lights = *LightIDController::Instance;
  EXPECT_EQ(lights.GetLightID("Main")->GetLight(), FindObject("Sun")->Find<engine::Light>());
  // FindObject passes over inactive objects, so the lamp is taken by its place: index 2 is the
  // third root.
  const auto lamp = FindObject("Sun")->GetScene()->GetRoots()[2];
  lamp->SetActive(true);
  EXPECT_TRUE(Logged.Has("LightIDController - duplicate LightID ID \"Main\" on game object \"Lamp\" and \"Sun\""));
  // The first to register keeps the ID; the newcomer is reported and otherwise ignored.
  EXPECT_EQ(&lights.GetLightID("Main")->GetObject(), FindObject("Sun").Get());
  lamp->SetActive(false);
  // When the duplicate leaves, it must not take the entry of the sun with it.
  EXPECT_TRUE(lights.GetLightID("Main"));
  FindObject("Sun")->SetActive(false);
  EXPECT_FALSE(lights.GetLightID("Main"));
}

TEST_F(Looks, ALevelBringsItsMoodAndTakesItAlong) {
  Open(R"(
Mood: { components: { Environment: { FogColor: red, FogEnd: 7 } } }
Cave: { active: false, components: { LightingSettingsDataContainerMono: { Data: { Data: { SkyColor: blue,
    FogColor: green, FogMode: Linear, FogEndDistance: 30 } } } } }
Shy: { components: { LightingSettingsDataContainerMono: { ApplyOnEnable: false, Data: { } } } }
)");
  // Held by reference, so the checks below see each change of the live settings.
  const engine::EnvironmentSettings& scene = Environment::Current();
  const auto cave = FindObject("Mood")->GetScene()->GetRoots()[1];
  cave->SetActive(true);
  EXPECT_EQ(scene.FogColor, Color::Green);
  EXPECT_EQ(scene.FogEnd, 30);
  EXPECT_EQ(scene.AmbientSky, Color::Blue);
  EXPECT_TRUE(scene.HasFog);
  cave->SetActive(false);
  // The values from before the cave come back, among them the fog being off, which Mood never set.
  EXPECT_EQ(scene.FogColor, Color::Red);
  EXPECT_EQ(scene.FogEnd, 7);
  EXPECT_FALSE(scene.HasFog);
  FindObject("Shy")->SetActive(false);  // took nothing, and has nothing to give back
  EXPECT_EQ(scene.FogColor, Color::Red);

  cave->Find<LightingSettingsDataContainerMono>()->CacheBeforeApply = false;
  cave->SetActive(true);
  cave->SetActive(false);
  // With caching off nothing is given back, not even the red remembered from the first visit, so
  // the green of the cave stays.
  EXPECT_EQ(scene.FogColor, Color::Green);
}

TEST_F(Looks, TheSkyFollowsTheSun) {
  Open(R"(
Sun:
  turn: [-90, 0, 0]
  components:
    Light: {}
    SkyController: { OverrideSkyColors: true, TopColor: [black, white], MiddleColor: [red, blue],
        BottomColor: [green, green],
      OverrideLightColor: true, LightColor: [black, red], OverrideAmbientSkyColor: true, AmbientSkyColor: [blue, red] }
)");
  auto& sky = Get<SkyController>("Sun");
  engine::EnvironmentSettings& scene = Environment::Current();
  Frames(1);  // the sun shines upwards
  // Straight up is the end of each gradient, place 1: white for the top and blue for the middle,
  // which also colours the ambient equator.
  EXPECT_TRUE(IsNear(scene.Sky->GetColor("_ColorTop"), Color::White));
  EXPECT_TRUE(IsNear(scene.AmbientEquator, Color::Blue));
  // A level sun stands at place 0.5 whatever its heading: black to white gives gray, black to red
  // gives half red.
  FindObject("Sun")->GetTransform().SetEuler({0, 30, 0});
  Frames(1);
  EXPECT_TRUE(IsNear(scene.Sky->GetColor("_ColorTop"), Color::Gray));
  EXPECT_TRUE(IsNear(Get<engine::Light>("Sun").Color, {0.5f, 0, 0}));
  scene.Ambient = engine::AmbientMode::Flat;
  // Flat ambient light takes its colour from AmbientSkyColor, which is blue at 0.
  sky.UpdateGradients(0);
  EXPECT_EQ(scene.AmbientSky, Color::Blue);
  scene.Ambient = engine::AmbientMode::Sky;
  sky.UpdateGradients(1);
  // In Sky mode the ambient colour is left alone; had it been written, place 1 would have made it
  // red.
  EXPECT_EQ(scene.AmbientSky, Color::Blue);
}

// ------------------------------------------------------------------------------------------------------- image effects

const std::string kWall = R"(
Wall: { at: [0, 0, 10.3], scale: 6, components: { MeshFilter: { Mesh: { shape: Quad } },
    MeshRenderer: { Materials: { shader: Unlit, _Color: red } } } }
Camera: { components: { Camera: { Clear: Color, Background: [1, 0.5, 0] }, )";

TEST_F(Looks, ImageEffectsChangeThePicture) {
  // kWall stops inside the components of the camera, so each part adds its effect and the closing
  // braces.
  Open(kWall + "PostProcessGrayscale: {} } }");
  Get<PostProcessGrayscale>("Camera").SetSaturation(0);  // also before anything was drawn
  Frames(1);
  // Without saturation only brightness is left, and pure red counts for about 0.3 of it.
  EXPECT_TRUE(IsNear(TakePicture()->GetPixel(90, 160), {0.3f, 0.3f, 0.3f}));
  Get<PostProcessGrayscale>("Camera").SetSaturation(1);
  EXPECT_TRUE(IsNear(TakePicture()->GetPixel(90, 160), Color::Red));

  // The names Wall and Camera come again in the next part, so the world is emptied first.
  engine::World::Get().Reset();
  Open(kWall +
       "PostProcessTextureFog: { FogStartDistance: 0, FogEndDistance: 20, FogStartColor: blue, FogEndColor: "
       "blue } } }");
  Frames(1);
  const Ref<engine::Texture> fog = TakePicture();
  // At a distance of 10.3 in a fog from 0 to 20 the wall is about half covered, so red and blue
  // mix evenly.
  EXPECT_TRUE(IsNear(fog->GetPixel(90, 160), {0.5f, 0, 0.5f})) << fog->GetPixel(90, 160).b;  // half way into it
  // Here the camera sees past the wall into the empty distance, where the fog is complete.
  EXPECT_TRUE(IsNear(fog->GetPixel(90, 10), Color::Blue));

  engine::World::Get().Reset();
  Open(kWall +
       "PostProcessVisor: { _copyOriginalToRenderTexture: true, _copyOriginalRenderTexture: { Width: 18, "
       "Height: 32 } } }\n}");
  Frames(1);
  // The background has a full red of 1, so a dark corner shows that the visor was drawn over it.
  EXPECT_LT(TakePicture()->GetPixel(2, 2).r, 0.5f);
  // The field is reached through the description of the type, by the same name the scene text
  // uses.
  const auto original = *engine::FindFieldOf<Ref<engine::RenderTexture>>(
      &Get<PostProcessVisor>("Camera"), PostProcessVisor::Describe(), "_copyOriginalRenderTexture");
  // The copy is taken before the visor is drawn, so its corner still has the plain background.
  EXPECT_TRUE(IsNear(original->GetPixel(1, 1), {1, 0.5f, 0}));

  engine::World::Get().Reset();
  Open(kWall + "PostProcessCaustics: {} } }");  // without a shader
  Frames(1);
  // An effect that lacks its shader must pass the picture on unchanged rather than leave it blank.
  EXPECT_TRUE(IsNear(TakePicture()->GetPixel(90, 160), Color::Red));
}

// ----------------------------------------------------------------------------------------------------------- materials

TEST_F(Looks, MaterialsChangeHowTheyAreDrawn) {
  using enum StandardShaderUtilityZid::BlendMode;
  const Ref<Material> material = Make<Material>();
  const struct {
    StandardShaderUtilityZid::BlendMode mode;
    int source, target, depth, queue;
    std::string keyword;
  } cases[] = {{Cutout, 1, 0, 1, 2450, "_ALPHATEST_ON"},
               {Fade, 5, 10, 0, 3000, "_ALPHABLEND_ON"},
               {Transparent, 1, 10, 0, 3000, "_ALPHAPREMULTIPLY_ON"},
               {static_cast<StandardShaderUtilityZid::BlendMode>(7), 1, 10, 0, 3000, "_ALPHAPREMULTIPLY_ON"},
               {Opaque, 1, 0, 1, -1, ""}};
  // One material goes through all the modes, so each change must also remove the keyword of the
  // mode before. The value 7 is no listed mode and is treated like Transparent. Opaque comes last,
  // when there is something to undo, and its -1 stands for the queue of a new material.
  for (const auto& test : cases) {
    StandardShaderUtilityZid::ChangeRenderMode(*material, test.mode);
    EXPECT_EQ(material->GetInt("_SrcBlend"), test.source);
    EXPECT_EQ(material->GetInt("_DstBlend"), test.target);
    EXPECT_EQ(material->GetInt("_ZWrite"), test.depth);
    EXPECT_EQ(material->GetRenderQueue(), test.queue < 0 ? Make<Material>()->GetRenderQueue() : test.queue);
    for (const std::string keyword : {"_ALPHATEST_ON", "_ALPHABLEND_ON", "_ALPHAPREMULTIPLY_ON"})
      EXPECT_EQ(material->HasKeyword(keyword), keyword == test.keyword) << keyword;
  }
}

TEST_F(Looks, ASlotThatIsNotThereIsSkipped) {
  Open(R"(
Car: { components: { MeshRenderer: { Materials: [{}] }, RandomMaterialsInstance: { MaterialIndexList: [3, -1, 0],
  OffsetVector: [0, 0], BaseOffsetVector: [0, 3] } } }
)");
  // The renderer has one slot, so 3 and -1 are skipped, yet the valid 0 after them is still
  // reached.
  EXPECT_EQ(Get<engine::MeshRenderer>("Car").Materials[0]->GetTextureOffset().y, 3);
  engine::DestroyNow(FindObject("Car"));
  // Exactly two lines, one for each bad slot: destroying the object must not report them again.
  EXPECT_TRUE(Logged.Has("slot 3") && Logged.Has("slot -1") && Logged.Lines.size() == 2);
}

TEST_F(Looks, CopiesShowAnotherPartOfTheirTexture) {
  Open(R"(
Car: { components: { MeshRenderer: { Materials: [{}, {}] }, RandomMaterialsInstance: { ExecuteOnEnable: false,
  MaterialIndexList: [1], OffsetVector: [1, 0], BaseOffsetVector: [0, 3] } } }
)");
  auto& renderer = Get<engine::MeshRenderer>("Car");
  // Nothing ran on enabling, so these are still the original materials.
  const std::vector<Ref<Material>> before = renderer.Materials;
  std::set<float> seen;
  for (int i = 0; i < 60; ++i) {
    Get<RandomMaterialsInstance>("Car").Execute();
    seen.insert(renderer.Materials[1]->GetTextureOffset().x);
    // Each run starts from the base offset; if runs added up, y would be 6 after the second.
    EXPECT_EQ(renderer.Materials[1]->GetTextureOffset().y, 3);
  }
  // The offset of 1 is scaled in steps of a quarter. If the five steps are equally likely, 60 runs
  // miss one less than once in 100,000 times.
  EXPECT_EQ(seen, (std::set<float>{0, 0.25f, 0.5f, 0.75f, 1}));
  EXPECT_EQ(renderer.Materials[0], before[0]);
  // The offset went to a copy, so others who use the original are not affected.
  EXPECT_EQ(before[1]->GetTextureOffset(), Vector2());
  const Ref<Material> last = renderer.Materials[1];
  engine::Destroy(FindObject("Car"));
  Frames(1);
  // The copy belongs to the component and goes with it, while the original in the unlisted slot
  // lives on.
  EXPECT_FALSE(last);
  EXPECT_TRUE(before[0]);
}

TEST_F(Looks, RecordsCarryTheLookOfMaterials) {
  const Ref<Material> material = Make<Material>();
  ColorDataStandardShader standard{Color::Red, 0.5f, true, Color::Green};
  standard.ApplyToMaterial(*material);
  EXPECT_TRUE(material->HasKeyword("_EMISSION"));
  standard.UseEmissive = false;
  // With UseEmissive off this blue must not reach the material, so reading it back below gives the
  // green from before.
  standard.EmissiveColor = Color::Blue;
  standard.ApplyToMaterial(*material);
  ColorDataStandardShader cached;
  cached.CacheFromMaterial(*material);
  EXPECT_EQ(cached.DiffuseColor, Color::Red);
  EXPECT_EQ(cached.Glossiness, 0.5f);
  EXPECT_FALSE(cached.UseEmissive);
  EXPECT_EQ(cached.EmissiveColor, Color::Green);  // the material kept it

  const Ref<engine::Texture> wood = Make<engine::Texture>(1, 1), glow = Make<engine::Texture>(1, 1);
  const ColorDataSurfaceSpecularRimTexturesTiling textured{wood,        {2, 3},      Color::Blue, 0.1f,  0.2f,
                                                           Color::Cyan, Color::Gray, glow,        {4, 5}};
  textured.ApplyToMaterial(*material);
  EXPECT_EQ(material->GetTexture(), wood);
  // This record keeps its emissive colour under another property, so the green of the standard
  // shader is still there.
  EXPECT_EQ(material->GetColor("_EmissionColor"), Color::Green);
  ColorDataSurfaceSpecularRimTexturesTiling again;
  again.CacheFromMaterial(*material);
  EXPECT_EQ(again.AlbedoTiling, Vector2(2, 3));
  EXPECT_EQ(again.EmissiveTexture, glow);
  EXPECT_EQ(again.EmissiveTiling, Vector2(4, 5));
  EXPECT_EQ(again.Metallic, 0.2f);
  EXPECT_EQ(again.SpecularColor, Color::Cyan);
  EXPECT_EQ(again.EmissiveColor, Color::Gray);

  ColorDataSurfaceSpecularRim{Color::Red, 2, Color::Blue}.ApplyToMaterial(*material);
  EXPECT_EQ(material->GetFloat("_rimFactor"), 2);
  EXPECT_EQ(material->GetColor("_rimColor"), Color::Blue);
}

TEST_F(Looks, ColoursChangeByHueSaturationAndValue) {
  using namespace ColorUtilityZid;
  const Color orange = Color::FromHsv(0.1f, 0.8f, 0.9f, 0.3f);
  EXPECT_EQ(SetHSVValue(orange, 0.5f).a, 0.3f);
  EXPECT_TRUE(IsNear(SetHSVValue(orange, 0.5f), Color::FromHsv(0.1f, 0.8f, 0.5f)));
  EXPECT_TRUE(IsNear(SetHSVSaturation(orange, 0.2f), Color::FromHsv(0.1f, 0.2f, 0.9f)));
  // Hues wrap around at 1: 0.9 + 0.2 = 1.1 becomes 0.1, and below, 0.25 - 1.5 = -1.25 becomes
  // 0.75.
  EXPECT_NEAR(ShiftHueBy(Color::FromHsv(0.9f, 1, 1), 0.2f).ToHsv().Hue, 0.1f, 0.001f);
  EXPECT_NEAR(ShiftHueBy(Color::FromHsv(0.25f, 1, 1), -1.5f).ToHsv().Hue, 0.75f, 0.001f);
  // The difference has a sign and does not take the short way round, which from red to blue would
  // be -0.333.
  EXPECT_NEAR(HueDifferenceToColor(Color::Red, Color::Blue), 0.667f, 0.001f);
  EXPECT_NEAR(HueDifferenceToColor(Color::Blue, Color::Red), -0.667f, 0.001f);
  Color colors[] = {Color::Gray, Color::Red};
  SetColorSaturation(colors, 0.5f);
  // Gray has no hue of its own; raising its saturation would tint it, so it is left as it is.
  EXPECT_EQ(colors[0], Color::Gray);
  EXPECT_NEAR(Saturation(colors[1]), 0.5f, 0.001f);
  SetColorAlpha(colors, 0.2f);
  SetColorValue(colors, 0.4f);
  EXPECT_TRUE(IsNear(colors[0], {0.4f, 0.4f, 0.4f}));
  EXPECT_EQ(colors[1].a, 0.2f);
}

}  // namespace
