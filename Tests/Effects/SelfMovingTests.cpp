/*
 * Checks effects that move or change on their own once started: shakes, trails, pulsing and
 * flipping sprites, waves, animations and after-images. Each test opens a scene written as text,
 * lets a known stretch of time pass and compares a place, colour, sprite or count with a value
 * worked out beforehand. Several set the global time scale to 0 to tell effects that follow game
 * time from those that go on while the game is paused. Expected values depend on the time already
 * spent in a test, so added frames shift what comes after them.
 */
#include "Engine/Animation/Animator.h"
#include "Engine/Math/Random.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Rendering/LineRenderer.h"
#include "Engine/Rendering/SpriteRenderer.h"
#include "Engine/Scene/Time.h"
#include "Tests/Effects/Diary.h"
#include "ZidFramework/Effects/AfterImages.h"
#include "ZidFramework/Effects/AnimationPlayers.h"
#include "ZidFramework/Effects/RendererAnimators.h"
#include "ZidFramework/Effects/Shaking.h"

namespace {

using engine::FindObject;
using engine::Vector3;

struct SelfMoving : EffectPlay {};

// ------------------------------------------------------------------------------------------------------------- shaking

struct Shaking : SelfMoving {
  // Each shakes along one axis: its offset is the amplitude's curve.
  const std::string kPresets = R"(
Presets:
  components:
    ShakeRuntimeManager:
      DataManager:
        ShakePresetDataSOList:
          - { ShakeData: { ID: Side, Axes: [1, 0, 0], AmplitudeCurve: 2, FrequencyCurve: 0.25 } }
          - { ShakeData: { ID: Side, Axes: [9, 0, 0] } }
          - { ShakeData: { ID: Jump, Axes: [0, 1, 0], Duration: 0.5, AmplitudeScale: 3, AmplitudeCurve: 1,
              FrequencyCurve: 0.25 } }
          - { ShakeData: { ID: Tremble, AmplitudeCurve: 1, UseRandomSphereEachFrame: true } }
          - { ShakeData: { ID: None, Duration: 0, AmplitudeCurve: 1, FrequencyCurve: 0.25 } }
)";
  Vector3 GetPlace() { return FindObject("Rig")->GetTransform().GetLocalPosition(); }
};

TEST_F(Shaking, WhatIsMissingOrDoubledCostsALineInTheLog) {
  Open(kPresets + R"(
Rig: { components: { ShakeManager: { RegisterToPool: true, ID: Camera, ShakePresetDataID: Unknown } } }
Twin: { components: { ShakeManager: { RegisterToPool: true, ID: Camera } } }
)");
  EXPECT_TRUE(Logged.Has("duplicate ShakeManager ID \"Camera\""));
  auto& rig = Get<ShakeManager>("Rig");
  rig.Shake();
  ShakeManager::Shake("Camera", "Unknown");
  EXPECT_FALSE(rig.IsShaking());
  // The twin never got the ID, so switching it off must not take the ID away from the rig, which
  // the next call has to reach.
  FindObject("Twin")->SetActive(false);
  ShakeManager::Shake("Camera", "Side");
  EXPECT_TRUE(rig.IsShaking());
  engine::DestroyNow(FindObject("Presets"));
  rig.Shake();
  EXPECT_TRUE(Logged.Has("no ShakeRuntimeManager"));
  EXPECT_EQ(Logged.Lines.size(), 4u);
}

