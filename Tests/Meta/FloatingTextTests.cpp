/*
 * Checks two ways of showing short-lived texts. FloatingTextUI copies a template, moves, scales
 * and colours the copy along its curves, and leaves it standing at the end for a listener to deal
 * with. FloatingTextController keeps a pool: a text that has arrived is switched off and handed
 * out again by a later call. FloatingTextProxy is called like the first and is served here by the
 * second. The tests run the clock with Seconds or Frames and measure places on the way, which
 * takes about a second unless Duration says otherwise.
 */
#include <set>

#include "Engine/Content/Pack.h"
#include "Engine/Scene/Scene.h"
#include "Tests/Play.h"
#include "ZidFramework/Meta/FloatingTexts.h"
#include "ZidFramework/Meta/PooledFloatingTexts.h"

using namespace engine;

namespace {

// A screen of 720 x 1280 with a root and a goal on it, and a text that goes steadily 100 upwards in a second.
class FloatingTextTest : public Play {
 protected:
  // textFields go into the FloatingText of the template Word, and objects are added beside it. The
  // curves run from end to end, so halfway through a text is 50 up, 1.5 times as large and
  // mid-grey. The template itself is disabled, yet its copies run.
  void OpenScreen(const std::string& textFields = "", const std::string& objects = "") {
    Open(R"(
Screen:
  components: { Canvas: {} }
  children:
    Root: { components: { Rectangle: { Position: [40, 60], Pivot: [0, 0] } } }
    Goal: { components: { Rectangle: { Position: [300, 500] } } }
Texts: { components: { FloatingTextUI: { FloatingTextWordTemplate: Word, FloatingTextScreenMiddleRoot: Root } } }
Word:
  components:
    Label: {}
    FloatingText: { enabled: false, Text: Word, PositionOffset: [0, 100, 0], PositionCurve: [[0, 0], [1, 1]],
                    ScaleCurve: [[0, 1], [1, 2]], GraphicsToColor: [ Word ], Gradient: [ white, black ],
                    ColorCurve: [[0, 0], [1, 1]], )" +
         textFields + " }\n" + objects);
    Frames(1);
  }
  static Vector3 PlaceOf(const std::string& object) { return FindObject(object)->GetTransform().GetPosition(); }
  static Vector3 PlaceOf(const Ref<SceneObject>& object) { return object->GetTransform().GetPosition(); }
  static Vector2 LocalPlaceOf(const Ref<SceneObject>& object) {
    return Vector2(object->GetTransform().GetLocalPosition());
  }
};

// As a macro it reports the line of the test that failed, and it takes Vector2 and Vector3 alike.
// It allows just under half a unit.
#define EXPECT_AT(place, expected) EXPECT_LT(((place) - (expected)).Length(), 0.5f)

TEST_F(FloatingTextTest, RisesGrowsFadesAndSaysWhenItIsDone) {
  OpenScreen();
  const Ref<SceneObject> object = FloatingTextUI::Instance->SpawnScreenSpaceFloatingText("+5");
  const Ref<FloatingText> text = object->Find<FloatingText>();
  std::string events;
  // Both listeners write to one string, which shows that the safe event comes first and that each
  // comes once.
  text->OnCompletedSafe.AddListener([&](const Ref<FloatingText>& done) { events += done == text ? "safe " : "?"; });
  text->OnCompleted.AddListener([&] { events += "done"; });
  EXPECT_EQ(object->Find<Label>()->Text, "+5");
  EXPECT_AT(PlaceOf(object), PlaceOf("Root"));
  Seconds(0.5);
  EXPECT_AT(LocalPlaceOf(object), Vector2(0, 50));
  EXPECT_NEAR(object->GetTransform().GetLocalScale().x, 1.5f, 0.05f);
  EXPECT_NEAR(object->Find<Label>()->Color.r, 0.5f, 0.05f);
  EXPECT_EQ(events, "");
  Seconds(0.6);
  EXPECT_EQ(events, "safe done");
  EXPECT_AT(LocalPlaceOf(object), Vector2(0, 100));
  EXPECT_EQ(object->Find<Label>()->Color, Color::Black);
  EXPECT_TRUE(object) << "whoever listens decides what becomes of it";
}

TEST_F(FloatingTextTest, FliesToItsGoal) {
  OpenScreen();
  // The start is the place plus the first offset, 100 + 10. The end is the goal plus the second
  // offset, and the template's own 100 upwards plays no part.
  const Ref<SceneObject> object = FloatingTextUI::Instance->SpawnScreenSpaceFloatingText(
      "+5", nullptr, nullptr, {100, 200, 0}, {10, 0, 0}, {0, 20, 0}, FindObject("Goal")->Find<Rectangle>());
  EXPECT_AT(PlaceOf(object), Vector3(110, 200, 0));
  Seconds(1.1);
  EXPECT_AT(PlaceOf(object), PlaceOf("Goal") + Vector3(0, 20, 0));
}

TEST_F(FloatingTextTest, AWayOfNoTimeEndsAtOnce) {
  OpenScreen("Duration: 0");
  const Ref<SceneObject> object = FloatingTextUI::Instance->SpawnScreenSpaceFloatingText("now");
  // No frame has run since the spawn: without a duration the end is set right away.
  EXPECT_AT(LocalPlaceOf(object), Vector2(0, 100));
  EXPECT_EQ(object->GetTransform().GetLocalScale().x, 2);
}

TEST_F(FloatingTextTest, SwaysAcrossItsWay) {
  // An amplitude from 7 to 7 leaves nothing to chance. The text rises, so across means sideways: 7
  // in x at first, and nothing of it left at the end although the curve stays at 1.
  OpenScreen(
      "UseNormalJitter: true, NormalJitterCurvesList: [ 1 ], JitterAmplitudeRange: [7, 7], "
      "UseJitterAmplitudeAsScreenPercentage: false");
  const Ref<SceneObject> object = FloatingTextUI::Instance->SpawnScreenSpaceFloatingText("up");
  EXPECT_AT(LocalPlaceOf(object), Vector2(7, 0));
  Seconds(1.1);
  EXPECT_AT(LocalPlaceOf(object), Vector2(0, 100));
}

TEST_F(FloatingTextTest, KeepsItsDepthInTheWorld) {
  OpenScreen("", R"(
Sign: { components: { Canvas: { Mode: World }, FloatingText: { enabled: false, PositionOffset: [0, 100, 0] } } }
)");
  for (const char* original : {"Word", "Sign"}) {  // a bare label, and a canvas of its own
    const Ref<SceneObject> object =
        FloatingTextUI::Instance->SpawnWorldSpaceFloatingText("+1", {1, 2, 30}, FindObject(original));
    Seconds(1.1);
    // Height alone changes, from 2 to 102; the depth of 30 must survive in both kinds of template.
    EXPECT_AT(PlaceOf(object), Vector3(1, 102, 30)) << original;
  }
}

TEST_F(FloatingTextTest, WithoutWordsThereIsNoPraise) {
  OpenScreen("",
             "Praise: { components: { SpawnFloatingTextEffect: { TextList: [] }, SpawnCustomFloatingTextsController: { "
             "TextList: [] } } }");
  const std::size_t before = FindAllInScenes<FloatingText>().size();
  FindInScenes<SpawnFloatingTextEffect>()->Spawn();
  FindInScenes<SpawnCustomFloatingTextsController>()->Spawn();
  EXPECT_EQ(FindAllInScenes<FloatingText>().size(), before);
  EXPECT_EQ(Logged.Lines.size(), 2u);
}

TEST_F(FloatingTextTest, PraiseTakesTurns) {
  OpenScreen("", R"(
InTurn: { components: { SpawnFloatingTextEffect: { RootTransform: Root, Template: Word } } }
Shuffled: { components: { SpawnCustomFloatingTextsController: {} } }
)");
  // Relies on the newest text being the last in the list.
  const auto spawned = [&] { return FindAllInScenes<FloatingText>().back()->Text->Text; };
  std::string words;
  for (int i = 0; i < 5; ++i) {
    FindInScenes<SpawnFloatingTextEffect>()->Spawn();
    words += spawned();
  }
  EXPECT_EQ(words, "Cool!Great!Awesome!Nice!Cool!");
  // A word that came twice in a round would leave fewer than five in the set. The second round
  // shows that this still holds after the first five are used up.
  for (int round = 0; round < 2; ++round) {
    std::set<std::string> different;
    for (int i = 0; i < 5; ++i) {
      FindInScenes<SpawnCustomFloatingTextsController>()->Spawn();
      different.insert(spawned());
    }
    EXPECT_EQ(different.size(), 5u);
  }
}

// --------------------------------------------------------------------------------------------------------- pooled ones

class PooledTextTest : public Play {
 protected:
  // Runs anew for each test, as each gets its own fixture, so both counts begin at 0. Pop is the
  // template on the screen and in the world alike, and Start is where a screen text begins when
  // the call names no place.
  PooledTextTest() {
    Open(R"(
Screen:
  components: { Canvas: {}, Rectangle: {} }
  children:
    Start: { components: { Rectangle: { Position: [0, -100] } } }
    Goal: { components: { Rectangle: { Position: [300, 500] } } }
Texts:
  components:
    FloatingTextController:
      { ScreenSpaceCanvasRectTransform: Screen, DefaultScreenSpaceFloatingTextTemplate: Pop,
        DefaultScreenSpaceParentRectTransform: Screen, DefaultScreenSpaceStartRectTransform: Start,
        DefaultWorldSpaceFloatingTextTemplate: Pop, DefaultWorldSpaceStartTransform: Texts }
Pop:
  components:
    Label: {}
    Rectangle: {}
    GenericPositioningController: { enabled: false }
    TextDisplayProviderRichText: { TextComponent: Pop }
)");
    Frames(1);
    Texts().OnFloatingTextStarted.AddListener([this](const auto&) { ++Started; });
    Texts().OnFloatingTextCompleted.AddListener([this](const auto&) { ++Completed; });
  }
  static FloatingTextController& Texts() { return *FloatingTextController::Instance; }
  static Vector3 PlaceOf(const Component& component) { return component.GetTransform().GetPosition(); }
  static Vector3 PlaceOf(const std::string& object) { return FindObject(object)->GetTransform().GetPosition(); }
  int Started = 0, Completed = 0;
};

TEST_F(PooledTextTest, RiseByAQuarterOfTheScreenAndAreUsedAgain) {
  const Ref<GenericPositioningController> first = Texts().SpawnScreenSpaceFloatingText("Perfect!");
  EXPECT_EQ(first->Find<Label>()->Text, "Perfect!");
  EXPECT_AT(PlaceOf(*first), PlaceOf("Start"));
  Seconds(0.5);
  // A quarter of the height of 1280 is 320, so half the time makes 160; the margin allows for a
  // frame or two.
  EXPECT_NEAR(PlaceOf(*first).y, PlaceOf("Start").y + 160, 12);
  Frames(29);
  EXPECT_NEAR(PlaceOf(*first).y, PlaceOf("Start").y + 320, 1);
  Frames(3);
  // Switched off but not destroyed, which is why the next spawn can return the same object.
  EXPECT_FALSE(first->GetObject().IsActive());
  EXPECT_EQ(Texts().SpawnScreenSpaceFloatingText("Again"), first);
  Seconds(1.1);
  EXPECT_EQ(Started, 2);
  EXPECT_EQ(Completed, 2);
}

TEST_F(PooledTextTest, GoFromOneEndToAnother) {
  const Ref<Rectangle> goal = FindObject("Goal")->Find<Rectangle>();
  const Ref<GenericPositioningController> follower = Texts().SpawnScreenSpaceFloatingText("a", Vector3(5, 5, 0), goal);
  // Half the width of 720 shifts both ends of the next screen text by 360: 0 becomes 360 and 100
  // becomes 460.
  Texts().DefaultScreenSpaceStartPositionOffsetNormalized = {0.5f, 0, 0};
  const Ref<GenericPositioningController> shifted =
      Texts().SpawnScreenSpaceFloatingText("b", Vector3(0, 0, 0), Vector3(100, 0, 0));
  const Ref<GenericPositioningController> inWorld = Texts().SpawnWorldSpaceFloatingText("c", Vector3(0, 0, 9));
  EXPECT_AT(PlaceOf(*shifted), Vector3(360, 0, 0));
  Seconds(0.5);
  // The goal moves in mid-flight, and clearing puts each text at its end, so the follower must
  // land on the new place. The second that follows must not complete them again.
  goal->SetPosition({-50, 0});
  Texts().ClearAllTexts();
  EXPECT_AT(PlaceOf(*follower), PlaceOf("Goal"));
  EXPECT_AT(PlaceOf(*shifted), Vector3(460, 0, 0));
  EXPECT_AT(PlaceOf(*inWorld), Vector3(0, 1, 9));
  EXPECT_EQ(Completed, 3);
  Seconds(1);
  EXPECT_EQ(Completed, 3);
}

TEST_F(PooledTextTest, ArriveWhereSomethingWasThatIsGone) {
  const Ref<SceneObject> goal = FindObject("Goal");
  // Kept now, as the goal cannot be looked up once it is destroyed.
  const Vector3 place = PlaceOf("Goal");
  const Ref<GenericPositioningController> follower =
      Texts().SpawnScreenSpaceFloatingText("a", Vector3(5, 5, 0), goal->Find<Rectangle>());
  Seconds(0.4);
  Destroy(goal);
  Seconds(0.7);
  EXPECT_AT(PlaceOf(*follower), place);
  EXPECT_FALSE(follower->GetObject().IsActive());
  EXPECT_EQ(Completed, 1);
  EXPECT_EQ(Logged.Count(LogLevel::Error), 0);
}

TEST_F(PooledTextTest, ArriveWhenTheLevelEndsAndNothingElseDoes) {
  // &mover names the component and *mover repeats it. Lift and Door use the same component as the
  // pooled texts but do not come from the pool, so ending the texts must not carry them to 9.
  Open(R"(
Lift: { components: { &mover GenericPositioningController: { IsScreenSpace: false, EndPosition: [0, 9, 0] } } }
Door: { components: { *mover : { enabled: false, IsScreenSpace: false, EndPosition: [0, 9, 0] } } }
)");
  Texts().SpawnScreenSpaceFloatingText("a");
  Seconds(0.1);
  Texts().EndWithLevel();
  EXPECT_EQ(Completed, 1);
  EXPECT_LT(PlaceOf("Lift").y, 1);
  EXPECT_EQ(PlaceOf("Door").y, 0);
}

TEST_F(PooledTextTest, ServeWhoeverAsksTheProxy) {
  const Ref<Rectangle> goal = FindObject("Goal")->Find<Rectangle>();
  const Ref<SceneObject> text = FloatingTextProxy::Instance->SpawnScreenSpaceFloatingText("Hi", goal);
  EXPECT_AT(PlaceOf(text->GetTransform()), PlaceOf("Goal"));
  const Ref<SceneObject> flying = FloatingTextProxy::Instance->SpawnScreenSpaceFloatingText(
      "Hi", goal, nullptr, {1, 1, 0}, {1, 1, 0}, {0, 30, 0}, goal);
  EXPECT_AT(PlaceOf(flying->GetTransform()), Vector3(2, 2, 0));
  Texts().ClearAllTexts();
  EXPECT_AT(PlaceOf(flying->GetTransform()), PlaceOf("Goal") + Vector3(0, 30, 0));
  // No scene text lists this object: it comes into being when the proxy is asked for.
  EXPECT_TRUE(FindObject("FloatingTextProxy"));
}

TEST_F(Play, StockPooledWordsComeAndGo) {
  // PooledWords is taken from this pack and not from the text of the test, so the pack has to be
  // open first.
  Pack::Get().Open("Content/Gallery");
  Open("Words: { copy: PooledWords }");
  Frames(1);
  const Ref<GenericPositioningController> word =
      FloatingTextController::Instance->SpawnScreenSpaceFloatingText("Perfect!");
  EXPECT_EQ(word->Find<Label>()->Text, "Perfect!");
  Seconds(0.5);
  EXPECT_EQ(word->Find<CanvasGroup>()->Alpha, 1);
  Seconds(0.6);
  EXPECT_FALSE(word->GetObject().IsActive());
  EXPECT_EQ(Logged.Count(LogLevel::Error), 0);
  Pack::Get().Close();
}

}  // namespace
