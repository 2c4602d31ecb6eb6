/*
 * Plays small scenes in which one object, It, carries tweens or timed events, and compares what
 * becomes of it with values worked out beforehand. Scenes are written as text and opened together
 * with a Diary object. Operations are started through Tell, as messages, or by a direct call on
 * the component. Time then passes by Frames or Seconds, after which tests read values from the
 * object itself, while events show as words that Take fetches from the diary.
 */
#include <sstream>

#include "Engine/Scene/Time.h"
#include "Tests/Effects/Diary.h"
#include "ZidFramework/Effects/LookTweens.h"
#include "ZidFramework/Effects/TimedEvents.h"
#include "ZidFramework/Effects/TransformTweens.h"

namespace {

using engine::Color;
using engine::Vector3;

const std::string kLinear = "{ linear: [0, 0, 1, 1] }";

struct TimedTweens : EffectPlay {
  // Resets the world first, as a test may open several scenes in turn. The text in place goes
  // right before the components, so it has to end with a comma. One frame has run on return, so
  // tweens that start by themselves are under way.
  void OpenIt(const std::string& components, const std::string& place = "") {
    engine::World::Get().Reset();
    OpenWithDiary("It: { " + place + "components: { " + components + " } }");
    Frames(1);
  }
  void Tell(const char* operation) { engine::FindObject("It")->SendMessage(operation); }
};

// What a component shows of itself after each eighth of a second, from its start on.
TEST_F(TimedTweens, ValuesFollowTheirCurves) {
  const auto x = [](engine::SceneObject& it) { return it.GetTransform().GetPosition().x; };
  const auto scale = [](engine::SceneObject& it) { return it.GetTransform().GetLocalScale().x; };
  const auto turn = [](engine::SceneObject& it) { return it.GetTransform().GetEuler().y; };
  const auto alpha = [](engine::SceneObject& it) { return it.Find<engine::Image>()->Color.a; };
  const auto red = [](engine::SceneObject& it) { return it.Find<engine::Image>()->Color.r; };
  const auto blend = [](engine::SceneObject& it) {
    return it.Find<engine::SkinnedMeshRenderer>()->GetBlendShapeWeight(0);
  };
  // The first value holds right after the start, each later one a frame of 0.125 s further on. In
  // the first case x climbs from 5 to 7 in four steps of 0.5, rests for a frame, returns in two
  // steps of 1, rests again and climbs anew. Curves may leave the range of 0 to 1: a base scale of
  // 2 under a curve from 2 to 6 begins at 4, passes 10 and still comes to rest at 2.
  const struct {
    float (*read)(engine::SceneObject&);
    const char *values, *start, *components;  // ~ stands for a straight curve
  } cases[] = {
      {x, "5 5.5 6 6.5 7 7 6 5 5 5.5 6", "",
       "TweenAxisPositionDelayed: { Offset: 2, DurationForward: 0.5, DurationForwardWait: 0.125, "
       "DurationBackward: 0.25, DurationBackwardWait: 0.125, Curve: ~ }"},
      {scale, "1 1 2 3 4 5 4 3 4", "StartScaling",
       "TwoPhaseScaleTween: { TargetTransform: It, InitialDelay: 0.125, StartScale: [3, 3, 3], EndScale: [5, 5, 5], "
       "InitialCurve: ~, Curve: ~ }"},
      {scale, "1 1.25 1.5 1.75 2 1.75 1.5 1.25 1 1.25", "StartScaling",
       "RepeatableScaleTween: { TargetTransform: It, Duration: 0.5, EndScale: [2, 2, 2], Curve: ~ }"},
      {scale, "1 1.5 1 1.5", "StartScaling",
       "RepeatableScaleTween: { TargetTransform: It, EndScale: [2, 2, 2], UseMirroredSampling: false, Curve: ~ }"},
      {scale, "4 4", "StartScaling",
       "RepeatableScaleTween: { TargetTransform: It, Duration: 0, StartScale: [3, 3, 3], EndScale: [4, 4, 4] }"},
      {alpha, "0.5 0.5", "StartTween",
       "Image: {}, RepeatableImageAlphaTween: { Duration: 0, StartEndAlphaValue: [0, 0.5] }"},
      {scale, "1 1.125 1.25 1.25", "", "TargetScaleAnimation: { TargetScale: [1.25, 1, 1] }"},
      {scale, "4 6 8 10 2 2", "StartScale",
       "RestartableScaleTween: { BaseScale: [2, 2, 2], Duration: 0.5, Curve: { linear: [0, 2, 1, 6] } }"},
      {x, "5 6 7 8 9 9", "Tween",
       "CustomPositionTween: { UseEndStartDeltaAsOffset: true, EndPosition: [2, 0, 0], Curve: { linear: [0, 0, 1, 2] } "
       "}"},
      {x, "0 1 2 3 4 4", "Tween",
       "CustomPositionTween: { UseTransformPositionAsStartPosition: false, EndPosition: [4, 0, 0], Curve: ~ }"},
      {turn, "0 90 180 270 0", "Tween",
       "CustomRotationTween: { UseRotationEuler: true, EndRotationEuler: [0, 360, 0], Curve: ~ }"},
      {turn, "0 0 0 0 0", "Tween", "CustomRotationTween: { EndRotationEuler: [0, 360, 0] }"},
      {scale, "2 1.5 1 1", "Tween",
       "CustomScaleTween: { Duration: 0.25, StartScale: [1, 1, 1], EndScale: [2, 2, 2], ShouldReverse: true, Curve: ~ "
       "}"},
      {alpha, "0 0.25 0.5 0.5", "StartTween",
       "Image: {}, RestartableImageAlphaTween: { Curve: { linear: [0, 0, 1, 0.5] } }"},
      {red, "1 0.5 0 0", "StartTween", "Image: {}, RestartableImageColorTween: { Curve: ~ }"},
      {alpha, "0 0.5 1 0.5 0 0.5", "StartTween", "Image: {}, RepeatableImageAlphaTween: { Curve: ~ }"},
      {blend, "0 25 50 75 100 100", "StartBlend",
       "SkinnedMeshRenderer: {}, TweenSkinnedMeshRendererBlendShapeEffect: { _skinnedMeshRenderer: It, _curve: ~ }"},
      {blend, "0 25 50 75 0 25", "StartTween",
       "SkinnedMeshRenderer: {}, RepetableTweenSkinnedMeshRendererBlendShapeEffect: { _skinnedMeshRenderer: It, "
       "_randomTimeStart: false, _startOnEnable: false, _curve: ~ }"},
  };
  for (const auto& test : cases) {
    SCOPED_TRACE(test.components);
    std::string components = test.components;
    // Ends once no ~ is left, as the text put in holds none itself.
    for (std::size_t at; (at = components.find('~')) != std::string::npos;) components.replace(at, 1, kLinear);
    engine::World::Get().Reset();
    // Unlike OpenIt, this runs no frame of its own before the start. Standing at x = 5 tells
    // offsets from fixed goals: an offset of 2 under a curve that ends at 2 leads to 5 + 2 * 2 =
    // 9.
    OpenWithDiary("It: { at: [5, 0, 0], components: { " + components + " } }");
    Tell(test.start);
    std::istringstream values(test.values);
    // Reads before the frame passes, so the first value is that of time zero. The last number ends
    // the loop, which lets cases differ in length.
    for (float value; values >> value; Frames(1, 0.125f))
      EXPECT_NEAR(test.read(*engine::FindObject("It")), value, 0.001f) << "at " << engine::Time::Now;
  }
}

TEST_F(TimedTweens, TheyBeginAnewAndStop) {
  OpenIt("RestartableScaleTween: { Duration: 0.25, Curve: " + kLinear + " }");
  Tell("StartScale");
  // Two frames are half of the 0.25 s. The second start comes in mid-run and must go back to 0
  // within the call; three frames later 0.75 shows that the time before it no longer counts.
  Frames(2, 0.0625f);
  EXPECT_FLOAT_EQ(At("It").GetLocalScale().x, 0.5f);
  Tell("StartScale");
  EXPECT_FLOAT_EQ(At("It").GetLocalScale().x, 0);
  Frames(3, 0.0625f);
  EXPECT_FLOAT_EQ(At("It").GetLocalScale().x, 0.75f);
  Frames(1, 0.0625f);
  EXPECT_EQ(At("It").GetLocalScale(), Vector3::One);

  // Switched off, they leave things tidy, if told so.
  OpenIt(
      R"(Image: {}, RepeatableImageAlphaTween: { StartOnEnable: true, StopOnDisable: true, StartEndAlphaValue: [0.25, 1] },
    RepeatableScaleTween: { TargetTransform: It, StartOnEnable: true, StopOnDisable: true, EndScale: [2, 2, 2] },
    TweenAxisPositionDelayed: { ResetOnDisable: true, UseLocalDirection: true },
    RestartableImageColorTween: { EndColor: red })",
      "turn: [0, 90, 0], ");
  // The turn of 90 degrees about y points the object's x axis along negative z, so the movement
  // shows there.
  Frames(10);
  EXPECT_LT(At("It").GetPosition().z, -0.01f);  // its own x axis
  engine::FindObject("It")->SetActive(false);
  // Taken by its index among the scene's roots now that it is switched off; this needs exactly one
  // root ahead of it.
  const engine::Ref<engine::SceneObject> it = engine::GetActiveScene()->GetRoots()[1];
  EXPECT_EQ(it->GetTransform().GetLocalScale(), Vector3::One);
  EXPECT_EQ(it->GetTransform().GetPosition(), Vector3::Zero);
  EXPECT_EQ(it->Find<engine::Image>()->Color.a, 0.25f);