TEST_F(Shaking, ShakesAddUpAndComeToRest) {
  OpenWithDiary(kPresets + R"(
Rig: { at: [5, 0, 0], components: { ShakeManager: { RegisterToPool: true, ID: Camera, ShakePresetDataID: Side } } }
Bomb: { components: { ShakeInvoker: { ManagerID: Camera } } }
)");
  auto& rig = Get<ShakeManager>("Rig");
  Get<ShakeInvoker>("Bomb").Execute();
  // The invoker names no preset, so the rig's own, Side, is used. Its amplitude of 2 along x moves
  // the rig from 5 to 7 within the call.
  EXPECT_EQ(GetPlace(), Vector3(7, 0, 0));  // from the first step on
  Frames(1);
  ShakeManager::Shake("Camera", "Jump");
  ShakeManager::Shake("Nobody");
  Frames(1);
  EXPECT_EQ(GetPlace(), Vector3(7, 3, 0));
  // Longer than the 0.5 seconds of Jump but not than Side: the y offset is gone while the x offset
  // of 2 is still there.
  Seconds(0.6);
  EXPECT_EQ(GetPlace(), Vector3(7, 0, 0));
  ShakeManager::Shake("Camera", "Tremble");
  // Tremble picks a new direction each frame, so a place that holds for a second of paused frames
  // shows that no steps are taken while time stands still.
  engine::Time::Scale = 0;
  Frames(1);
  const Vector3 held = GetPlace();
  Seconds(1);
  EXPECT_TRUE(rig.IsShaking());
  EXPECT_EQ(GetPlace(), held);
  engine::Time::Scale = 1;
  Seconds(1.1);
  EXPECT_EQ(GetPlace(), Vector3(5, 0, 0));
  EXPECT_FALSE(rig.IsShaking());

  ShakeManager::Shake("Camera", "None");
  EXPECT_FALSE(rig.IsShaking());
  EXPECT_EQ(GetPlace(), Vector3(5, 0, 0));

  rig.Shake();
  rig.Stop();
  EXPECT_EQ(GetPlace(), Vector3(5, 0, 0));
  ShakeManager::ShakeLastManager(ShakeRuntimeManager::Instance->GetShakePresetByID("Jump"));
  EXPECT_EQ(GetPlace(), Vector3(5, 3, 0));
}

// Whatever interrupts a shake, it neither goes on for ever nor moves the place of rest.
TEST_F(Shaking, InterruptedShakesLeaveNothingBehind) {
  OpenWithDiary(kPresets + "Rig: { components: { ShakeManager: { ShakePresetDataID: Side } } }");
  auto& rig = Get<ShakeManager>("Rig");
  const auto object = FindObject("Rig");
  rig.Shake();
  rig.SetEnabled(false);
  // Switching the component off and on in mid-shake may neither leave the shake running nor make
  // the shifted place the new place of rest.
  rig.SetEnabled(true);
  Seconds(1.1);
  EXPECT_EQ(GetPlace(), Vector3());
  rig.Shake();
  object->SetActive(false);
  EXPECT_EQ(object->GetTransform().GetLocalPosition(), Vector3());
  object->SetActive(true);
  // The rest is still 0, so the offset gives 2. Had the earlier shifted place been taken for the
  // rest, this would be 4.
  rig.Shake();
  EXPECT_EQ(GetPlace(), Vector3(2, 0, 0));
  Seconds(1.1);
  EXPECT_EQ(GetPlace(), Vector3());
}

TEST_F(Shaking, AxesSayWhereItMayGo) {
  ShakePresetData preset;
  EXPECT_NEAR(preset.GetValueForTime(0), 0, 1e-5f);
  EXPECT_NEAR(preset.GetValueForTime(1), 0, 1e-5f);
  const struct {
    Vector3 axes, used;
  } cases[] = {{{1, 1, 1}, {1, 1, 1}}, {{1, 0, 1}, {1, 0, 1}}, {{0, 1, 1}, {0, 1, 1}}, {{1, 1, 0}, {0, 1, 1}}};
  for (const auto& test : cases) {
    // 200 draws are enough for each axis in use to go beyond 0.5 at least once in practice, while
    // an unused one stays at 0. The bound on the length is that of a unit sphere, with a little
    // room for rounding.
    preset.Axes = test.axes;
    Vector3 reach;
    for (int i = 0; i < 200; ++i) {
      const Vector3 way = preset.GetVectorValue();
      EXPECT_LE(way.Length(), 1.0001f);
      reach = Max(reach, way);
    }
    for (int axis = 0; axis < 3; ++axis) EXPECT_EQ(reach[axis] > 0.5f, test.used[axis] > 0) << &test - cases << axis;
  }
  preset.Axes = {0, 1, 0};
  EXPECT_EQ(preset.GetVectorValue(), Vector3(0, 1, 0));
  // The size of the duration counts, not its sign: 0.25 of 0.5 seconds is halfway, where the
  // linear amplitude is 0.5 and a frequency of 0.25 puts the wave at its peak of 1.
  preset.Duration = -0.5f;
  preset.AmplitudeCurve = engine::Curve::Linear();
  preset.FrequencyCurve = engine::Curve::Constant(0.25f);
  EXPECT_NEAR(preset.GetValueForTime(0.25f), 0.5f, 1e-5f);
}

