/*
 * Opens small scenes written as text, runs frames and checks what cameras, materials, meshes,
 * lines and environments then report. Visibility and trails are worked out as frames run, so those
 * tests change something, call Frames or Seconds and only then look. Log lines gather in Logged,
 * which the visibility test empties between steps so that a comparison covers only what happened
 * since. The screen's size is static and outlives a test, so the one that changes it sets it again
 * at its end.
 */
#include "Engine/Platform/Screen.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Rendering/Environment.h"
#include "Engine/Rendering/Light.h"
#include "Engine/Rendering/LineRenderer.h"
#include "Engine/Rendering/Renderer.h"
#include "Engine/Rendering/SpriteRenderer.h"
#include "Engine/Scene/Scene.h"
#include "Tests/Play.h"

using namespace engine;

// Says when its object comes into view and leaves it.
class Sight : public Component {
 public:
  void OnVisible() override { LogInfo("seen ", GetObject().Name); }
  void OnInvisible() override { LogInfo("gone ", GetObject().Name); }
  COMPONENT(Sight, Component)
};
DESCRIBE(Sight)

class Renderers : public Play {
 protected:
  // What was logged since it was asked last.
  std::string TakeLog() {
    std::string all;
    for (const LogRecord::Line& line : Logged.Lines) all += line.text + "; ";
    // Clearing limits the next call to newer lines; it also takes the old ones away from
    // Logged.Count and Logged.Has.
    Logged.Lines.clear();
    return all;
  }
};

TEST_F(Renderers, TellTheirObjectsWhenTheyAreSeen) {
  Open(R"(
Camera: { components: { Camera: { Far: 100 } } }
Ball:
  at: [0, 0, 10]
  layer: 5
  components: { MeshFilter: { Mesh: { shape: Sphere } }, MeshRenderer: {}, Sight: {} }
)");
  const Ref<Camera> camera = Camera::GetMain();
  const Ref<MeshRenderer> ball = FindInScenes<MeshRenderer>();
  // No frame has run yet, so nothing has been looked at by the camera.
  EXPECT_FALSE(ball->IsVisible());
  Frames(2);
  EXPECT_EQ(TakeLog(), "seen Ball; ");
  // Far is 100, so the ball is seen at depth 99, while at 101 even its near side lies beyond the
  // limit. The last two places bracket the upper edge of the view at depth 10: at 6.1 up the ball
  // must still count as seen, at 7 no longer.
  const struct {
    Vector3 place;
    bool isSeen;
  } kPlaces[] = {
      {{0, 0, -2}, false}, {{0, 0, 99}, true}, {{0, 0, 101}, false}, {{0, 6.1f, 10}, true}, {{0, 7, 10}, false}};
  for (const auto& [place, isSeen] : kPlaces) {
    ball->GetTransform().SetPosition(place);
    Frames(1);
    EXPECT_EQ(ball->IsVisible(), isSeen) << place.x << " " << place.y << " " << place.z;
  }
  ball->GetTransform().SetPosition({0, 0, 10});
  Frames(1);
  // Throws away what the loop above logged, so that the next comparison holds only the change of
  // layers.
  TakeLog();
  // The ball is on layer 5, so clearing bit 5 hides it from this camera though it neither moves
  // nor is switched off.
  camera->Sees.Bits &= ~(1u << 5);
  Frames(1);
  EXPECT_EQ(TakeLog(), "gone Ball; ");
  camera->Sees = LayerMask::All();
  Frames(1);
  // No frame runs between this and the check: switching off must tell the object at once, whereas
  // coming into view takes a frame.
  ball->SetEnabled(false);
  EXPECT_EQ(TakeLog(), "seen Ball; gone Ball; ");
  ball->SetEnabled(true);
  Frames(1);
  // Destroying a visible object must also say that it is gone, and say so just once.
  Destroy(Ref<Object>(&ball->GetObject()));
  Frames(1);
  EXPECT_EQ(TakeLog(), "seen Ball; gone Ball; ");
}