  // Start and end scale are alike, so a second later the scale is 3 wherever the second phase has
  // got to.
  OpenIt("TwoPhaseScaleTween: { TargetTransform: It, InitialDelay: 0.1, StartScale: [3, 3, 3], EndScale: [3, 3, 3] }",
         "scale: 2, ");
  Tell("StartScaling");
  Tell("StopScaling");
  EXPECT_EQ(At("It").GetLocalScale().x, 2);  // it had not begun
  Tell("StartScaling");
  Seconds(1);
  EXPECT_EQ(At("It").GetLocalScale().x, 3);
  Tell("StopScaling");
  EXPECT_EQ(At("It").GetLocalScale().x, 2);
}

TEST_F(TimedTweens, SomeRunWhileTheGameIsPaused) {
  OpenIt(
      "Image: {}, RestartableImageColorTween: { UseScaledTime: false }, CustomRotationTween: { UseScaledTime: false, "
      "EndRotationEuler: [0, 90, 0] }, RestartableScaleTween: { BaseScale: [2, 2, 2] }");
  // RestartableScaleTween keeps to scaled time and is the counterpart here: it stays at 0, where
  // its curve starts, while the other two finish.
  engine::Time::Scale = 0;
  for (const char* start : {"StartTween", "Tween", "StartScale"}) Tell(start);
  Seconds(0.6);
  EXPECT_EQ(Get<engine::Image>("It").Color, Color::Black);
  EXPECT_NEAR(At("It").GetEuler().y, 90, 0.01f);
  EXPECT_EQ(At("It").GetLocalScale().x, 0);
}

