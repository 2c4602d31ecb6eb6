/*
 * Checks components that copy, swap, lend, tint and animate materials, by reading the renderers'
 * shared materials after each step. The first half opens four boxes through OpenBoxes with the
 * components under test on their parent, and looks at slots with Box and ColorOf. The second half
 * mostly builds components in code through Animated, several of them sometimes writing to one
 * material at once. Many tests end by switching off or destroying the component, since most of
 * these have to give back what the material or renderer had before.
 */
#include <functional>
#include <set>

#include "Engine/Rendering/LineRenderer.h"
#include "Engine/Rendering/SpriteRenderer.h"
#include "Tests/Play.h"
#include "ZidFramework/Components/MaterialAnimations.h"
#include "ZidFramework/Components/MaterialSwaps.h"

using engine::Color;
using engine::FindInScenes;
using engine::FindObject;
using engine::Material;
using engine::Ref;
using engine::Vector2;

namespace {

// Four boxes of two materials each; what they are called is in the material's name.
struct Materials : Play {
  // The text goes between the braces of Root's components, so one string may hold several, parted
  // by commas. Each box starts with red in slot 0 and blue in slot 1, and the tests tell a copy's
  // origin by that colour.
  void OpenBoxes(const std::string& component) {
    std::string content = "Root:\n  components: { " + component + " }\n  children:\n";
    for (const char* name : {"A", "B", "C", "D"})
      content += engine::Join(
          "    ", name, ": { components: { MeshRenderer: { Materials: [ { _Color: red }, { _Color: blue } ] } } }\n");
    Open(content);
  }
  engine::MeshRenderer& Box(const char* name) { return *FindObject(name)->Find<engine::MeshRenderer>(); }
  Color ColorOf(const char* name, int slot = 0) { return Box(name).GetSharedMaterial(slot)->GetColor(); }
  // Runs what a component does on being switched off and on again. Callers look at the result at
  // once, without a frame between.
  void Restart(engine::Component& component) {
    component.SetEnabled(false);
    component.SetEnabled(true);
  }
};

TEST_F(Materials, EachIsShiftedByAnotherStep) {
  OpenBoxes("SetMaterialInstancesRandomPan: { OffsetVectorRange: 4 }");
  const Ref<Material> copy = Box("A").GetSharedMaterial();
  // Holds the distinct orders in which the four steps were dealt. An order goes in before the
  // sort, which would make all of them equal.
  std::set<std::vector<float>> deals;
  for (int round = 0; round < 10; ++round) {
    std::vector<float> steps;
    for (const char* name : {"A", "B", "C", "D"}) steps.push_back(Box(name).GetSharedMaterial()->GetTextureOffset().y);
    deals.insert(steps);
    std::sort(steps.begin(), steps.end());
    // A range of 4 gives the steps 0/4 to 3/4, and each box gets a different one.
    EXPECT_EQ(steps, (std::vector<float>{0, 0.25f, 0.5f, 0.75f}));
    FindInScenes<SetMaterialInstancesRandomPan>()->Execute();
  }
  // Four steps can be dealt in 24 orders, so ten rounds with three or fewer different ones would
  // hardly be chance.
  EXPECT_GT(deals.size(), 3u);
  // Dealing again moves the copy made at the start and doesn't put a new one in its place.
  EXPECT_EQ(Box("A").GetSharedMaterial(), copy);
  EXPECT_EQ(ColorOf("A"), Color::Red);
}

TEST_F(Materials, CopiesAreShared) {
  OpenBoxes(R"(
    SetMaterialInstancesRandomPanSharedRenderer: { OffsetVectorRange: 2, RendererList: [ { RendererList: [A, B] }, { RendererList: [C] } ] },
    SetMaterialInstancesRandomPanIndexed: { OffsetVector: [2, 0], RendererDataList: [ { Renderer: A, Index: 1 }, { Renderer: D, Index: 0 } ] })");
  EXPECT_EQ(Box("A").GetSharedMaterial(), Box("B").GetSharedMaterial());
  // Two groups share a range of 2, so one gets 0 and the other 0.5. Which gets which is random,
  // but the sum isn't.
  EXPECT_EQ(Box("A").GetSharedMaterial()->GetTextureOffset().y + Box("C").GetSharedMaterial()->GetTextureOffset().y,
            0.5f);
  // The indexed list makes one copy for all its entries, taken from the first: the blue of A's
  // slot 1. That is why D's slot 0 turns from red to blue.
  EXPECT_EQ(Box("A").GetSharedMaterial(1), Box("D").GetSharedMaterial());
  EXPECT_EQ(ColorOf("D"), Color::Blue);
  EXPECT_GT(Box("D").GetSharedMaterial()->GetTextureOffset().x, 0);
  EXPECT_LE(Box("D").GetSharedMaterial()->GetTextureOffset().x, 2);
}

TEST_F(Materials, RenderersGetOthers) {
  const std::string list = "MaterialList: [ { _Color: green }, { _Color: white }, { _Color: black } ]";
  OpenBoxes("ChangeMaterialEffect: { IndexOnEnable: 1, MaterialDataList: [ { Renderer: A, " + list + " } ] }, " +
            "MaterialChangeByIndexEffect: { RendererList: [B], " + list + " }, " +
            "MaterialChangeByBoolEffect: { RendererList: [C], MaterialForTrue: { _Color: green }, MaterialForFalse: { "
            "_Color: black } }, " +
            "SetRandomMaterialIndexed: { RendererDataList: [ { Renderer: D, Index: 1 } ], " + list + " }");
  EXPECT_EQ(ColorOf("A"), Color::White);
  FindInScenes<MaterialChangeByIndexEffect>()->Execute(2);
  EXPECT_EQ(ColorOf("B"), Color::Black);
  for (const bool value : {true, false}) {
    FindInScenes<MaterialChangeByBoolEffect>()->Execute(value);
    EXPECT_EQ(ColorOf("C"), value ? Color::Green : Color::Black);
  }
  // The pick is random, but none of the three choices is blue, so any of them proves the swap.
  // Slot 0 must stay as it was.
  EXPECT_NE(ColorOf("D", 1), Color::Blue);
  EXPECT_EQ(ColorOf("D", 0), Color::Red);
}

TEST_F(Materials, AllRenderersGetTheWholeList) {
  OpenBoxes("SetMaterialsToRenderersEffect: { MaterialList: [ { _Color: green } ] }");
  for (const char* name : {"A", "D"}) {
    // The renderer's list is replaced as a whole, so two slots shrink to one.
    EXPECT_EQ(Box(name).Materials.size(), 1u);
    EXPECT_EQ(ColorOf(name), Color::Green);
  }
}

TEST_F(Materials, TheyTakeTurns) {
  OpenBoxes(
      "MaterialChangeTimedController: { DataList: [ { RendererList: [D, A], MaterialList: [ { _Color: green }, { "
      "_Color: "
      "white }, { _Color: black } ] }, { RendererList: [B] } ] }");
  std::vector<Color> seen{ColorOf("A")};
  for (int i = 0; i < 4; ++i) {
    Seconds(0.5);
    // One frame more keeps the reading clear of the moment of the change.
    Frames(1);
    seen.push_back(ColorOf("A"));
  }
  // The first change shows entry 1, white, and green comes only when the list wraps round. The
  // entry for B has no materials and must do no harm.
  EXPECT_TRUE(seen == (std::vector<Color>{Color::Red, Color::White, Color::Black, Color::Green, Color::White}));
  Destroy(FindObject("D"));  // the others don't need it
  Frames(1);
  Restart(*FindInScenes<MaterialChangeTimedController>());
  // A restart gives back the original material but keeps the place in the list: white was last, so
  // black is next and not white again.
  EXPECT_EQ(ColorOf("A"), Color::Red);
  Seconds(0.6);
  EXPECT_EQ(ColorOf("A"), Color::Black);
}

TEST_F(Materials, CopiesAreLent) {
  OpenBoxes("MaterialPoolController: {}");
  auto& pool = *FindInScenes<MaterialPoolController>();
  const Ref<Material> original = Box("A").GetSharedMaterial();
  const Ref<Material> first = pool.GetFreeMaterial(original), second = pool.GetFreeMaterial(original);
  EXPECT_NE(first, second);
  EXPECT_EQ(first->GetColor(), Color::Red);
  pool.ReturnUsedMaterial(original, second);
  pool.ReturnUsedMaterial(original, first);
  // Copies are lent in the order they came back: second was returned before first.
  EXPECT_EQ(pool.GetFreeMaterial(original), second);
  pool.MaterialList = {Box("B").GetSharedMaterial(), original};
  Restart(pool);
  EXPECT_EQ(Logged.Count(engine::LogLevel::Error), 0);  // one is known already; what it lends stays
  EXPECT_EQ(pool.GetFreeMaterial(original), first);
}

TEST_F(Materials, LinesTrailsAndSpritesAreColoured) {
  Open(R"(
Line: { components: { LineRenderer: {}, SetLineRendererColor: { Color: green } } }
Trail: { components: { TrailRenderer: {}, SetTrailColor: { Trail: Trail } } }
Sprite: { components: { SpriteRenderer: { Color: red }, SetSpriteRendererAlphaEffect: {} } }
)");
  FindInScenes<SetLineRendererColor>()->SetColor();
  EXPECT_EQ(FindInScenes<engine::LineRenderer>()->GetEndColor(), Color::Green);
  FindInScenes<SetTrailColor>()->SetColorFade(Color::Red);
  EXPECT_EQ(FindInScenes<engine::TrailRenderer>()->GetStartColor(), Color::Red);
  EXPECT_EQ(FindInScenes<engine::TrailRenderer>()->GetEndColor(), Color::Red.WithAlpha(0));
  auto& effect = *FindInScenes<SetSpriteRendererAlphaEffect>();
  // A factor above 1 is held at full alpha: 2 gives 1.
  for (const auto& [factor, alpha] : {std::pair(0.25f, 0.25f), {2.f, 1.f}}) {
    effect.SetFactor(factor);
    EXPECT_EQ(effect.SpriteRenderer->Color, Color::Red.WithAlpha(alpha));
  }
  effect.SetFactorInverse(1);
  EXPECT_EQ(effect.SpriteRenderer->Color.a, 0);
}

// ------------------------------------------------------------------------------------------------------------ animated

TEST_F(Materials, AColourIsTweened) {
  OpenBoxes(
      "MaterialColorPropertyTween: { Renderer: A, UseMaterialIndex: true, MaterialIndex: 1, CreateMaterialInstance: "
      "true, ColorPropertyName: _Color, StartColor: black, EndColor: white, AnimationCurve: { linear: [0, 0, 1, 1] } "
      "}");
  auto& tween = *FindInScenes<MaterialColorPropertyTween>();
  // Taken once the tween has made its instance. The checks below follow this one copy, and a
  // restart must go on using it.
  const Ref<Material> copy = Box("A").GetSharedMaterial(1);
  Seconds(0.5);
  EXPECT_NEAR(copy->GetColor().r, 0.5f, 0.05f);
  Seconds(0.6);
  EXPECT_EQ(copy->GetColor(), Color::White);
  Restart(tween);
  EXPECT_EQ(copy->GetColor(), Color::Black);
  EXPECT_EQ(Box("A").GetSharedMaterial(1), copy);

  tween.LoopTime = true;
  tween.AnimationTime = 0.1f;
  Restart(tween);
  Frames(1, 0.05f);
  // The steps add up to 0.05 + 2 * 0.3 = 0.65 seconds. With runs of 0.1 that is six whole ones and
  // half of the seventh, so the colour must be near the middle.
  Frames(2, 0.3f);  // whole runs are skipped
  EXPECT_GT(copy->GetColor().r, 0.2f);
  EXPECT_LT(copy->GetColor().r, 0.8f);
  // A run of no length jumps to the end colour, even with LoopTime still on.
  tween.AnimationTime = 0;
  Restart(tween);  // and ends
  EXPECT_EQ(copy->GetColor(), Color::White);
}

// A component that animates a material, begun when its fields are set.
template <class T>
struct Animated {
  Ref<engine::SceneObject> Object = engine::NewObject("Animated");
  Ref<T> Component;
  explicit Animated(const std::function<void(T&)>& fill) {
    // The object is off while the component is added and filled, so what runs on enabling already
    // sees the fields. Nothing here destroys the object when an Animated goes out of scope; tests
    // that want its effect undone destroy Object themselves.
    Object->SetActive(false);
    Component = Object->Add<T>();
    fill(*Component);
    Object->SetActive(true);
  }
};

TEST_F(Materials, ColoursAndNumbersSwing) {
  Open("Ground: {}");
  const Ref<Material> skin = engine::Make<Material>();
  skin->SetColor(Color::Red);
  Animated<MaterialAlphaTween> pulse([&](auto& tween) {
    tween.Material = skin;
    tween.ColorID = "_Color";
  });
  Animated<MaterialFloatSine> sine([&](auto& wave) {
    wave.Material = skin;
    wave.ParamName = "_Wave";
    wave.Offset = 2;
    wave.TimeScale = engine::Pi;
  });
  Frames(1);
  EXPECT_NEAR(skin->GetColor().a, 1, 0.01f);
  // The wave doesn't write its number until CanUpdate is set.
  EXPECT_FALSE(skin->Has("_Wave"));
  sine.Component->CanUpdate = true;
  // Takes off the frame already run, so that the scene stands at 1.5 seconds. The wave is then 2 +
  // sin(1.5 * pi) = 1.
  Seconds(1.5 - 1 / 60.0);
  EXPECT_NEAR(skin->GetColor().a, 0, 0.01f);
  EXPECT_NEAR(skin->GetFloat("_Wave"), 1, 0.01f);  // three quarters through
  sine.Component->UseSceneTime = false;
  // The wave now reads this fixed time instead of the running one: 2 + sin(0.5 * pi) = 3, however
  // long the scene goes on.
  sine.Component->CustomTime = 0.5f;
  Seconds(1.5);
  EXPECT_NEAR(skin->GetColor().a, 1, 0.01f);
  EXPECT_NEAR(skin->GetFloat("_Wave"), 3, 0.01f);
  // Leaves the alpha partway through its swing, so that getting plain red back proves a restore.
  Seconds(1);
  engine::Destroy(pulse.Object);
  Frames(1);
  EXPECT_EQ(skin->GetColor(), Color::Red);
}

TEST_F(Materials, TexturesGlide) {
  Open("Ground: {}");
  const Ref<Material> water = engine::Make<Material>();
  water->SetTextureOffset({0.5f, 0});
  water->SetVector("_Flow", {1, 2, 3, 4});
  // Serves three component types that share these two field names. All three pan the same
  // material, each on a property of its own.
  const auto fill = [&](auto& pan) {
    pan.MaterialToPan = water;
    pan.SpeedFactor = 2;
  };
  Animated<MaterialPan> pan(fill);
  Animated<MaterialPanCustomTexture> waves([&](auto& pan) {
    fill(pan);
    pan.TextureIDToPan = "_Waves";
    pan.PanSpeed = {0, 1};
  });
  Animated<MaterialPanCustomVector> flow([&](auto& pan) {
    fill(pan);
    pan.VectorIDToPan = "_Flow";
  });
  Seconds(1);
  // One second at factor 2 adds 2 to the starting 0.5. The vector moves in its first two parts
  // only and keeps 3 and 4.
  EXPECT_TRUE(IsNear(water->GetTextureOffset(), {2.5f, 0}));
  EXPECT_TRUE(IsNear(water->GetTextureOffset("_Waves"), {0, 2}));
  EXPECT_TRUE(IsNear(water->GetVector("_Flow"), {3, 2, 3, 4}));
  for (const auto& object : {pan.Object, waves.Object, flow.Object}) engine::Destroy(object);
  Frames(1);
  EXPECT_EQ(water->GetTextureOffset(), Vector2(0.5f, 0));
  EXPECT_EQ(water->GetTextureOffset("_Waves"), Vector2(0, 0));
  EXPECT_EQ(water->GetVector("_Flow"), engine::Vector4(1, 2, 3, 4));
}

TEST_F(Materials, TexturesJump) {
  Open("Ground: {}");
  const Ref<Material> screen = engine::Make<Material>();
  screen->SetTextureOffset({0.5f, 0});
  Animated<MaterialDiscretePan> film([&](auto& pan) {
    pan.Material = screen;
    pan.Offset = {0.25f, 0};
  });
  // The jumps count from zero and not from the material's own 0.5: first 1 * 0.25, then 2 * 0.25.
  for (const float x : {0.5f, 0.25f, 0.5f}) {
    EXPECT_EQ(screen->GetTextureOffset().x, x);
    Seconds(0.26);
  }
  film.Component->SetEnabled(false);
  EXPECT_EQ(screen->GetTextureOffset().x, 0.5f);
  film.Component->SetEnabled(true);
  Seconds(0.26);
  // The count outlives the switch-off: this is the fourth jump, 4 * 0.25 = 1.
  EXPECT_EQ(screen->GetTextureOffset().x, 1);
  // Off again, so that the offset is back at 0.5 and only the next component writes to it.
  film.Component->SetEnabled(false);

  Animated<MaterialRandomUVOffset> noise([&](auto& jumps) {
    jumps.Material = screen;
    jumps.IDOfTextureToOffset = "_MainTex";
    jumps.OffsetXRange = {2, 3};
    jumps.TimeBetweenOffsetsFactor = 0;
  });
  std::set<float> places;
  for (int i = 0; i < 10; ++i) {
    // Read before the first frame, so the smallest place being at least 2 also shows that enabling
    // makes a jump at once.
    places.insert(screen->GetTextureOffset().x);
    Frames(1);
  }
  EXPECT_EQ(places.size(), 10u);
  EXPECT_GE(*places.begin(), 2);
  // Stopped first, because with no time between jumps the next frame would undo the reset.
  noise.Component->Stop();
  noise.Component->ResetOffset();
  Frames(2);
  EXPECT_EQ(screen->GetTextureOffset().x, 0.5f);
}

}  // namespace