TEST_F(Renderers, KeepSharedMaterialsAndOwnCopiesApart) {
  Open(R"(
One: { components: { MeshRenderer: { Materials: [ { _Color: "#ff0000" }, { _Color: "#00ff00" } ] } } }
Two: { components: { MeshRenderer: {} } }
)");
  const Ref<MeshRenderer> one = FindObject("One")->Find<MeshRenderer>(), two = FindObject("Two")->Find<MeshRenderer>();
  const Ref<Material> shared = one->GetSharedMaterial(), second = one->GetSharedMaterial(1);
  two->SetSharedMaterial(shared);
  // The first GetMaterial puts a copy into slot 0 and returns it. Asking again gives the same
  // copy, GetSharedMaterial now gives it too, and slot 1 keeps the material it had.
  const Ref<Material> own = one->GetMaterial();
  EXPECT_NE(own, shared);
  EXPECT_EQ(own, one->GetMaterial());
  EXPECT_EQ(own, one->GetSharedMaterial());
  EXPECT_EQ(second, one->GetSharedMaterial(1));
  // Two still holds the shared material, so painting the copy blue must leave Two red.
  own->SetColor(Color::Blue);
  EXPECT_EQ(two->GetSharedMaterial()->GetColor(), Color::Red);
  one->SetSharedMaterial(shared);
  EXPECT_NE(one->GetMaterial(), own);  // a copy of what is there now
  EXPECT_EQ(one->GetMaterial()->GetColor(), Color::Red);

  const Ref<MeshFilter> filter = one->GetObject().Add<MeshFilter>();
  filter->Mesh = Mesh::Box();
  // Meshes follow the same rule: GetOwnMesh puts a copy into the filter, so clearing that copy
  // leaves the box its 24 vertices, four for each of its six faces.
  const Ref<Mesh> box = filter->Mesh, ownMesh = filter->GetOwnMesh();
  ownMesh->Clear();
  EXPECT_EQ(filter->Mesh, ownMesh);
  EXPECT_EQ(box->GetVertexCount(), 24);
}

TEST_F(Renderers, AMaterialBeginsAsAnother) {
  // The values of the material under `copy` are only a beginning, and the keys beside it win even
  // when they are written first: _Color stays red, while _Metallic comes over as 0.7.
  Open(
      "Wall: { components: { MeshRenderer: { Materials: { _Color: red, copy: { _Color: blue, _Metallic: 0.7 } } } } }");
  const Material& material = *FindInScenes<MeshRenderer>()->GetSharedMaterial();
  EXPECT_EQ(material.GetColor(), Color::Red);
  EXPECT_FLOAT_EQ(material.GetFloat("_Metallic"), 0.7f);
}

TEST_F(Renderers, MaterialsHoldWhateverIsSet) {
  Open(R"(
Leaf:
  components:
    MeshRenderer:
      Materials: { shader: Transparent, _Color: "#ff000080", _Glossiness: 0.75, _MainTex_ST: [2, 3, 0.5, 0.25],
          _Odd: 7, keywords: [_EMISSION] }
)");
  const Ref<Material> leaf = FindInScenes<MeshRenderer>()->GetSharedMaterial();
  // _MainTex_ST holds the scale in its first two numbers and the offset in its last two.
  EXPECT_EQ(leaf->GetTextureScale(), Vector2(2, 3));
  EXPECT_EQ(leaf->GetTextureOffset(), Vector2(0.5f, 0.25f));
  EXPECT_EQ(leaf->GetInt("_Odd"), 7);
  EXPECT_EQ(leaf->GetRenderQueue(), 3000);
  EXPECT_TRUE(leaf->HasKeyword("_EMISSION"));
  // Reading a name that was never set gives zero instead of a failure.
  EXPECT_EQ(leaf->GetFloat("_Unheard"), 0);

  const Ref<Material> copy = leaf->Copy();
  copy->SetColor("_Color", Color::Blue);
  // Touches only the offset half, so (2, 3, 0.5, 0.25) becomes (2, 3, 0, 0).
  copy->SetTextureOffset("_MainTex", {});
  copy->SetRenderQueue(2450);
  copy->DisableKeyword("_EMISSION");
  EXPECT_EQ(copy->GetColor(), Color::Blue);
  EXPECT_EQ(copy->GetVector("_MainTex_ST"), Vector4(2, 3, 0, 0));
  // Colour, queue and keywords were all changed on the copy, and the leaf must show none of it.
  EXPECT_EQ(leaf->GetColor().r, 1);
  EXPECT_EQ(leaf->GetRenderQueue(), 3000);
  EXPECT_TRUE(leaf->HasKeyword("_EMISSION"));
  EXPECT_EQ(Make<Material>()->GetColor(), Color::White);
  EXPECT_FALSE(Shader::Find("Nowhere"));
  EXPECT_NE(Fault("A: { components: { MeshRenderer: { Materials: { shader: Transparant } } } }")
                .find("did you mean `Transparent`?"),
            std::string::npos);
}