TEST_F(TimedTweens, ANewColourTakesOver) {
  OpenIt("LineRenderer: {}, SpriteRenderer: {}, LineRendererColorTween: { MyLineRenderer: It, ColorChangeCurve: " +
         kLinear + " }, MultipleSpriteColorTween: { SpriteRendererList: [It, none], ColorChangeCurve: " + kLinear +
         " }");
  auto& line = Get<engine::LineRenderer>("It");
  auto& colors = Get<LineRendererColorTween>("It");
  auto& sprites = Get<MultipleSpriteColorTween>("It");
  colors.ChangeBothColors(Color::Red, Color::Blue, 1);
  sprites.ChangeColor(Color::Black, 1);
  // Half of the second has passed: white to red is at (1, 0.5, 0.5), white to black at 0.5
  // throughout.
  Frames(2, 0.25f);
  EXPECT_EQ(line.GetStartColor(), Color(1, 0.5f, 0.5f));
  EXPECT_EQ(Get<engine::SpriteRenderer>("It").Color, Color(0.5f, 0.5f, 0.5f));
  // A duration of 0 sets the colour within the call. Only the line's start is taken over: its end
  // must still be blue once the first second is over, and the older changes must not paint over
  // green or red.
  colors.ChangeColor(Color::Green, true, 0);
  sprites.ChangeColor(Color::Red, 0);
  EXPECT_EQ(line.GetStartColor(), Color::Green);
  EXPECT_EQ(Get<engine::SpriteRenderer>("It").Color, Color::Red);
  Frames(2, 0.25f);
  EXPECT_EQ(line.GetStartColor(), Color::Green);
  EXPECT_EQ(line.GetEndColor(), Color::Blue);
  EXPECT_EQ(Get<engine::SpriteRenderer>("It").Color, Color::Red);

  colors.TestCacheColorsFromLR();
  EXPECT_EQ(colors.TestEndColor, Color::Blue);
  sprites.SpriteRendererList.clear();
  sprites.ChangeColor(Color::Blue, 1);
  sprites.TestCacheColorsFromSprites();
  EXPECT_EQ(Logged.Count(engine::LogLevel::Error), 0);
}