// ----------------------------------------------------------------------------------------------------------- renderers

TEST_F(SelfMoving, ATrailIsDrawnAsDashes) {
  OpenWithDiary(R"(
Camera: { at: [0, 0, -10], components: { Camera: {} } }
Pen: { components: { TrailRenderer: { Duration: 10, MinimumVertexDistance: 0.01 },
    TrailEmissionController: { TimeDisabled: 0.25 } } }
)");
  auto& trail = Get<engine::TrailRenderer>("Pen");
  for (int i = 0; i < 120; ++i) {  // a metre a second
    // A step is about 0.017 units, more than MinimumVertexDistance, so no step is too short for a
    // vertex. At this speed, lengths along the trail can be read as seconds.
    FindObject("Pen")->GetTransform().SetPosition({static_cast<float>(i) / 60, 0, 0});
    Frames(1);
  }
  engine::DrawnTriangles drawn;
  trail.AddTriangles(Get<engine::Camera>("Camera"), drawn);
  const auto isCovered = [&](float x) {
    for (std::size_t i = 0; i < drawn.indices.size(); i += 3) {
      float least = 100, most = -100;
      for (int corner = 0; corner < 3; ++corner) {
        const float at = drawn.vertices[drawn.indices[i + corner]].position.x;
        least = std::min(least, at);
        most = std::max(most, at);
      }
      if (least <= x && x <= most) return true;
    }
    return false;
  };
  std::string line;
  // The samples lie in the middle of stretches 0.125 long, so the ends of the dashes fall between
  // them. 4 marks are half a unit drawn, and 2 blanks are the quarter second of TimeDisabled.
  for (int i = 0; i < 16; ++i) line += isCovered(0.0625f + 0.125f * static_cast<float>(i)) ? '-' : ' ';
  EXPECT_EQ(line, "----  ----  ----");
  // Colours run along all of the trail, its gaps left out.
  EXPECT_EQ(drawn.vertices.front().uv.x, 0);
  EXPECT_NEAR(drawn.vertices.back().uv.x, 1, 0.001f);
}

TEST_F(SelfMoving, SpritesAndTrailsPulse) {
  OpenWithDiary(R"(
Pen: { components: { TrailRenderer: { Colors: [red, blue] },
    TrailGradientColorController: { SinePeriod: 2, AlphaRange: [0.2, 0.8] } } }
Glow: { components: { SpriteRenderer: { Color: green }, SpriteSineAlpha: { MySpriteRenderer: Glow } } }
)");
  auto& trail = Get<engine::TrailRenderer>("Pen");
  Seconds(1);
  // Half of the period of 2 is the low point of AlphaRange and the full period the high one. Just
  // the alpha of the start colour moves; its red and the whole end colour stay.
  EXPECT_NEAR(trail.GetStartColor().a, 0.2f, 0.01f);
  EXPECT_EQ(trail.GetStartColor().r, 1);
  EXPECT_EQ(trail.GetEndColor(), engine::Color::Blue);
  Seconds(1);
  EXPECT_NEAR(trail.GetStartColor().a, 0.8f, 0.01f);
  Get<TrailGradientColorController>("Pen").SinePeriod = 0;
  engine::Time::Scale = 0;
  Frames(1);
  EXPECT_EQ(Get<TrailGradientColorController>("Pen").SinePeriod, 0.01f);

  const auto& glow = Get<engine::SpriteRenderer>("Glow");
  // Alpha follows the fraction of the real second around 0.3: a quarter gives the peak of 0.5,
  // three quarters the low of 0.1. The inner loop steps frames until the clock is within 0.01 of
  // the fraction wanted.
  for (const auto& [after, alpha] : {std::pair(0.0, 0.3f), {0.25, 0.5f}, {0.75, 0.1f}}) {  // also while paused
    while (std::abs(engine::Time::Real() - std::floor(engine::Time::Real()) - after) > 0.01) Frames(1);
    Get<SpriteSineAlpha>("Glow").SetColor();
    EXPECT_NEAR(glow.Color.a, alpha, 0.02f);
    EXPECT_EQ(glow.Color.g, 1);
  }
}