TEST_F(Renderers, CamerasFindPointsOnTheScreen) {
  // A screen half as wide as it is high makes the view half as wide too, so mixing up the two axes
  // would show in the numbers below.
  Screen::Width = 200;
  Screen::Height = 400;
  Open("Camera: { at: [1, 2, 3], turn: [0, 90, 0], components: { Camera: { FieldOfView: 90 } } }");
  const Ref<Camera> camera = Camera::GetMain();
  const auto expectNear = [](const Vector3& a, const Vector3& b) {
    EXPECT_LT(Distance(a, b), 0.001f) << a.x << " " << a.y << " " << a.z;
  };
  // It looks along x; its right is towards -z.
  expectNear(camera->WorldToScreen({11, 2, 3}), {100, 200, 10});
  // From the camera at (1, 2, 3) this point is 10 ahead, 10 up and 5 to the right. At 90 degrees
  // the view reaches 10 up at depth 10 and half of that sideways, so the point falls on the top
  // right corner; z is the depth.
  expectNear(camera->WorldToScreen({11, 12, -2}), {200, 400, 10});
  expectNear(camera->ScreenToWorld({200, 400, 10}), {11, 12, -2});
  const Ray ray = camera->ScreenToRay({200, 400});
  // Follows the ray to where x is 11, the plane of the point above, which must give that point
  // back.
  expectNear(ray.At((11 - ray.Origin.x) / ray.Direction.x), {11, 12, -2});
  EXPECT_NEAR(ray.Direction.Length(), 1, 0.0001f);

  camera->IsOrthographic = true;
  camera->OrthographicSize = 10;
  // OrthographicSize is half the height of the view, so 10 up and 5 to the right is the corner
  // again, however far away: the depth is 50 - 1 = 49.
  expectNear(camera->WorldToScreen({50, 12, -2}), {200, 400, 49});
  expectNear(camera->ScreenToRay({200, 400}).Direction, Vector3::Right);
  // With a target the pixels are those of the texture, so the middle is (32, 16) whatever the
  // screen's size.
  camera->Target = Make<RenderTexture>(64, 32);
  expectNear(camera->WorldToScreen({50, 2, 3}), {32, 16, 49});
  // Later tests in the same process share these statics.
  Screen::Width = 720;
  Screen::Height = 1280;
}

TEST_F(Renderers, TheMainCameraIsTheTaggedOne) {
  Open(R"(
First: { components: { Camera: {} } }
Main: { tag: MainCamera, components: { Camera: {} } }
)");
  EXPECT_STREQ(Camera::GetMain()->GetLabel(), "Main");
  // The tag only gives preference: once the tagged camera is off, the other one takes over.
  Camera::GetMain()->SetEnabled(false);
  EXPECT_STREQ(Camera::GetMain()->GetLabel(), "First");
}

