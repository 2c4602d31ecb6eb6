/*
 * Checks the players that run tweens on an object, and the buttons and blockers that start them
 * from the interface. A player is driven by calls such as PlayForward and Pause, and Told sums up
 * where it stands in one line after some frames have passed. The trigger tests open a panel with a
 * player, an element that starts it and a UIBlockManager, which can keep input away while the
 * panel moves. Events write to the Diary, so a missing, early or repeated one shows in what Take
 * returns.
 */
#include "Engine/Interface/Pointer.h"
#include "Engine/Platform/Input.h"
#include "Tests/Effects/Diary.h"
#include "ZidFramework/Core/Views.h"
#include "ZidFramework/Effects/MotionistControllers.h"

namespace {

using engine::Vector3;

// Where a player stands, as "Between Playing 1.5".
std::string Told(KesMotionistPlayer& player) {
  // Rounding to tenths hides small errors of the steps: 0.98 is told as 1.
  return engine::Join(player.GetLocationState(), " ", player.GetPlaybackState(), player.IsForward() ? "" : " back", " ",
                      engine::Round(player.GetTransform().GetPosition().x * 10) / 10);
}

struct Motionists : EffectPlay {};

TEST_F(Motionists, PlayersKnowWhereTheyStand) {
  const std::string tween = "TweenAnimation: { EndValue: [4, 0, 0], Duration: 2, Ease: Linear";
  // Five setups must behave alike. The plain KesMotionistController gets a tween with its settings
  // spelled out, the others get a bare one.
  for (const std::string& components :
       {"KesMotionistControllerTween: {}, " + tween + " }",
        "KesMotionistControllerTween: { PrepareLocation: BeforeFirstFrame }, " + tween + " }",
        "KesMotionistControllerSequence: {}, " + tween + " }",
        "KesMotionistControllerTweenStandalone: {}, " + tween + " }",
        "KesMotionistController: {}, " + tween +
            ", AutoPlay: false, AutoKill: false, HasOnComplete: true, HasOnRewind: true }"}) {
    SCOPED_TRACE(components);
    engine::World::Get().Reset();
    OpenWithDiary("It: { components: { " + components + " } }");
    auto& player = Get<KesMotionistPlayer>("It");
    const auto after = [&](auto action, float seconds = 0) {
      (player.*action)();
      // Steps of 0.125 seconds add up without rounding errors: half a second is 4 frames and moves
      // the linear tween by 1.
      Frames(static_cast<int>(seconds * 8), 0.125f);
      return Told(player);
    };
    using P = KesMotionistPlayer;
    // Only errors from the calls below are to be counted, not what opening the scene has logged.
    Logged.Lines.clear();
    EXPECT_EQ(after(&P::Pause), "Start NotPlaying 0");
    EXPECT_EQ(after(&P::Resume), "Start NotPlaying 0");
    EXPECT_EQ(after(&P::ReverseDirection), "Start NotPlaying 0");
    // Before the first play there is nothing to pause, resume or turn, so each of the three calls
    // logs one error and changes nothing.
    EXPECT_EQ(Logged.Count(engine::LogLevel::Error), 3);
    EXPECT_EQ(after(&P::PlayForward, 0.5f), "Between Playing 1");
    EXPECT_EQ(after(&P::Pause, 1), "Between Paused 1");
    // Turning does not end a pause: the direction changes and the place stays.
    EXPECT_EQ(after(&P::ReverseDirection, 1), "Between Paused back 1");
    // It was going back, so this turns it forward again and ends the pause.
    EXPECT_EQ(after(&P::ReverseAnyStateAndPlay), "Between Playing 1");
    Frames(16, 0.125f);
    EXPECT_EQ(Told(player), "End NotPlaying 4");
    EXPECT_EQ(after(&P::ReverseAnyStateAndPlay), "Between Playing back 4");
    Frames(4, 0.125f);
    EXPECT_EQ(Told(player), "Between Playing back 3");
    Frames(16, 0.125f);
    EXPECT_EQ(Told(player), "Start NotPlaying back 0");
    // Jumping to an end leaves the direction as it was, hence still back.
    EXPECT_EQ(after(&P::SetToEnd), "End NotPlaying back 4");
    EXPECT_EQ(after(&P::SetToStart), "Start NotPlaying back 0");
    // From the start there is no way back, so it first jumps to the end.
    EXPECT_EQ(after(&P::PlayBackward), "Between Playing back 4");
    EXPECT_EQ(Logged.Count(engine::LogLevel::Error), 3);
  }
  OpenWithDiary("Lost: { components: { KesMotionistController: {} } }");
  EXPECT_TRUE(Logged.Has("No MyMotionistAnimation assigned on this object \"Lost\""));
}

TEST_F(Motionists, SequencesPlayTogetherOrInTurnAndTellOnce) {
  for (const char* type : {"Append", "Join"}) {
    engine::World::Get().Reset();
    OpenWithDiary(engine::Join("It:\n  components:\n    - KesMotionistControllerSequence: { SequenceType: ", type, R"( }
    - TweenAnimation: { EndValue: [4, 0, 0], Duration: 1 }
    - TweenAnimation: { Kind: Scale, EndValue: [2, 2, 2], Duration: 1 }
)"));
    auto& sequence = Get<KesMotionistControllerSequence>("It");
    int completions = 0;
    sequence.SetOnComplete([&] { ++completions; });
    sequence.PlayForward();
    Seconds(0.5);
    // Half a second in, only a joined scale has begun; an appended one still waits for the move.
    EXPECT_EQ(At("It").GetLocalScale().x > 1, type[0] == 'J');
    Seconds(0.6);
    // After 1.1 seconds the joined pair is done, while the appended one needs 2. The comparison
    // serves as the count, 1 or 0.
    EXPECT_EQ(completions, type[0] == 'J');
    Seconds(1);
    EXPECT_EQ(completions, 1);
    EXPECT_EQ(At("It").GetLocalScale().x, 2);
    sequence.SetToStart();
    sequence.SetToEnd();
    // Reaching the end by a jump is not a completion, so the count stays.
    EXPECT_EQ(completions, 1);
  }
}

TEST_F(Motionists, PanelsSlideByTheSizeOfTheirCanvas) {
  OpenWithDiary(R"(
Screen:
  components: { Canvas: {} }
  children:
    Panel:
      components:
        Rectangle: {}
        KesMotionistControllerTween: { PreprocessorList: Panel }
        TweenAnimation: { Kind: MoveRectangle, Duration: 1 }
        KesMotionistPreprocessorCanvasSize: { MotionistAnimation: Panel, SetWidth: false }
)");
  // The height of the canvas is filled in already on opening; the width stays 0 because SetWidth
  // is off.
  EXPECT_EQ(Get<engine::TweenAnimation>("Panel").EndValue, Vector3(0, 1280, 0));
}

struct MotionistTriggers : Motionists {
  void OpenPanel(const std::string& trigger) {
    OpenWithDiary(R"(
UIBlockManager: { components: { UIBlockManager: { BlockCanvas: Blocker } } }
Blocker: { components: { Canvas: {} } }
Screen: { components: { Canvas: {} }, children: { Button: { components: { Image: {}, )" +
                  trigger + R"( } } } }
Panel: { components: { KesMotionistControllerTween: {}, TweenAnimation: { EndValue: [4, 0, 0], Duration: 1 } } }
)");
    Frames(1);
  }
  // The button lies in the middle of the screen.
  void Press() {
    // Down and up each get a frame of their own, so that the interface sees both.
    engine::Input::Down(0, 360, 640);
    Frames(1);
    engine::Input::Up(0, 360, 640);
    Frames(1);
  }
  bool IsBlocked() { return UIBlockManager::Instance->IsActive(); }
};

// Left open at the end, so a test can add fields before it closes the brace.
const std::string kButton =
    "KesMotionistButtonDown: { KesMotionistController: Panel, OnPointerDownEventStarted: { "
    "target: Diary, call: Write, with: started }, OnPointerDownEventCompleted: { target: Diary, "
    "call: Write, with: completed }";

TEST_F(MotionistTriggers, AButtonPlaysAndASecondPressStops) {
  OpenPanel(kButton + " }");
  Press();
  EXPECT_FALSE(IsBlocked());
  Seconds(0.5);
  Press();
  // The second press puts the panel back to its start; it is neither a new start nor a completion.
  EXPECT_EQ(Take(), "started");
  EXPECT_EQ(Told(Get<KesMotionistPlayer>("Panel")), "Start NotPlaying 0");
  Seconds(1.1);
  // Longer than the whole tween: the stopped run must not report completion late.
  EXPECT_EQ(Take(), "");
  Press();
  Seconds(1.1);
  EXPECT_EQ(Take(), "started completed");
}

TEST_F(MotionistTriggers, OneThatCantBeStoppedBlocksTheInterface) {
  OpenPanel(kButton + ", IsStoppableOnClickWhileProcessing: false }");
  auto& button = Get<KesMotionistButtonDown>("Button");
  Press();
  EXPECT_TRUE(IsBlocked());
  // Called directly, past the blocked interface: the button itself must also refuse while it is
  // playing.
  button.OnPointerDown({});
  EXPECT_EQ(Take(), "started");
  Seconds(1.1);
  EXPECT_EQ(Take(), "completed");
  EXPECT_FALSE(IsBlocked());

  // Gone with its screen, it must not leave the player locked out.
  button.OnPointerDown({});
  EXPECT_TRUE(IsBlocked());
  engine::FindObject("Screen")->SetActive(false);
  EXPECT_FALSE(IsBlocked());
}

TEST_F(MotionistTriggers, TheInterfaceIsBlockedUntilAControllerIsDone) {
  OpenPanel(
      "KesMotionistBlockController: { KesMotionistController: Panel, OnComplete: { target: Diary, call: Write, "
      "with: done } }");
  auto& trigger = Get<KesMotionistBlockController>("Button");
  trigger.Execute();
  Seconds(0.5);
  trigger.Execute();
  Seconds(0.7);
  // 1.2 seconds after the first call but 0.7 after the second, which began the run anew.
  EXPECT_TRUE(IsBlocked());
  Seconds(0.5);
  EXPECT_FALSE(IsBlocked());
  // Two calls, but one completion: the interrupted run tells nothing.
  EXPECT_EQ(Take(), "done");

  // Played once more as soon as it is done.
  int runs = 0;
  trigger.OnComplete.AddListener([&] {
    if (++runs < 2) trigger.Execute();
  });
  trigger.Execute();
  Seconds(1.5);
  EXPECT_EQ(runs, 1);
  // The listener started a second run from within the completion of the first; ending the first
  // must not lift the block of the second.
  EXPECT_TRUE(IsBlocked());
  Seconds(1);
  EXPECT_EQ(runs, 2);
  EXPECT_FALSE(IsBlocked());

  trigger.Execute();
  engine::Destroy(engine::FindObject("Screen"));
  Frames(1);
  // Destroyed in the middle of a run, the trigger can no longer wait for its end and must release
  // the block on leaving.
  EXPECT_FALSE(IsBlocked());
}

}  // namespace
