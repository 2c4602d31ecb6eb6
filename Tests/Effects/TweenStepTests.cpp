/*
 * Runs single steps of an effect sequence and checks both the value they change and the moment
 * they let the sequence go on. A test opens a scene with one Step, starts it with Execute and lets
 * time pass with Seconds. The step's OnExecute event writes done into the diary, where Take finds
 * it. Steps last a second unless a case sets its own duration, so 0.5 s is halfway and 1.1 s is
 * past the end.
 */
#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Widgets.h"
#include "Engine/Rendering/Light.h"
#include "Engine/Rendering/Material.h"
#include "Engine/Rendering/Renderer.h"
#include "Engine/Scene/Time.h"
#include "Tests/Effects/Diary.h"
#include "ZidFramework/Effects/TweenSteps.h"

namespace {

using engine::Vector3;

struct TweenSteps : EffectPlay {
  // A step of a second along a straight curve, started by the caller.
  void OpenStep(const std::string& type, const std::string& fields, const std::string& objects = "") {
    engine::World::Get().Reset();
    // The objects become top-level entries of the scene, ahead of Step. The duration is already
    // written here, so fields should not bring another.
    OpenWithDiary(objects + "\nStep: { components: { " + type +
                  ": { OnExecute: { target: Diary, call: Write, with: done }, _duration: 1, " + fields + " } } }");
    Frames(1);
  }
  // Asks for the base type and thus serves whichever step OpenStep has put there.
  void Execute() { engine::FindObject("Step")->FindAll<SequenceEffectBase>().front()->Execute(); }
};

TEST_F(TweenSteps, EachChangesItsOwnValue) {
  const std::string linear = ", _curve: { linear: [0, 0, 1, 1] }";
  // The slider heads from 2 to 6 but holds 5 at most, so it passes 4 and ends at 5. For the
  // material the reader adds both offsets: y stays at 2 while x goes from 0 to 3, which makes 2,
  // 3.5 and 5.
  const struct {
    std::string type, fields, target;
    float (*read)(engine::SceneObject&);
    float start, middle, end;
  } cases[] = {
      {"TweenCanvasGroupAlphaEffect", "_canvasGroup: It" + linear, "CanvasGroup: {}",
       [](engine::SceneObject& it) { return it.Find<engine::CanvasGroup>()->Alpha; }, 0, 0.5f, 1},
      {"TweenImageFillEffect", "_image: It, _startEndValue: [1, 0.5]" + linear, "Image: {}",
       [](engine::SceneObject& it) { return it.Find<engine::Image>()->FillAmount; }, 1, 0.75f, 0.5f},
      {"TweenSliderFillEffect", "_slider: It, _startEndValue: [2, 6]" + linear, "Slider: { MaxValue: 5 }",
       [](engine::SceneObject& it) { return it.Find<engine::Slider>()->GetValue(); }, 2, 4, 5},
      {"LightColorTweenEffect", "_gradient: [red, black]" + linear, "Light: {}, LightID: { _id: MainDirectionalLight }",
       [](engine::SceneObject& it) { return it.Find<engine::Light>()->Color.r; }, 1, 0.5f, 0},
      {"LightColorTweenEffect", "_useLightID: false, _light: It, _useGradient: false, _endColor: black" + linear,
       "Light: {}", [](engine::SceneObject& it) { return it.Find<engine::Light>()->Color.g; }, 1, 0.5f, 0},
      {"MaterialUVTweenEffect", "_material: {}, _curveX: { linear: [0, 0, 1, 3] }, _curveY: 2", "MeshRenderer: {}",
       [](engine::SceneObject&) {
         SequenceEffectBase* step = engine::FindInScenes<MaterialUVTweenEffect>().Get();
         // The material is written inline in the step, so it is reached through the step's field,
         // looked up by name.
         const auto wood = *engine::FindFieldOf<engine::Ref<engine::Material>>(step, step->GetType(), "_material");
         EXPECT_EQ(wood->GetTextureScale(), engine::Vector2(1, 1));
         return wood->GetTextureOffset().x + wood->GetTextureOffset().y;
       },
       2, 3.5f, 5},
  };
  for (const auto& test : cases) {
    SCOPED_TRACE(test.type);
    OpenStep(test.type, test.fields,
             "It: { components: { " + test.target + " } }\nLights: { components: { LightIDController: {} } }");
    engine::SceneObject& it = *engine::FindObject("It");
    Execute();
    EXPECT_NEAR(test.read(it), test.start, 0.001f);  // within the call
    Seconds(0.5);
    EXPECT_NEAR(test.read(it), test.middle, 0.02f);
    // While game time stands still the step has to wait too: a second passes with neither a change
    // nor a done. Afterwards 0.6 s are enough, as the first 0.5 s still count.
    engine::Time::Scale = 0;
    Seconds(1);
    EXPECT_NEAR(test.read(it), test.middle, 0.02f);
    EXPECT_EQ(Take(), "");
    engine::Time::Scale = 1;
    Seconds(0.6);
    EXPECT_NEAR(test.read(it), test.end, 0.001f);
    EXPECT_EQ(Take(), "done");
  }
}

TEST_F(TweenSteps, TheChainGoesOnWhenTheStepSays) {
  const std::string group = "_canvasGroup: Step, _curve: { linear: [0, 0, 1, 0.8] }, ";
  // The curve ends at 0.8, so a finished tween leaves 0.8 and not 1. The execution type moves only
  // the moment of done: within the call, not yet at half a second, or between the two. With a
  // duration of 0, value and done both come within the call.
  const struct {
    std::string fields;
    float alphaAtOnce;
    const char* atOnce;
    const char* after;  // half a second
    float alpha;        // after a good second
  } cases[] = {
      {group + "_executionType: ExecuteImmediately", 0, "done", "", 0.8f},
      {group + "_executionType: UseDurationToExecute", 0, "", "", 0.8f},
      {group + "_executionType: UseCustomExecuteDelay", 0, "", "done", 0.8f},
      {"_canvasGroup: Step, _duration: 0, _curve: 0.3", 0.3f, "done", "", 0.3f},
      {"_executionType: ExecuteImmediately", 1, "", "", 1},  // nothing to change: the chain halts
  };
  for (const auto& test : cases) {
    OpenWithDiary("");
    engine::World::Get().Reset();
    // A case with its own _duration keeps it. The search includes the underscore, so
    // UseDurationToExecute isn't mistaken for one.
    const std::string duration = test.fields.find("_duration") == std::string::npos ? "_duration: 1, " : "";
    OpenWithDiary(
        "Step: { components: { CanvasGroup: {}, TweenCanvasGroupAlphaEffect: { OnExecute: { target: Diary, "
        "call: Write, with: done }, " +
        duration + test.fields + " } } }");
    Frames(1);
    auto& alpha = Get<engine::CanvasGroup>("Step").Alpha;
    Execute();
    EXPECT_EQ(Take(), test.atOnce) << test.fields;
    EXPECT_FLOAT_EQ(alpha, test.alphaAtOnce);
    Seconds(0.5);
    EXPECT_EQ(Take(), test.after) << test.fields;
    Seconds(0.6);
    EXPECT_FLOAT_EQ(alpha, test.alpha);
  }
}

TEST_F(TweenSteps, ATransformGoesFromOneToAnother) {
  const std::string places = R"(
Start: { at: [0, 0, 0], turn: [0, 350, 0] }
World: { at: [0, 10, 0], children: { End: { at: [4, 0, 0], turn: [0, 10, 0], scale: 3 }, Car: { at: [9, 9, 9] } } }
)";
  const std::string car =
      "_targetTransform: Car, _startTransform: Start, _endTransform: End, _curve: { linear: [0, 0, "
      "1, 1] }";
  // World lies 10 up, so End is at (4, 10, 0) and the middle at (2, 5, 0). Taken locally, both
  // places have height 0 under World, and the car stays at 10. From 350 to 10 degrees the short
  // way passes 0, whereas the plain Euler numbers average 180.
  const struct {
    std::string fields;
    Vector3 middle, end;
    float turn, scale, endScale;
  } cases[] = {
      {car, {2, 5, 0}, {4, 10, 0}, 0, 2, 3},
      {car + ", _isPositionLocal: true", {2, 10, 0}, {4, 10, 0}, 0, 2, 3},
      {car + ", _interpolateRotationInEuler: true", {2, 5, 0}, {4, 10, 0}, 180, 2, 3},
      {car + ", _useCustomScaleCurve: true, _scaleCurve: { linear: [0, 0, 1, 8] }", {2, 5, 0}, {4, 10, 0}, 0, 4, 8},
  };
  for (const auto& test : cases) {
    SCOPED_TRACE(test.fields);
    OpenStep("TweenPositionRotationScaleEffect", test.fields, places);
    Execute();
    Seconds(0.5);
    EXPECT_LT(Distance(At("Car").GetPosition(), test.middle), 0.2f);
    // DeltaAngle measures across the full turn, so 359 is 1 away from 0. The Euler case sweeps 340
    // degrees in a second, almost 6 in a sixtieth, so the margin is about one frame.
    EXPECT_NEAR(engine::DeltaAngle(test.turn, At("Car").GetEuler().y), 0, 6);
    EXPECT_NEAR(At("Car").GetLocalScale().y, test.scale, 0.2f);
    Seconds(0.6);
    EXPECT_LT(Distance(At("Car").GetPosition(), test.end), 0.001f);
    EXPECT_NEAR(At("Car").GetLocalScale().y, test.endScale, 0.001f);
    EXPECT_EQ(Take(), "done");
  }

  // On a canvas, from where anchors hold them.
  OpenStep("TweenPositionRotationScaleEffect",
           "_targetTransform: Box, _startTransform: From, _endTransform: To, _targetTransformRect: Box, "
           "_startTransformRect: From, _endTransformRect: To, _useAnchoredPosition: true",
           R"(
Screen:
  components: { Canvas: {} }
  children:
    Box: { components: { Rectangle: {} } }
    From: { components: { Rectangle: { Position: [100, 0] } } }
    To: { components: { Rectangle: { Position: [300, 50] } } }
)");
  // The call itself must already put Box at the anchored position of From, before time passes.
  Execute();
  EXPECT_EQ(Get<engine::Rectangle>("Box").GetPosition(), engine::Vector2(100, 0));
  Seconds(1.1);
  EXPECT_LT(Distance(Get<engine::Rectangle>("Box").GetPosition(), engine::Vector2(300, 50)), 0.01f);
}

}  // namespace