TEST_F(TimedTweens, EventsComeAfterAWhile) {
  const std::string tick = "Event: { target: Diary, call: Write, with: tick }";
  OpenIt("InvokeTimedTrigger: { Delay: 0.5, " + tick +
         " }, RepeatableSceneObjectActivationTween: { ObjectToActivate: "
         "Diary, OnTime: 0.2, OffTime: 0.3 }");
  auto& trigger = Get<InvokeTimedTrigger>("It");
  // Two ticks are due: one 0.1 s after this call, the other from the trigger's own Delay of 0.5 s,
  // which no call here has started. The checks at 0.3 s and 0.6 s find one each, so a custom delay
  // doesn't replace the running one.
  trigger.TriggerDelayedInvokeCustomDelay(0.1f);
  Seconds(0.3);
  EXPECT_EQ(Take(), "tick");
  Seconds(0.3);
  EXPECT_EQ(Take(), "tick");
  trigger.TriggerDelayedInvoke();
  trigger.SetEnabled(false);
  Seconds(1);
  EXPECT_EQ(Take(), "");

  const engine::Ref<engine::SceneObject> diary = engine::FindObject("Diary");
  Tell("StartScaling");
  std::string seen;
  // On and off time make a cycle of 0.5 s, and six frames are 0.1 s, so five samples span one
  // cycle. The third falls on the moment of switching off, hence only the pairs around it are
  // compared with fixed values.
  for (int i = 0; i < 10; ++i, Frames(6)) seen += diary->IsActive() ? '1' : '0';
  EXPECT_EQ(seen.substr(0, 5), seen.substr(5));
  EXPECT_EQ(seen.substr(0, 2), "11");
  EXPECT_EQ(seen.substr(3, 2), "00");
  Tell("StopScaling");

  OpenIt("RepeatedRandomTimedEffect: { _loopDelayRange: [0.2, 0.4], _startOnEnable: true, " + tick + " }");
  EXPECT_EQ(Take(), "tick");
  Seconds(4);
  // An entry counts as five characters, the four letters and what parts it from the next. Waits of
  // 0.2 to 0.4 s fit 10 to 20 times into four seconds.
  const std::size_t ticks = Take().size() / 5;
  EXPECT_GT(ticks, 9u);
  EXPECT_LT(ticks, 20u);
  Tell("Stop");
  Seconds(1);
  EXPECT_EQ(Take(), "");
}

}  // namespace