TEST_F(SelfMoving, SpritesFlip) {
  OpenWithDiary(R"(
Flame:
  components:
    SpriteRenderer: {}
    SpriteRendererFrameAnimationController: { _renderer: Flame,
        _spriteList: [{ PixelsPerUnit: 0 }, { PixelsPerUnit: 1 }, { PixelsPerUnit: 2 }],
      _timePerSprite: 0.5, _useTimePerSpriteRange: false, _useRandomInitialWait: false, _useRandomInitialFrame: false }
None: { components: { SpriteRendererFrameAnimationController: {} } }
)");
  // PixelsPerUnit serves as a label here: it differs for each sprite in the list and so tells
  // which one is shown.
  const auto shown = [&] { return Get<engine::SpriteRenderer>("Flame").Sprite->PixelsPerUnit; };
  for (float expected : {1, 2, 0, 1}) {
    EXPECT_EQ(shown(), expected);  // the first flip comes at once
    Seconds(0.51);
  }
  // The last wait of the loop has brought sprite 2. It has to stay through the two seconds
  // switched off, and switching on flips at once, past the end of the list to 0.
  auto& flipper = Get<SpriteRendererFrameAnimationController>("Flame");
  flipper.SetEnabled(false);
  Seconds(2);
  EXPECT_EQ(shown(), 2);
  flipper.SetEnabled(true);  // goes on from there
  EXPECT_EQ(shown(), 0);
  EXPECT_EQ(Logged.Count(engine::LogLevel::Error), 0);
}

// ------------------------------------------------------------------------------------------------------------- figures

const std::string kStates = R"({ Controller: { States: [
    { Name: Stand, Clip: { Length: 1, Loops: true } },
    { Name: Run, Clip: { Length: 2, Loops: true, Tracks: { Part: Arm, Turn: { 0: [0, 0, 0], 2: [0, 0, 80] } } },
        Next: { To: Stand, When: Hurry < 0.5, Seconds: 0 } },
    { Name: Fall, Clip: { Length: 1 } } ] } })";

TEST_F(SelfMoving, AWaveRunsThroughARow) {
  OpenWithDiary(R"(
Wave:
  components:
    DirectionalWaveAnimationController: { AnimationPreDelay: 0.5, TargetTransforms: [A, B, C],
      AnimationCurvePosition: [[0, 0], [0.01, 1], [0.99, 1], [1, 0]], AnimationCurveRotation: 0.125 }
A: { at: [0, 0, 0] }
B: { at: [2, 0, 0] }
C: { at: [4, 0, 0] }
)");
  auto& wave = Get<DirectionalWaveAnimationController>("Wave");
  const auto raised = [&] {
    std::string names;
    for (const char* name : {"A", "B", "C"})
      if (FindObject(name)->GetTransform().GetPosition().y > 0.5f) names += name;
    return names;
  };
  wave.StartAnimation();
  Seconds(0.25);
  std::string seen;
  // Looks at 0.25, 0.75, 1.25 seconds and so on. Each object is up for a second and starts half a
  // second after the one before: A from 0.5, B from 1, C from 1.5, so neighbours overlap.
  for (int i = 0; i < 6; ++i) {  // before it begins, and then in the middle of each half second
    seen += raised() + " ";
    Seconds(0.5);
  }
  EXPECT_EQ(seen, " A AB BC C  ");
  EXPECT_NEAR(FindObject("A")->GetTransform().GetEuler().x, 90, 0.01f);  // only the places are given back
  wave.StartAnimation();
  Seconds(1);
  // Breaking off with false leaves the objects where they are, so A and B are still up five
  // seconds later.
  wave.Unsetup(false);
  Seconds(5);
  EXPECT_EQ(raised(), "AB");
}

TEST_F(SelfMoving, AnimationsArePlayedByNameOrByChance) {
  OpenWithDiary("Hero: { components: { Animator: " + kStates +
                ", PlayCustomAnimation: { Animator: Hero, AnimationName: Run } } }\nFan: { components: { Animator: " +
                kStates + ", PlayRandomAnimation: { Animator: Fan, AnimationNameList: [Run, Fall] } } }");
  Get<PlayCustomAnimation>("Hero").Execute();
  EXPECT_TRUE(Get<engine::Animator>("Hero").IsPlaying("Run"));
  std::set<std::pair<bool, int>> seen;
  for (int i = 0; i < 100; ++i) {
    Get<PlayRandomAnimation>("Fan").Execute();
    const engine::AnimatorStateInfo state = Get<engine::Animator>("Fan").GetCurrentState();
    EXPECT_TRUE(state.IsName("Run") || state.IsName("Fall"));
    // The start time is random as well as the name. The factor sorts it into quarters 0 to 3, just
    // under 4 so that a time of 1 opens no fifth; 2 names with 4 quarters make 8.
    seen.emplace(state.IsName("Run"), static_cast<int>(state.NormalizedTime * 3.999f));
  }
  EXPECT_EQ(seen.size(), 8u);
}

