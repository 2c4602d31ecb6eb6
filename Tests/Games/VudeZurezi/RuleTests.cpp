/*
 * Checks when a tap keeps the rope whole and when it breaks it, using two scene objects as signs:
 * "Tap Now" exists while a tap is wanted, "Rope Root" once the rope is broken. Further tests cover
 * the lesson, the pause, the path of the yoyo and its fall after a failure.
 */
#include "Engine/Interface/Canvas.h"
#include "Games/VudeZurezi/VudeZureziLvlController.h"
#include "Tests/Games/Match.h"
#include "ZidFramework/Core/GameplayManager.h"

using namespace engine;

namespace {

struct VudeZureziRules : Match {
  void Begin() {
    Launch(2);
    GetIntoPlay();
  }
  void AwaitWindow() {
    Someone->WaitUntil([] { return !!FindObject("Tap Now"); });
  }
  static bool IsBroken() { return !!FindObject("Rope Root"); }
};

TEST_F(VudeZureziRules, AWindowWantsExactlyOneTap) {
  // No tap misses the window and a second tap is one too many, so both 0 and 2 must break the
  // rope.
  for (const int taps : {0, 1, 2}) {
    Begin();
    AwaitWindow();
    for (int tap = 0; tap < taps; ++tap) Someone->Tap();
    Someone->Wait(0.9f);
    EXPECT_EQ(IsBroken(), taps != 1) << taps << " taps";
  }
}

TEST_F(VudeZureziRules, AnEarlyTapBreaksTheRopeButNotTheNextLevel) {
  Begin();
  Someone->Wait(0.2f);
  Someone->Tap();
  ASSERT_TRUE(IsBroken());
  GameplayManager::Instance->GoToMenu();
  GetIntoPlay();
  EXPECT_TRUE(PlayLevel(&Player::Win) == Ending::Won);
}

TEST_F(VudeZureziRules, ATapBeforeTheWindowLeavesNoRing) {
  Begin();
  // Fetched before the tap, so the last check sees this same ring even after the rope has broken.
  const Ref<Canvas> ring = FindObject("Lead In")->Find<Canvas>();
  Someone->WaitUntil([&] { return ring->IsEnabled(); });
  Someone->Tap();
  ASSERT_TRUE(IsBroken());
  EXPECT_FALSE(ring->IsEnabled());
}

TEST_F(VudeZureziRules, NoTapBreaksTheRopeInTheLesson) {
  Launch(1);
  GetIntoPlay();
  // Presses and lifts on alternate frames, which puts a tap at nearly every moment of the lesson.
  for (int frame = 0; IsInPlay(); ++frame, Someone->Frame()) {
    if (frame % 2) {
      Someone->Up();
    } else {
      Someone->Down();
    }
    ASSERT_FALSE(IsBroken());
  }
}

TEST_F(VudeZureziRules, PausingIsNoTap) {
  Begin();
  Someone->TapButton("Pause");
  Someone->Tap({0.1f, 0.1f});
  Someone->TapButton("Resume");
  EXPECT_FALSE(IsBroken());
}

TEST_F(VudeZureziRules, NoTrickSwingsTheYoyoIntoTheStage) {
  std::map<std::string, float> lowest;
  for (const int level : {2, 3, 4}) {
    Launch(level);
    GetIntoPlay();
    // Presses only in the frame in which a window opens and lifts in the others, so a window gets
    // one tap however long it stays.
    for (bool wasOpen = false; IsInPlay(); Someone->Frame()) {
      const auto trick = FindInScenes<VudeZureziLvlController>();
      // Infinity goes in only when a trick is met for the first time; after that the lowest height
      // so far is kept, even across levels.
      float& y = lowest.try_emplace(trick->GetObject().Name, Infinity).first->second;
      y = std::min(y, trick->YoYo->GetPosition().y);
      const bool isOpen = !!FindObject("Tap Now");
      if (isOpen && !wasOpen) {
        Someone->Down();
      } else {
        Someone->Up();
      }
      wasOpen = isOpen;
    }
  }
  // Makes sure that the three levels really showed six different tricks, or the height check would
  // prove less than it seems to.
  EXPECT_EQ(lowest.size(), 6u);
  for (const auto& [trick, y] : lowest) EXPECT_GT(y, 0.6f) << trick;
}

TEST_F(VudeZureziRules, TheLooseYoyoFallsAndIsKickedOnByTheGround) {
  Begin();
  const auto trick = FindInScenes<VudeZureziLvlController>();
  // Called directly, so the fall starts without any tap or window.
  trick->FailedPart();
  Someone->Wait(0.5f);
  EXPECT_LT(trick->YoYo->GetPosition().y, 2);
  EXPECT_GT(trick->YoyoBhaviour->MyRigidbody->GetVelocity().x, 5);
}

}  // namespace