TEST_F(Renderers, TheEnvironmentComesAndGoesWithItsScene) {
  const Ref<Scene> fog = Open("Mood: { components: { Environment: { HasFog: true, FogMode: Linear, FogEnd: 40 } } }");
  EXPECT_TRUE(Environment::Current().HasFog);
  EXPECT_EQ(Environment::Current().FogEnd, 40);
  // Changes the settings in force, which must not leak into the scene that is opened next.
  Environment::Current().FogEnd = 20;
  const Ref<Scene> other = Open("Mood: { components: { Environment: { FogEnd: 70 } } }");
  CloseScene(fog);
  Frames(2);
  EXPECT_EQ(Environment::Current().FogEnd, 70);
  // With no environment left, the defaults of EnvironmentSettings must be back.
  CloseScene(other);
  Frames(2);
  EXPECT_EQ(Environment::Current().FogEnd, EnvironmentSettings().FogEnd);
}

TEST_F(Renderers, LinesKeepTheirPointsAndTrailsForgetThem) {
  Open(R"(
Rope: { components: { LineRenderer: { Points: [[0, 0, 0], [0, 0, 5]] } } }
Comet: { components: { TrailRenderer: { Duration: 0.5, MinimumVertexDistance: 0.5 } } }
)");
  const Ref<LineRenderer> rope = FindInScenes<LineRenderer>();
  rope->SetPointCount(3);
  rope->SetPoint(2, {1, 0, 5});
  // Three points end at index 2, so this write is refused with one logged error and the points
  // stay as they are.
  rope->SetPoint(3, {9, 9, 9});
  EXPECT_EQ(rope->GetPoints(), (std::vector<Vector3>{{0, 0, 0}, {0, 0, 5}, {1, 0, 5}}));
  EXPECT_EQ(Logged.Count(LogLevel::Error), 1);
  rope->SetStartColor(Color::Red);
  rope->SetEndColor(Color::Blue);
  EXPECT_EQ(rope->GetStartColor(), Color::Red);
  EXPECT_EQ(rope->GetEndColor(), Color::Blue);

  const Ref<TrailRenderer> comet = FindInScenes<TrailRenderer>();
  // A quarter of a metre per frame lays a point every second frame. The 60 frames last longer than
  // Duration, so the oldest points have already faded and the count has settled.
  for (int i = 0; i < 60; ++i) {
    comet->GetTransform().Translate({0.25f, 0, 0});
    Frames(1);
  }
  EXPECT_NEAR(comet->GetPointCount(), 15, 1);  // half a second at half a metre each
  comet->IsEmitting = false;
  // Longer than Duration, so even the newest point has run out.
  Seconds(0.6);
  EXPECT_EQ(comet->GetPointCount(), 0);
}

TEST_F(Renderers, BlendShapesBendAMesh) {
  const Ref<Mesh> mesh = Mesh::Box()->Copy();
  // Gives all 24 vertices of the box a shift of one up, so the whole shape moves and its centre
  // shows the weight directly.
  mesh->AddBlendShape({"Tall", std::vector<Vector3>(24, {0, 1, 0})});
  const Ref<SkinnedMeshRenderer> renderer = NewObject("Face")->Add<SkinnedMeshRenderer>();
  renderer->Mesh = mesh;
  renderer->SetBlendShapeWeight(0, 50);
  renderer->SetBlendShapeWeight(3, 10);  // one that the mesh doesn't have
  EXPECT_EQ(renderer->GetBlendShapeWeight(0), 50);
  // A weight of 50 is half the shift, hence 0.5. Bake must put the result into another mesh and
  // leave the source where it was.
  EXPECT_EQ(renderer->Bake()->GetBounds().Center, Vector3(0, 0.5f, 0));
  EXPECT_EQ(mesh->GetBounds().Center, Vector3());
}

TEST_F(Play, AnEnvironmentTakesEffectWheneverItIsSwitchedOn) {
  Open("Day: { components: { Environment: { FogEnd: 100 } } }\nNight: { components: { Environment: { FogEnd: 20 } } }");
  const engine::Ref<engine::SceneObject> day = engine::FindObject("Day");
  // Both environments are in one scene, and the one switched on last wins: after going off and on
  // again, Day must rule with 100.
  day->SetActive(false);
  day->SetActive(true);
  EXPECT_EQ(engine::Environment::Current().FogEnd, 100);
}
