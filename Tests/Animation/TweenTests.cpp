/*
 * Runs tweens for known stretches of time and checks both the values they write and the calls they
 * make. Stone makes a fresh object to move, Half steps exactly half a second, and Note returns a
 * callback that appends a word to Said, so one string shows which calls came, how often and in
 * what order. A tween is built by chaining options onto the call that starts it, and the frames
 * that follow drive it. The later tests put tweens into sequences, play them back and forth, and
 * aim them at bodies, materials, interface parts and components described in scene text.
 */
#include <vector>

#include "Engine/Animation/TweenAnimation.h"
#include "Engine/Animation/TweenTargets.h"
#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Graphic.h"
#include "Engine/Interface/Rectangle.h"
#include "Engine/Interface/Widgets.h"
#include "Engine/Math/Curve.h"
#include "Engine/Physics/Rigidbody.h"
#include "Engine/Rendering/Light.h"
#include "Engine/Rendering/Material.h"
#include "Engine/Scene/Scene.h"
#include "Tests/Play.h"

using namespace engine;

namespace {

class TweenTest : public Play {
 protected:
  Ref<Transform> Stone(const char* name = "Stone") { return &NewObject(name)->GetTransform(); }
  // 0.125 has an exact binary form, so four frames add up to 0.5 without rounding and a tween can
  // be caught precisely at its middle or end.
  void Half() { Frames(4, 0.125f); }  // exactly half a second
  Callback<> Note(const char* text) {
    // The callback keeps the fixture and the bare text pointer, so pass string literals, which
    // outlive the tween.
    return [this, text] { Said += text; };
  }
  static float X(const Ref<Transform>& transform) { return transform->GetPosition().x; }
  std::string Said;
};

TEST_F(TweenTest, MovesEvenlyFromWhereItStartsAndTellsOnce) {
  const Ref<Transform> stone = Stone();
  const Tween tween = MoveTo(stone, Vector3{5, 0, 0}, 1).Ease(Ease::Linear).OnComplete(Note("done "));
  stone->SetPosition({1, 0, 0});  // in the same frame: the start is read after this
  // Halfway from 1 to 5 is 3; a start read when the tween was made would be 0 and give 2.5.
  Half();
  EXPECT_FLOAT_EQ(X(stone), 3);
  EXPECT_TRUE(tween.IsPlaying());
  Half();
  EXPECT_EQ(X(stone), 5);
  // Running on past the end shows that the completion is not told again. The finished tween is
  // gone, so the handle is false, yet it still knows that it was completed.
  Half();
  EXPECT_EQ(Said, "done ");
  EXPECT_FALSE(tween);
  EXPECT_TRUE(tween.IsComplete());
}

TEST_F(TweenTest, EveryTransformTweenArrives) {
  struct Case {
    const char* name;
    // Plain function pointers suffice because the lambdas below capture nothing.
    Tween (*start)(const Ref<Transform>&);
    Vector3 position, euler, scale;
  };
  const Vector3 at{1, 2, 3};
  const Case cases[] = {
      {"move",
       [](const Ref<Transform>& t) {
         return MoveTo(t, {4, 5, 6}, 1);
       },
       {4, 5, 6},
       {},
       {1, 1, 1}},
      {"move along", [](const Ref<Transform>& t) { return MoveTo(t, Axis::Y, 9, 1); }, {1, 9, 3}, {}, {1, 1, 1}},
      {"move by",
       [](const Ref<Transform>& t) {
         return MoveBy(t, {1, 0, 0}, 1);
       },
       {2, 2, 3},
       {},
       {1, 1, 1}},
      {"jump",
       [](const Ref<Transform>& t) {
         return JumpTo(t, {3, 2, 3}, 4, 2, 1);
       },
       {3, 2, 3},
       {},
       {1, 1, 1}},
      {"rotate",
       [](const Ref<Transform>& t) {
         return RotateTo(t, {0, 90, 0}, 1);
       },
       at,
       {0, 90, 0},
       {1, 1, 1}},
      {"turn on",
       [](const Ref<Transform>& t) {
         // 450 degrees is a full turn and a quarter, so it comes to rest at 90.
         return RotateBy(t, {0, 450, 0}, 1);
       },
       at,
       {0, 90, 0},
       {1, 1, 1}},
      {"scale", [](const Ref<Transform>& t) { return ScaleTo(t, 3, 1); }, at, {}, {3, 3, 3}},
      {"scale along", [](const Ref<Transform>& t) { return ScaleTo(t, Axis::Z, 3, 1); }, at, {}, {1, 1, 3}},
      {"punch",
       [](const Ref<Transform>& t) {
         return PunchScale(t, {1, 1, 1}, 1);
       },
       at,
       {},
       {1, 1, 1}},
  };
  for (const Case& test : cases) {
    const Ref<Transform> stone = Stone();
    stone->SetPosition(at);
    test.start(stone);
    // Two seconds for tweens of one second, so rounding in the frame times cannot leave one short
    // of its end.
    Frames(20, 0.1f);
    EXPECT_TRUE(IsNear(stone->GetPosition(), test.position)) << test.name;
    // Rotations are compared by the angle between them, since different Euler angles can describe
    // the same rotation.
    EXPECT_LT(Angle(stone->GetRotation(), Quaternion::Euler(test.euler)), 0.01f) << test.name;
    EXPECT_TRUE(IsNear(stone->GetLocalScale(), test.scale)) << test.name;
  }
}

TEST_F(TweenTest, TurnsTheShortWayUnlessToldHowFar) {
  const Ref<Transform> stone = Stone(), wheel = Stone();
  // The short way to 270 is 90 degrees backwards, so halfway is -45, read as 315. RotateBy takes
  // the full 270 forwards and is at 135.
  RotateTo(stone, {0, 270, 0}, 1).Ease(Ease::Linear);
  RotateBy(wheel, {0, 270, 0}, 1).Ease(Ease::Linear);
  Half();
  EXPECT_NEAR(stone->GetEuler().y, 315, 0.01f);
  EXPECT_NEAR(wheel->GetEuler().y, 135, 0.01f);
}

TEST_F(TweenTest, PunchReachesItsWayAndSwingsBack) {
  const Ref<Transform> stone = Stone();
  PunchPosition(stone, {2, 0, 0}, 1, 4, 0.5f);
  float highest = 0, lowest = 0;
  for (int i = 0; i < 100; ++i) {
    // Small steps are needed to catch the peak, and the tolerance of 0.1 allows for it falling
    // between two frames.
    Frames(1, 0.01f);
    highest = std::max(highest, X(stone));
    lowest = std::min(lowest, X(stone));
  }
  EXPECT_NEAR(highest, 2, 0.1f);
  EXPECT_LT(lowest, -0.3f);
  // The swing back stays within half of the way out, 0.5 x 2 = 1, with a little room for rounding.
  EXPECT_GT(lowest, -1.01f);
}

TEST_F(TweenTest, SeveralWorkOnOneTargetSideBySide) {
  const Ref<Transform> stone = Stone();
  MoveTo(stone, Axis::X, 4, 1);
  MoveTo(stone, Axis::Y, 6, 1);
  // The two relative moves share the z axis, so each must add its own change instead of writing a
  // position: 1 + 2 = 3. The moves along x and y must leave the other axes alone.
  MoveBy(stone, {0, 0, 1}, 1);
  MoveBy(stone, {0, 0, 2}, 0.5f);
  Frames(12, 0.1f);
  EXPECT_TRUE(IsNear(stone->GetPosition(), {4, 6, 3}));
}

TEST_F(TweenTest, EasingsBeginAtZeroAndEndAtOne) {
  // The cases come from the enum's own names, so a newly named easing is checked without touching
  // this test.
  for (const auto& [name, value] : NamesOf<Ease>().entries) {
    const Ease ease = static_cast<Ease>(value);
    EXPECT_NEAR(Evaluate(ease, 0.0001f), 0, 0.02f) << name;
    EXPECT_NEAR(Evaluate(ease, 0.9999f), 1, 0.02f) << name;
    // Neighbouring samples may differ by 0.05 at most, which finds a jump in the middle that the
    // checks at both ends would miss.
    for (float t = 0; t < 0.999f; t += 0.001f)
      EXPECT_NEAR(Evaluate(ease, t), Evaluate(ease, t + 0.001f), 0.05f) << name << " leaps at " << t;
  }
  EXPECT_FLOAT_EQ(Evaluate(Ease::InQuad, 0.5f), 0.25f);
  EXPECT_FLOAT_EQ(Evaluate(Ease::OutCubic, 0.5f), 0.875f);
  EXPECT_GT(Evaluate(Ease::OutBack, 0.7f), 1);

  const Ref<Transform> stone = Stone();
  // A curve need not end at one: it gives 1 at half time, so x is 10, and 0.3 at the end, so the
  // tween finishes at 3 and not at its target.
  MoveTo(stone, Axis::X, 10, 1).Ease(Curve({{0, 0}, {0.5f, 1}, {1, 0.3f}}));
  Half();
  EXPECT_FLOAT_EQ(X(stone), 10);
  Half();
  EXPECT_FLOAT_EQ(X(stone), 3);
}

TEST_F(TweenTest, LoopsAndDelays) {
  const Ref<Transform> stone = Stone(), ball = Stone(), bell = Stone();
  MoveTo(stone, Axis::X, 8, 1).Ease(Ease::Linear).Loops(2).OnComplete(Note("stone "));
  MoveTo(ball, Axis::X, 8, 1).Ease(Ease::Linear).ThereAndBack().OnComplete(Note("ball "));
  MoveTo(bell, Axis::X, 8, 1).Ease(Ease::Linear).Delay(1);
  Half();
  EXPECT_FLOAT_EQ(X(ball), 4);
  // This happens during the delay. The start is read when the delay is over, so the bell goes from
  // 4 to 8 and stands at 5 after a quarter.
  bell->SetPosition({4, 0, 0});
  Half();
  // At 1.25 s the stone is a quarter into its second run from 0, at 2, while the ball is a quarter
  // of the way back from 8, at 6.
  Frames(2, 0.125f);
  EXPECT_FLOAT_EQ(X(stone), 2);
  EXPECT_FLOAT_EQ(X(ball), 6);
  EXPECT_FLOAT_EQ(X(bell), 5);
  Frames(6, 0.125f);
  EXPECT_EQ(X(stone), 8);
  EXPECT_EQ(X(ball), 0);
  // Each word appears once, so completion is told after the last loop and not after every one.
  EXPECT_EQ(Said, "stone ball ");
}

TEST_F(TweenTest, FollowsGameTimeUnlessToldOtherwise) {
  const Ref<Transform> stone = Stone(), menu = Stone();
  MoveTo(stone, Axis::X, 8, 1).Ease(Ease::Linear);
  MoveTo(menu, Axis::X, 8, 1).Ease(Ease::Linear).Unscaled();
  Time::Scale = 0;
  Half();
  EXPECT_EQ(X(stone), 0);
  EXPECT_FLOAT_EQ(X(menu), 4);
  // The scale is shared by everything that follows game time, so it is put back before the test
  // ends.
  Time::Scale = 1;
}

TEST_F(TweenTest, ValuesThroughGettersSettersAndFields) {
  struct Lamp : Object {
    float Power = 1;
    int Stage = 0;
    Color Glow = Color::Black;
    float GetPower() const { return Power; }
    // Storing the negative exposes repeated reads: a tween that called the getter on every frame
    // would start again from the flipped value. Read once, halfway from 1 to 3 is 2, stored as -2.
    void SetPower(float power) { Power = -power; }
    const Type& GetType() const override { return Component::Describe(); }
  };
  const Ref<Lamp> lamp = Make<Lamp>();
  int taps = 10;
  TweenValue(lamp, &Lamp::GetPower, &Lamp::SetPower, 3, 1).Ease(Ease::Linear);
  TweenValue(lamp, &Lamp::Glow, Color::White, 1).Ease(Ease::Linear);
  TweenValue(lamp, &Lamp::Stage, 5, 1).Ease(Ease::Linear);
  TweenValue(
      lamp, [&] { return taps; }, [&](int value) { taps = value; }, 0, 1)
      .Ease(Ease::Linear);
  Half();
  EXPECT_FLOAT_EQ(lamp->Power, -2);  // read once, when it starts
  EXPECT_EQ(lamp->Glow, Color(0.5f, 0.5f, 0.5f));
  // Halfway from 0 to 5 is 2.5, which an int field receives as 2.
  EXPECT_EQ(lamp->Stage, 2);
  EXPECT_EQ(taps, 5);
}

TEST_F(TweenTest, KillLeavesValuesAndCompleteJumpsToTheEnd) {
  const Ref<Transform> stone = Stone(), ball = Stone();
  const Tween killed = MoveTo(stone, Axis::X, 8, 1).Ease(Ease::Linear).OnComplete(Note("killed "));
  const Tween completed = MoveTo(ball, Axis::X, 8, 1).OnComplete(Note("completed "));
  Half();
  // Kill keeps the value reached, 4, and tells nothing. Complete jumps to 8 and tells once, even
  // when called twice.
  killed.Kill();
  completed.Complete();
  completed.Complete();
  Half();
  EXPECT_FLOAT_EQ(X(stone), 4);
  EXPECT_EQ(X(ball), 8);
  EXPECT_EQ(Said, "completed ");

  MoveTo(stone, Axis::X, 5, 1);
  MoveTo(stone, Axis::Y, 5, 1);
  MoveTo(ball, Axis::Y, 5, 1);
  EXPECT_TRUE(IsTweening(stone));
  // No frame has run since these tweens were made, so completing must also work for one that has
  // not begun, and reach every tween of the target.
  CompleteTweensOf(stone);
  KillTweensOf(ball);
  EXPECT_FALSE(IsTweening(stone) || IsTweening(ball));
  Half();
  EXPECT_TRUE(IsNear(stone->GetPosition(), {5, 5, 0}));
  EXPECT_EQ(ball->GetPosition().y, 0);
  Tween().Kill();  // none is harmless
}

TEST_F(TweenTest, EndsSilentlyWithItsTarget) {
  const Ref<Transform> stone = Stone(), ball = Stone();
  MoveTo(stone, Axis::X, 8, 1).OnComplete(Note("stone "));
  // This sequence moves nothing but the stone, so it ends with it, and neither its Call nor its
  // completion may be heard.
  NewSequence().Append(MoveTo(stone, Axis::Y, 8, 0.5f)).Call(Note("own ")).OnComplete(Note("own end "));
  NewSequence()
      .Append(MoveTo(stone, Axis::Z, 8, 0.5f).OnComplete(Note("step ")))
      .Append(MoveTo(ball, Axis::X, 8, 0.5f))
      .OnComplete(Note("shared end "));
  // The target here is the ball, which lives on, while the setter reaches for the destroyed stone.
  // The tween has to end without telling its completion and without a line in the log.
  TweenValue(
      ball, [&] { return 0.0f; },
      [&](float x) {
        stone->SetPosition({x, 0, 0});
      },
      1, 1)
      .OnComplete(Note("other "));
  // The tweens get two frames to begin, so the stone is destroyed while they are under way.
  Frames(2);
  Destroy(&stone->GetObject());
  Frames(20, 0.1f);
  EXPECT_EQ(Said, "shared end ");
  EXPECT_EQ(X(ball), 8);
  EXPECT_EQ(Logged.Lines.size(), 0u);
}

TEST_F(TweenTest, AFailingCallIsLoggedAndTheOthersGoOn) {
  // With a duration of zero both tweens complete at once, and the exception from the first must
  // not keep the second from being told.
  MoveTo(Stone(), Axis::X, 8, 0).OnComplete([] { throw std::runtime_error("no luck"); });
  MoveTo(Stone(), Axis::X, 8, 0).OnComplete(Note("next"));
  Frames(2);
  EXPECT_TRUE(Logged.Has("no luck"));
  EXPECT_EQ(Said, "next");
}

// ----------------------------------------------------------------------------------------------------------- sequences

TEST_F(TweenTest, SequenceRunsStepsInTheirOrderFromWhereThingsStandThen) {
  const Ref<Transform> stone = Stone();
  // On the time line x moves until 0.5, with y beside it until 0.25. The wait lasts until 0.75,
  // where the call comes; then the inner sequence adds 1 until 1.0 and returns x to 0 at 1.5.
  NewSequence()
      .Append(MoveTo(stone, Axis::X, 4, 0.5f).Ease(Ease::Linear).OnComplete(Note("there ")))
      .Join(MoveTo(stone, Axis::Y, 2, 0.25f))
      .Wait(0.25f)
      .Call(Note("waited "))
      .Append(NewSequence().Append(MoveBy(stone, {1, 0, 0}, 0.25f)).Append(MoveLocalTo(stone, Axis::X, 0, 0.5f)))
      .OnComplete(Note("end"));
  Frames(2, 0.125f);
  EXPECT_TRUE(IsNear(stone->GetPosition(), {2, 2, 0}));
  Half();
  EXPECT_EQ(Said, "there waited ");
  EXPECT_FLOAT_EQ(X(stone), 4);
  // The relative move takes its start when its turn comes, so it leads from 4 to 5 and not from 0
  // to 1.
  Frames(2, 0.125f);
  EXPECT_FLOAT_EQ(X(stone), 5);
  Half();
  EXPECT_EQ(X(stone), 0);
  EXPECT_EQ(Said, "there waited end");
}

TEST_F(TweenTest, ALongFrameLeavesNothingOut) {
  const Ref<Transform> stone = Stone();
  const Tween tween = NewSequence()
                          .Call(Note("a"))
                          .Append(MoveTo(stone, Axis::X, 4, 0.05f).OnComplete(Note("b")))
                          .Call(Note("c"))
                          .Append(MoveTo(stone, Axis::X, 6, 0.05f))
                          .Loops(3);
  Frames(1, 0.05f);
  // One round lasts 0.1 s, so this single frame runs past the rest of all three. Every call must
  // still come, in order and once per round.
  Frames(1, 0.33f);
  EXPECT_EQ(Said, "abcabcabc");
  EXPECT_EQ(X(stone), 6);
  EXPECT_FALSE(tween);
}

TEST_F(TweenTest, CompletingASequence) {
  for (const bool withInnerCalls : {false, true}) {
    Said.clear();
    const Ref<Transform> stone = Stone();
    const Tween tween = NewSequence()
                            .Call(Note("early "))
                            .Append(MoveTo(stone, Axis::X, 4, 1).OnComplete(Note("step ")))
                            .Call(Note("late "))
                            .OnComplete(Note("end"));
    // A few frames let the first call happen while the move is still under way, so completing must
    // not tell "early" again.
    Frames(3);
    // With false the calls inside the sequence are skipped, though the values still go to their
    // end; the sequence's own completion is told either way.
    tween.Complete(withInnerCalls);
    EXPECT_EQ(X(stone), 4);
    EXPECT_EQ(Said, withInnerCalls ? "early step late end" : "early end");
  }
}

TEST_F(TweenTest, CompletedFromItsOwnLastCallNothingIsToldTwice) {
  // Declared before it is filled because the call inside the sequence refers to the handle by
  // reference.
  Tween tween;
  tween = NewSequence()
              .Wait(0.1f)
              .Call([&] {
                Said += "last ";
                // This completes the sequence from within its own last step. Asking for the inner
                // calls must not run this one again, and the end must be told once.
                tween.Complete(true);
              })
              .OnComplete(Note("end"));
  Seconds(0.5);
  EXPECT_EQ(Said, "last end");
}

TEST_F(TweenTest, OfSeveralTargetsOnlyTheKilledOneStops) {
  const Ref<Transform> stone = Stone(), ball = Stone();
  NewSequence().Append(MoveTo(stone, Axis::X, 4, 0.5f)).Join(MoveTo(ball, Axis::X, 4, 0.5f)).OnComplete(Note("end"));
  // Just the stone's step is removed, before it has moved. The sequence keeps its other step and
  // still completes.
  KillTweensOf(stone);
  Seconds(1);
  EXPECT_EQ(X(stone), 0);
  EXPECT_EQ(X(ball), 4);
  EXPECT_EQ(Said, "end");
}

// ------------------------------------------------------------------------------------------------------------- playing

TEST_F(TweenTest, CanBePlayedLikeATape) {
  // The same script runs for a single tween and for one wrapped in a sequence, since both must
  // answer the controls alike.
  for (const bool isSequence : {false, true}) {
    Said.clear();
    const Ref<Transform> stone = Stone();
    Tween tween = MoveTo(stone, Axis::X, 8, 1).Ease(Ease::Linear);
    if (isSequence) tween = NewSequence().Append(tween);
    // KeepAlive is what lets the handle be played again after the end; without it a finished tween
    // is gone.
    tween.KeepAlive().OnComplete(Note("end ")).OnRewind(Note("start ")).Pause();
    Half();
    EXPECT_EQ(X(stone), 0);
    tween.Restart();
    Half();
    // From 0.5 s it runs back for 0.25 s, so x falls from 4 to 2.
    tween.Flip();
    Frames(2, 0.125f);
    EXPECT_FLOAT_EQ(X(stone), 2);
    tween.Pause();
    Half();
    EXPECT_FLOAT_EQ(X(stone), 2);
    tween.Flip();
    tween.Play();
    // From 0.25 s, the 0.75 s of these six frames lead exactly to the end.
    Frames(6, 0.125f);
    EXPECT_EQ(Said, "end ");
    EXPECT_TRUE(tween && !tween.IsPlaying());

    tween.PlayBackwards();
    Frames(8, 0.125f);
    EXPECT_EQ(X(stone), 0);
    EXPECT_EQ(Said, "end start ");
    // Jumping to either end tells the same calls as playing there, so Complete adds "end" and
    // Rewind adds "start".
    tween.Complete();
    EXPECT_EQ(X(stone), 8);
    tween.Rewind();
    EXPECT_EQ(X(stone), 0);
    EXPECT_EQ(Said, "end start end start ");
    // It already stands at the start, so nothing is rewound and "start" is not told again.
    tween.Restart();
    EXPECT_EQ(Said, "end start end start ");
    Frames(10, 0.125f);
    EXPECT_EQ(X(stone), 8);
  }
}

TEST_F(TweenTest, ACompletionCallMayStartTheNextLegForEver) {
  const Ref<Transform> stone = Stone();
  int legs = 0;
  struct Patrol {
    static void Go(const Ref<Transform>& stone, int& legs) {
      // The target alternates between 1 and 0 with the count of legs. The count is captured by
      // reference, so it has to outlive the chain, which the test ends by destroying the stone.
      MoveTo(stone, Axis::X, static_cast<float>(++legs % 2), 0.1f).OnComplete([stone, &legs] { Go(stone, legs); });
    }
  };
  Patrol::Go(stone, legs);
  Seconds(2);
  // Two seconds hold at most about 20 legs of 0.1 s; the lower bound allows for time lost between
  // one leg and the next.
  EXPECT_GT(legs, 14);
  Destroy(&stone->GetObject());
  const int before = legs;
  Seconds(1);
  EXPECT_EQ(legs, before);
}

// ------------------------------------------------------------------------------------------------------- other targets

TEST_F(TweenTest, BodiesMaterialsAndInterfacesArrive) {
  Open(R"(
Crate: { components: { Rigidbody: { IsKinematic: true } } }
Screen:
  components: { Canvas: }
  children:
    Panel: { components: { Rectangle: { Anchor: Center }, CanvasGroup: , Image: , Slider: } }
)");
  const Ref<SceneObject> panel = FindObject("Panel");
  const Ref<Rigidbody> crate = FindInScenes<Rigidbody>();
  const Ref<Material> paint = Make<Material>();
  const Ref<Rectangle> place = panel->Find<Rectangle>();
  const Ref<Image> image = panel->Find<Image>();
  MoveTo(crate, Axis::Y, 3, 0.5f);
  RotateTo(crate, {0, 90, 0}, 0.5f);
  ColorTo(paint, Color::Red, 0.5f);
  FloatTo(paint, "_Fill", 0.7f, 0.5f);
  MoveTo(place, {30, 40}, 0.5f);
  SizeTo(place, {200, 100}, 0.5f);
  ColorTo(image, Color::Blue, 0.5f);
  FillTo(image, 0.25f, 0.5f);
  FadeTo(panel->Find<CanvasGroup>(), 0, 0.5f);
  ValueTo(panel->Find<Slider>(), 0.5f, 0.5f);
  // Twice the duration, so each tween has set its end value, which is why several checks below can
  // ask for exact equality.
  Seconds(1);
  EXPECT_TRUE(IsNear(crate->GetTransform().GetPosition(), {0, 3, 0}));
  EXPECT_NEAR(crate->GetTransform().GetEuler().y, 90, 0.1f);
  EXPECT_EQ(paint->GetColor(), Color::Red);
  EXPECT_EQ(paint->GetFloat("_Fill"), 0.7f);
  EXPECT_TRUE(IsNear(place->GetPosition(), {30, 40}));
  EXPECT_TRUE(IsNear(place->GetSize(), {200, 100}));
  EXPECT_EQ(image->Color, Color::Blue);
  EXPECT_EQ(image->FillAmount, 0.25f);
  EXPECT_EQ(panel->Find<CanvasGroup>()->Alpha, 0);
  EXPECT_EQ(panel->Find<Slider>()->GetValue(), 0.5f);
}

TEST_F(TweenTest, DesignersDescribeTweensThatCodeMayReplay) {
  Open(R"(
Lamp:
  components: { Light: { enabled: false } }
Door:
  components:
    TweenAnimation:
      Kind: Move
      EndValue: [0, 4, 0]
      Duration: 0.5
      Ease: Linear
      AutoKill: false
      HasOnComplete: true
      OnComplete: { target: Lamp, call: Light.SetIntensity, with: 7 }
      OnRewind: { target: Lamp, call: Light.SetIntensity, with: 9 }
Window: { components: { TweenAnimation: { EndValue: [1, 0, 0], IsRelative: true, AutoPlay: false } } }
)");
  const Ref<TweenAnimation> door = FindObject("Door")->Find<TweenAnimation>();
  const Ref<TweenAnimation> window = FindObject("Window")->Find<TweenAnimation>();
  const Ref<Light> lamp = FindObject("Lamp")->Find<Light>();
  // One extra frame lets the animation start, so that the half second after it surely covers the
  // whole duration of 0.5.
  Frames(1);
  Half();
  EXPECT_TRUE(IsNear(door->GetTransform().GetPosition(), {0, 4, 0}));
  EXPECT_EQ(lamp->Intensity, 7);
  // Neither call would set 1, so a rewind call that came by mistake would show as 9.
  lamp->Intensity = 1;
  // Going back works because AutoKill is off in the scene text and the finished tween was kept.
  door->PlayBackwards();
  Half();
  EXPECT_TRUE(IsNear(door->GetTransform().GetPosition(), {0, 0, 0}));
  EXPECT_EQ(lamp->Intensity, 1);  // HasOnRewind is off
  EXPECT_EQ(X(&window->GetTransform()), 0);
  // BuildTween gives tweens for a sequence even where AutoPlay is off. The door moves from 0 to 4
  // again, and then the window goes 1 on from where it stands.
  NewSequence().Append(door->BuildTween()).Append(window->BuildTween());
  Seconds(2);
  EXPECT_TRUE(IsNear(door->GetTransform().GetPosition(), {0, 4, 0}));
  EXPECT_FLOAT_EQ(X(&window->GetTransform()), 1);
}

}  // namespace
