/*
 * Checks how colour schemes are chosen, applied to a scene and read back from it. The level bridge
 * picks a scheme for the current level, the runtime manager holds it and hands it to the scene's
 * adapter, and objects that paint themselves are told to refresh. The first tests use a small
 * scheme and adapter defined here, which record what they are given; the last ones use the generic
 * kind, whose values are found by ID. The manager and the bridges are reached through their static
 * instances, so a scene has to be open before they are used.
 */
#include "Engine/Content/Pack.h"
#include "Engine/Scene/Time.h"
#include "Tests/Core/Game.h"
#include "ZidFramework/Core/Progress.h"
#include "ZidFramework/Effects/ColorAssigners.h"

namespace {

using engine::Color;
using engine::FindObject;
using engine::Ref;
using namespace Kestrane::HypercasualFramework::ColorData;

}  // namespace

// A game's own scheme and adapter.
class PlainScheme : public ColorDataBaseSO {
 public:
  Color Tint;
  ASSET(PlainScheme, ColorDataBaseSO)
};
DESCRIBE(PlainScheme, FIELDS(Tint))

class PlainSceneColors : public SceneColorInfoBaseMono {
 public:
  std::string Taken;
  Color Shown;

  // Writes down each call by the red of its scheme, so a test can read both how often and with
  // what it was called. Without a scheme, or with one of another type, the cast gives null: "none"
  // is noted and the shown colour stays.
  void SetCurrentColorDataToScene(const Ref<ColorDataBaseSO>& currentColorData, bool isFromDestroy) override {
    const auto scheme = engine::Cast<PlainScheme>(currentColorData);
    Taken += scheme ? engine::ToText(scheme->Tint.r) + " " : "none ";
    if (scheme) Shown = scheme->Tint;
  }
  void CacheColorsToColorDataSO(const Ref<ColorDataBaseSO>& cd) override {
    // The opposite direction: the scene's colour is stored in the scheme. It has to be a
    // PlainScheme, as the cast is not checked.
    engine::Cast<PlainScheme>(cd)->Tint = Shown;
  }
  COMPONENT(PlainSceneColors, SceneColorInfoBaseMono)
};
DESCRIBE(PlainSceneColors, FIELDS(Shown))

class Painter : public SceneColorSetupObjectBase {
 public:
  int Times = 0;
  // Counting is enough here, since the tests ask only whether and how often a repaint was
  // requested.
  void RefreshColors() override { ++Times; }
  COMPONENT(Painter, SceneColorSetupObjectBase)
};
DESCRIBE(Painter)

