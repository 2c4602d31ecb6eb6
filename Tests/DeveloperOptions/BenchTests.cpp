/*
 * Runs the test benches in live scenes and checks what they leave behind: positions, label texts,
 * field values and logged lines. Tests on the Benches fixture share one prepared scene, while the
 * others write a small scene as text, open it and look its components up by type or name. Input is
 * followed by some frames before a result is read, since the components act on it while frames
 * run; benches that are called directly are checked at once.
 */
#include "Engine/Rendering/Camera.h"
#include "Engine/Types/Untyped.h"
#include "Tests/DeveloperOptions/Tools.h"
#include "ZidFramework/DeveloperOptions/TestBenches.h"

using namespace engine;

namespace {

struct Benches : Tools {
  Benches() { Show("Benches"); }
  static const std::string& TextOf(const char* name) { return FindObject(name)->Find<Label>()->Text; }
};

TEST_F(Benches, AWalkerGoesToTheTouchAndPutsOutSparks) {
  // The goal is a point in the world, so the tap is aimed by projecting it through the main
  // camera. Fixed pixels would miss once the camera or the screen changed.
  const Vector3 goal(2, 0, 3), touch = Camera::GetMain()->WorldToScreen(goal);
  TapAt(touch.x, touch.y);
  Seconds(0.5);
  EXPECT_GT(FindInScenes<TestNavMeshSurfaceTargeting>()->DebugSpeed, 1);
  Seconds(3);
  EXPECT_LT(Distance(At("Walker")->GetPosition(), goal), 0.5f);
  EXPECT_TRUE(Logged.Has("OnStartNavigation") && Logged.Has("OnReachDestinationPosition"));

  const std::vector<Particle>& sparks = FindObject("Sparks")->Find<ParticleSystem>()->GetAlive();
  EXPECT_GT(sparks.size(), 100u);
  // Sparks nearer than 2 units to the walker must have been put out. More than 100 are demanded
  // first, because an empty list would pass this loop without testing anything.
  for (const Particle& spark : sparks)  // but for those of this frame
    EXPECT_TRUE(spark.GetAge() < 0.01f || Distance(spark.Position, At("Walker")->GetPosition()) >= 2);
}

TEST_F(Benches, ControlsShowWhatTheyAreSetTo) {
  EXPECT_EQ(TextOf("Mode Text"), "LightImpact");
  EXPECT_EQ(TextOf("Delay Text"), "0.50");
  // At 0.999 of the width the tap lands just inside the far edge of the control, which selects
  // None. Both the text and the component's own field must follow.
  Tap(At("Mode"), 0.999f);
  EXPECT_EQ(TextOf("Mode Text"), "None");
  EXPECT_EQ(FindInScenes<TestVibrationManagerUI>()->Mode, HapticKind::None);
  Tap("Level");
  EXPECT_EQ(TextOf("Level Text"), "10");
  const bool wasOn = FindInScenes<Toggle>()->GetValue();
  Tap("Switch");
  EXPECT_NE(FindInScenes<Toggle>()->GetValue(), wasOn);

  const TestPriorityProperty& priority = *FindInScenes<TestPriorityProperty>();
  Tap("Add");
  EXPECT_TRUE(Logged.Has("Value Changed => True"));
  EXPECT_EQ(priority.Priorities, std::vector{1});
  Tap("Remove");
  EXPECT_FALSE(priority.CurrentValue);

  FindInScenes<TestFacebookEvents>()->LogTutorialCompleted();
  FindInScenes<TestGameAnalyticsEvents>()->LogLevelFail();
  EXPECT_TRUE(Logged.Has("KES_FB not added to debug symbols") && Logged.Has("KES_GA not added to debug symbols"));
}

TEST_F(Tools, BarsAreGivenValuesWithoutSigns) {
  // Each slider gets the size of its value as a share of the sum of sizes. For [-1, 1, 2] the
  // first is 1 / (1 + 1 + 2) = 0.25, and for [-3, 1] it is 3 / (3 + 1) = 0.75; with signs kept,
  // both would be negative.
  Open(R"(
Three:
  components: { TripleValueUIBar: { LeftSlider: A, MiddleSlider: B, RightSlider: C }, TestTripleValueUIBar: { TripleValueUIBar: ., TestValues: [-1, 1, 2] } }
  children: { A: { components: { Slider: {} } }, B: { components: { Slider: {} } }, C: { components: { Slider: {} } } }
Many:
  components: { MultipleValueUIBar: { SliderList: [D, E] }, TestMultipleValueUIBar: { MultipleValueUIBar: ., ValueList: [-3, 1] } }
  children: { D: { components: { Slider: {} } }, E: { components: { Slider: {} } } }
)");
  Frames(1);
  EXPECT_EQ(FindObject("A")->Find<Slider>()->GetValue(), 0.25f);
  EXPECT_EQ(FindObject("D")->Find<Slider>()->GetValue(), 0.75f);
}

TEST_F(Tools, ArrowKeysGoRoundTheFonts) {
  Open("Text: { components: { Label: {}, TestChangeRichTextUIFont: { Text: . } } }");
  TestChangeRichTextUIFont& bench = *FindInScenes<TestChangeRichTextUIFont>();
  bench.NextFont();  // of none
  bench.FontAssetList = {Make<Font>(), Make<Font>(), Make<Font>()};
  // Left from the first font wraps to index 2, and Right from there wraps back to 0. Each key is
  // released before the next round, so the two are not held together.
  for (const auto& [key, index] : {std::pair(KeyCode::Left, 2), {KeyCode::Right, 0}}) {
    Input::KeyDown(key);
    Frames(1);
    Input::KeyUp(key);
    EXPECT_EQ(bench.Text->Font, bench.FontAssetList[index]);
  }
}

TEST_F(Tools, ADragPansTheCamera) {
  Open(R"(
Eye: { copy: MainCamera, at: [0, 4, -4], turn: [45, 0, 0] }
Bench:
  components:
    CameraManager: {}
    GameplayBehaviourInputManagerDraggable: {}
    CameraDragPanController: { _cameraTransform: Eye }
    TestCameraDragPanController: { _inputManager: ., _cameraDragPanController: . }
Game: { copy: LevelGame, components: { GameplayManager: { GameplayBehaviourList: Bench } } }
)");
  Frames(10);
  TapAt(360, 640);
  Input::Down(0, 360, 640);
  Frames(2);
  // The finger moves 100 pixels to the left, so the camera has to move right, from x = 0 to beyond
  // 0.2.
  Input::Move(0, 260, 640);
  Frames(2);
  EXPECT_GT(At("Eye")->GetPosition().x, 0.2f);
}

TEST_F(Tools, BoundsAreTurnedWithTheBench) {
  Open(R"(
Bench:
  turn: [0, 90, 0]
  components: { DebugTestColliderBounds: {} }
  children: { Box: { turn: [0, -90, 0], components: { BoxCollider: { Size: [2, 4, 6] } } } }
)");
  DebugTestColliderBounds& bench = *FindInScenes<DebugTestColliderBounds>();
  // The two turns cancel out, so in the world the box has half sizes (1, 2, 3). Seen from the
  // bench, which is turned a quarter, x and z change places, hence (3, 2, 1). The tolerance takes
  // up the rounding of the rotations.
  bench.Recalculate();
  EXPECT_LT(Distance(GetField(bench, "_transformedBounds").As<Bounds>().Extents, {3, 2, 1}), 0.01f);
}

TEST_F(Play, ReflectionCountsOnlyWhatItWrote) {
  Open(R"(
Bench: { components: { TestReflection: { ComponentName: TestReflectionTarget, PropertyName: IntPropertyName } } }
Target: { components: { Label: {}, TestReflectionTarget: { OnIntPropertyNameChanged: { target: ., call: SetText } } } }
)");
  TestReflection& bench = *FindInScenes<TestReflection>();
  for (const char* name : {"Missing", "_intPropertyName", "IntVariableName"}) {
    bench.FieldName = name;
    bench.SetIntField();
  }
  bench.SetIntProperty();
  bench.CallMethod();
  EXPECT_EQ(Logged.Count(LogLevel::Error), 2);
  EXPECT_EQ(bench.FieldIntValue, 2);
  // The label is written only through the event that the scene text connects to SetText, so this
  // text proves that setting the property raised the event.
  EXPECT_EQ(FindInScenes<Label>()->Text, "1");
}

}  // namespace