TEST_F(SelfMoving, AfterImagesHoldThePoseAndFade) {
  OpenWithDiary(R"(
Ghost:
  active: false
  components: { SkinnedMeshRendererAfterImageInstanceController: { _animator: Ghost }, Animator: )" +
                kStates + R"( }
  children: { Arm: { components: { MeshRenderer: { Materials: [{}, {}] } } } }
Hero:
  components:
    Animator: )" +
                kStates +
                R"(
    SkinnedMeshRendererAfterImageController: { _canCache: true, _afterImageMaterial: { _Color: [1, 0, 0, 0.8] },
      _cacheAnimator: Hero, _cacheTransform: Hero, _template: Ghost }
  children: { Arm: {} }
)");
  const auto ghosts = [] { return engine::FindAllInScenes<SkinnedMeshRendererAfterImageInstanceController>(); };
  engine::Transform& hero = FindObject("Hero")->GetTransform();
  // The template is inactive in the scene text, so it is reached through the roots. Once active it
  // is found among the ghosts too, which is why it is subtracted below.
  FindObject("Hero")->GetScene()->GetRoots()[1]->SetActive(true);
  const int waiting = 1;  // the template itself
  // Run goes back to Stand as soon as Hurry is below 0.5, so the value has to be set before the
  // state is played.
  Get<engine::Animator>("Hero").SetFloat("Hurry", 1);
  Get<engine::Animator>("Hero").Play("Run");
  const auto run = [&](const Vector3& speed, int frames) {
    int most = 0;
    for (int i = 0; i < frames; ++i) {
      hero.Translate(speed / 60);
      Frames(1);
      most = std::max(most, static_cast<int>(ghosts().size()) - waiting);
    }
    return most;
  };
  EXPECT_EQ(run({}, 60), 0);            // stands still
  EXPECT_EQ(run({0.2f, 0, 0}, 60), 0);  // creeps
  EXPECT_EQ(run({0, 9, 0}, 60), 0);     // jumps
  EXPECT_EQ(run({9, 0, 0}, 60), 2);
  run({}, 60);
  ASSERT_EQ(ghosts().size(), 1u);

  // Five runs of 60 frames have brought the 2 second clip about a second into its third round, so
  // the arm is near 40 degrees. The pose is read before the copy is made, while the two must
  // agree.
  const float pose = FindObject("Hero")->GetTransform().FindChild("Arm")->GetEuler().z;
  Get<SkinnedMeshRendererAfterImageController>("Hero").Cache();
  const auto ghost = ghosts().back();
  engine::Time::Scale = 0;
  // Half of the starting alpha of 0.8 is left after 0.25 seconds although time stands still, so
  // fading follows real time and takes about 0.5 seconds. Another 0.2 stays within that, and the
  // 0.1 after it goes beyond.
  Seconds(0.25);
  const engine::Ref<engine::Transform> arm = ghost->GetTransform().FindChild("Arm");
  const auto renderer = arm->Find<engine::MeshRenderer>();
  const engine::Ref<engine::Material> material = renderer->Materials[1];
  // Both slots share one material, so a single change of alpha fades the whole ghost; it has to be
  // gone with the ghost below.
  EXPECT_EQ(renderer->Materials[0], material);
  EXPECT_NEAR(material->GetColor().a, 0.4f, 0.02f);
  EXPECT_NEAR(arm->GetEuler().z, pose, 2);
  EXPECT_GT(pose, 2);
  engine::Time::Scale = 1;
  Seconds(0.2);
  EXPECT_NEAR(arm->GetEuler().z, pose, 2);
  Seconds(0.1);
  EXPECT_FALSE(ghost);
  EXPECT_FALSE(material);

  Get<SkinnedMeshRendererAfterImageController>("Hero").Cache();
  // A ghost whose hero is destroyed must not be left standing: after two frames just the template
  // remains.
  engine::Destroy(FindObject("Hero"));
  Frames(2);
  EXPECT_EQ(ghosts().size(), 1u);
}

}  // namespace