namespace {

struct ColorSchemes : Game {
  template <class T>
  T& Get(const char* object) {
    return *FindObject(object)->template Find<T>();
  }
  // Four schemes, told apart by how red they are; the last one is for bonus levels.
  void OpenColored(const std::string& bridge = "", const std::string& levels = "") {
    // The bridge text is pasted into the level bridge's fields, and the levels text goes on to
    // OpenGame. The two painters differ only in SetupType: the first keeps the default, the second
    // uses EnableDisable.
    OpenGame("", levels,
             R"(
Colors:
  components:
    PlainSceneColors: {}
    ColorRuntimeManager: { SceneColorInfoBaseMono: Colors, ColorDataManager: {
      ColorDataSOList: [{ PlainScheme: { Tint: [0, 0, 0] } }, { PlainScheme: { Tint: [1, 0, 0] } },
          { PlainScheme: { Tint: [2, 0, 0] } }],
      ColorDataSOForBonusLevel: { PlainScheme: { Tint: [9, 0, 0] } } } }
    ColorRuntimeBridgeLevels: { )" +
                 bridge + R"( }
Painter: { components: { Painter: {} } }
Blinker: { components: { Painter: { SetupType: EnableDisable } } }
)");
  }
  // Reading also empties the record, so each check sees only the calls made since the last one.
  std::string Take() { return std::exchange(Get<PlainSceneColors>("Colors").Taken, ""); }
};

TEST_F(ColorSchemes, EachServesAFewLevels) {
  OpenColored();
  EXPECT_EQ(Take(), "0 ");  // before the first frame
  // Five levels share a scheme and the three schemes repeat: 4 / 5 = 0, 5 / 5 = 1, 14 / 5 = 2, and
  // 15 / 5 = 3 comes round to 0. Level 16 keeps the scheme of 15, yet it is applied again.
  for (const auto& [level, expected] : {std::pair(4, "0 "), {5, "1 "}, {14, "2 "}, {15, "0 "}, {16, "0 "}}) {
    LevelManager::Instance->SetCurrentLevelIndex(level);
    EXPECT_EQ(Take(), expected) << level;
  }
  ColorRuntimeManager& manager = *ColorRuntimeManager::Instance;
  const int painted = Get<Painter>("Painter").Times;
  // Setting the scheme that is already current does nothing unless the second argument forces it.
  manager.SetColorDataInstant(manager.CurrentColorData, false);
  EXPECT_EQ(Take(), "");
  // With true, as when something is being destroyed, the adapter still gets the scheme but the
  // painters are not asked to refresh. That is why their count is compared with the earlier one.
  manager.SetCurrentColorDataToScene(true);
  EXPECT_EQ(Take(), "0 ");
  EXPECT_EQ(Get<Painter>("Painter").Times, painted);
  manager.ColorDataManager->ColorDataSOList[1]->SetColorsToColorManagerCurrentColorData();
  EXPECT_EQ(Take(), "1 ");
  EXPECT_EQ(Get<Painter>("Painter").Times, painted + 1);

  // A scheme of the scene as it was coloured by hand.
  Get<PlainSceneColors>("Colors").Shown = Color::Green;
  manager.CurrentColorData->CacheColorsFromScene();
  EXPECT_EQ(engine::Cast<PlainScheme>(manager.CurrentColorData)->Tint, Color::Green);

  // With no schemes left there is none to choose, and the adapter must be told so and not be
  // skipped.
  manager.ColorDataManager->ColorDataSOList.clear();
  ColorRuntimeBridgeLevels::Instance->SetupColorByLevel();
  EXPECT_EQ(Take(), "none ");
  ColorRuntimeBridgeLevels::Instance->ColorDataPerLevelsCount = 0;  // not asked for, but no reason to end the game
  ColorRuntimeBridgeLevels::Instance->SetupColorByLevel();
}

TEST_F(ColorSchemes, BonusLevelsMayHaveTheirOwn) {
  OpenColored("UseBonusLevelColoring: true", "UseBonusLevels: true");
  std::string seen;
  // Drops what opening the game has recorded, so that the string holds one digit for each level.
  Take();
  for (int level = 0; level <= 20; ++level) {
    LevelManager::Instance->SetCurrentLevelIndex(level);
    seen += Take().substr(0, 1);
  }
  // Indices 4, 9, 14 and 19 are bonus levels and show the 9. They don't use up a place in the row
  // of ordinary ones: level 5 is only the fifth of these and still has scheme 0, and level 6
  // begins scheme 1.
  EXPECT_EQ(seen, "000090111911229222090");
  LevelManager::Instance->SetCurrentLevelIndex(9);
  Take();
  // Called directly, the setup goes by the ordinary row even on a bonus level, so index 9 gives
  // scheme 1.
  ColorRuntimeBridgeLevels::Instance->SetupColorByLevel();
  EXPECT_EQ(Take(), "1 ");
}

TEST_F(ColorSchemes, ObjectsRedrawThemselves) {
  OpenColored();
  Painter &always = Get<Painter>("Painter"), &now = Get<Painter>("Blinker");
  const auto change = [&] {
    // Both counts start from zero on each change, so the pair tells who was reached by this one
    // alone.
    always.Times = now.Times = 0;
    ColorRuntimeManager::Instance->SetCurrentColorDataToScene(false);
    return std::pair(always.Times, now.Times);
  };
  EXPECT_EQ(change(), std::pair(1, 1));
  always.SetEnabled(false);
  now.SetEnabled(false);
  // The default painter listens even while it is disabled, but the EnableDisable one doesn't. To
  // make up for that, it refreshes as soon as it is enabled, which is the single count checked
  // next.
  EXPECT_EQ(change(), std::pair(1, 0));
  now.SetEnabled(true);
  EXPECT_EQ(now.Times, 1);
  EXPECT_EQ(change(), std::pair(1, 1));
}

TEST_F(ColorSchemes, ALostLifeFlashes) {
  Open(R"(
Lives: { components: { LivesController: {}, ColorRuntimeBridgeLives: {} } }
Off: { components: { ColorRuntimeBridgeLevels: { UsedInRuntime: false } } }
)");
  const Ref<engine::Material> skin = engine::Make<engine::Material>();
  LivesController::Instance->ResetLives();
  ColorRuntimeBridgeLives& bridge = *ColorRuntimeBridgeLives::Instance;
  // Red is the colour of the flash and green the one to which the material returns.
  bridge.AddExtraBlinkSet(skin, Color::Red, Color::Green);
  Frames(1);
  EXPECT_EQ(skin->GetColor(), Color::Green);
  EXPECT_TRUE(Logged.Has("ColorRuntimeBridgeLevels active, but not used in runtime"));
  LivesController::Instance->LoseALife();
  EXPECT_EQ(skin->GetColor(), Color::Red);
  Seconds(0.2);
  // The second loss comes 0.2 s into the first flash and starts the time anew. At 0.4 s the
  // material is therefore still red, and it is green by 0.5 s, which is 0.3 s after the second
  // loss.
  LivesController::Instance->LoseALife();
  Seconds(0.2);
  EXPECT_EQ(skin->GetColor(), Color::Red);
  Seconds(0.1);
  EXPECT_EQ(skin->GetColor(), Color::Green);
  // A flash of no length must not leave the material red, not even until the next frame.
  bridge.BlinkingDuration = 0;
  bridge.StartBlinking();
  EXPECT_EQ(skin->GetColor(), Color::Green);
}

// --------------------------------------------------------------------------------------------------------- by free IDs

TEST_F(ColorSchemes, ValuesAreFoundByTheirIDs) {
  ColorDataGenericSerializable data;
  const auto add = [&](const char* id, const Color& color) {
    data.ColorList.push_back(std::make_shared<CDColorID>());
    data.ColorList.back()->ID = id;
    data.ColorList.back()->Color = color;
  };
  add("b", Color::Red);
  add("C", Color::Green);
  add("b", Color::Blue);
  // Of two equal IDs the first one is kept and the other is reported. The dictionary then has 2
  // entries for a list of 3, so the second call finds the counts unequal, builds it again and
  // reports the same ID once more.
  for (int i = 0; i < 2; ++i) {
    data.CacheDicts();
    EXPECT_EQ(Logged.Count(engine::LogLevel::Error), i + 1);
  }
  EXPECT_TRUE(Logged.Has("Existing ID for CDColorID \"b\" at index 2"));
  EXPECT_EQ(data.ColorDict.at("b")->Color, Color::Red);

  data.ColorList[2]->ID = "a";
  data.CacheDicts();
  data.ColorList[2]->ID = "renamed";  // without another count nobody looks
  data.CacheDicts();
  EXPECT_EQ(data.GetAllIDs().size(), 3u);
  EXPECT_TRUE(data.ColorDict.contains("a"));
  data.ColorList[2]->ID = "a";
  // Sorting ignores case. By plain character codes the capital C would come first and give "Cab".
  data.SortIDs();
  EXPECT_EQ(data.ColorList[0]->ID + data.ColorList[1]->ID + data.ColorList[2]->ID, "abC");
  data.ClearAllIDs();
  EXPECT_TRUE(data.ColorList.empty());
  EXPECT_TRUE(data.GetAllIDs().empty());
}

// The generic components are written with their full names in the scene text, so this prefix is
// shared by all of them.
const std::string kColorData = "Kestrane::HypercasualFramework::ColorData::";

TEST_F(ColorSchemes, WhatIsSeenFollowsTheScheme) {
  const auto assign = [](const std::string& kind, const std::string& id) {
    return kColorData + "ColorDataAssign" + kind + ": { ID: " + id + " }";
  };
  // One object carries every kind of target, each followed by the assigner that colours it.
  // Several assigners share the ID "Red", and "Missing" is deliberately left out of the scheme.
  Open(R"(
Colors:
  components:
    ColorRuntimeManager: { SceneColorInfoBaseMono: Colors }
    )" +
       kColorData +
       R"(SceneColorInfoGenericMono: {}
Things:
  components:
    ParticleSystem: {}
    )" +
       assign("ColorToParticleSystemStartColor", "Red") +
       R"(
    SpriteRenderer: {}
    )" +
       assign("ColorToSpriteRenderer", "Red") + "\n    " + assign("SpriteToSpriteRenderer", "Face") + R"(
    Image: {}
    Shadow: {}
    )" +
       assign("ColorToUIGraphic", "Red") + "\n    " + assign("ColorToUIEffect", "Missing") + "\n    " +
       assign("SpriteToUIImage", "Face") + R"(
    LineRenderer: {}
    )" +
       assign("GradientToLineRenderer", "Fade") +
       R"(
    TrailRenderer: {}
    )" +
       assign("GradientToTrailRenderer", "Fade") +
       R"(
    MeshRenderer: { Materials: { _Color: white } }
    )" +
       assign("StandardShaderAlbedoEmissive", "Skin") + "\n");
  using Scheme = Ref<ColorDataGenericSO>;
  const Scheme scheme = engine::Make<ColorDataGenericSO>();
  const auto add = [](auto& list, const char* id) -> auto& {
    // Takes the entry type from the list itself. The expression inside decltype is never
    // evaluated, so an empty list does no harm.
    list.push_back(std::make_shared<typename std::remove_reference_t<decltype(*list[0])>>());
    list.back()->ID = id;
    return *list.back();
  };
  add(scheme->ColorData.ColorList, "Red").Color = Color::Red;
  add(scheme->ColorData.GradientList, "Fade").Gradient.ColorKeys[0].Color = Color::Blue;
  add(scheme->ColorData.SpriteList, "Face").Sprite = engine::Make<engine::Sprite>();
  add(scheme->ColorData.StandardShaderList, "Skin").CDSSData = {Color::Cyan, Color::Yellow};

  ColorRuntimeManager& manager = *ColorRuntimeManager::Instance;
  const auto& things = *FindObject("Things");
  const auto image = things.Find<engine::Image>();
  EXPECT_EQ(image->Color, Color::White);  // no scheme yet
  manager.SetColorDataInstant(scheme, false);
  EXPECT_EQ(image->Color, Color::Red);
  EXPECT_EQ(things.Find<engine::ParticleSystem>()->StartColor.Color, Color::Red);
  EXPECT_EQ(things.Find<engine::SpriteRenderer>()->Color, Color::Red);
  EXPECT_EQ(things.Find<engine::LineRenderer>()->GetStartColor(), Color::Blue);
  EXPECT_EQ(things.Find<engine::TrailRenderer>()->GetStartColor(), Color::Blue);
  // An ID that the scheme doesn't have leaves its target alone, so the shadow keeps the colour of
  // a newly made effect.
  EXPECT_EQ(things.Find<engine::Shadow>()->Color, engine::GraphicEffect().Color);
  EXPECT_EQ(image->Sprite, scheme->ColorData.SpriteList[0]->Sprite);
  EXPECT_EQ(things.Find<engine::SpriteRenderer>()->Sprite, image->Sprite);
  const auto material = things.Find<engine::MeshRenderer>()->GetSharedMaterial();
  EXPECT_EQ(material->GetColor(), Color::Cyan);
  EXPECT_EQ(material->GetColor("_EmissionColor"), Color::Yellow);

  // Listens while enabled only, and is up to date at once when it comes back.
  const auto assigner = things.Find<ColorDataAssignColorToUIGraphic>();
  assigner->SetEnabled(false);
  scheme->ColorData.ColorList[0]->Color = Color::Green;
  // The scheme is the same object with a changed colour, so the call has to be forced to have any
  // effect.
  manager.SetColorDataInstant(scheme, true);
  EXPECT_EQ(image->Color, Color::Red);
  assigner->SetEnabled(true);
  EXPECT_EQ(image->Color, Color::Green);

  // The other way: a scheme of what is seen.
  const Scheme taken = engine::Make<ColorDataGenericSO>();
  // The second pass must find the entries of the first and add no duplicates. That leaves two
  // colours, although "Red" has several users, and one entry each for "Fade", "Face" and "Skin".
  for (int i = 0; i < 2; ++i) taken->CacheColorsFromScene();
  const ColorDataGenericSerializable& data = taken->ColorData;
  EXPECT_EQ(data.ColorList.size(), 2u);  // "Missing" is there now
  EXPECT_EQ(data.GradientList.size() + data.SpriteList.size() + data.StandardShaderList.size(), 3u);
  EXPECT_EQ(data.ColorDict.at("Red")->Color, Color::Green);
  EXPECT_EQ(data.StandardShaderList[0]->CDSSData.DiffuseColor, Color::Cyan);
  // The scheme holds its own copy of the gradient, so recolouring the trail afterwards must not
  // reach it.
  things.Find<engine::TrailRenderer>()->SetStartColor(Color::Red);
  EXPECT_EQ(data.GradientList[0]->Gradient.Evaluate(0), Color::Blue);
}

}  // namespace
