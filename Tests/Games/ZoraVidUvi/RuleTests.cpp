/*
 * Tests a tug of war in which dice bring pullers to a rope or attack those of the other side. The
 * fixture launches the level and quiets the opponent before each test, so that the counts change
 * through the test's own dice. Some tests hand a finished result to the controller through Roll,
 * others shoot with the cannon or by touch. Main and Rope look their objects up at each call, so
 * they also serve after a level was set up again.
 */
#include "Games/ZoraVidUvi/ZoraVidUviMainController.h"
#include "Tests/Games/Match.h"
#include "ZidFramework/Core/GameplayManager.h"

using namespace engine;

namespace {

class ZoraVidUvi : public Match {
 protected:
  void SetUp() override {
    Match::SetUp();
    Launch();
    GetIntoPlay();
    // The opponent must neither throw nor have dice under way, and a lead in characters must not
    // move the rope, or counts and places would shift during a test.
    FindInScenes<ZoraVidUviEnemyAi>()->Stop();
    for (const auto& dice : FindAllInScenes<ZoraVidUviDice>())
      if (dice->Team == 1) Destroy(&dice->GetObject());
    Rope().MovementSpeedPerCharacterLead = 0;
  }
  static ZoraVidUviMainController& Main() { return *FindInScenes<ZoraVidUviMainController>(); }
  static ZoraVidUviRopeController& Rope() { return *Main().RopeController; }
  // Skips the flight of the die. The half is chosen by x, -3 for the player's own and 0 for the
  // line, and the two numbers of the result are multiplied: {1, 6} brings six.
  static void Roll(float x, ZoraVidUviDice::Result result) {
    Main().DiceResultListener(Copy(Main().PlayerDiceCannon->DiceTemplate, Vector3(x, 0.4f, 3), Quaternion::Identity),
                              result);
  }
};

TEST_F(ZoraVidUvi, TheGroundGoesWithTheLevel) {
  EXPECT_TRUE(Navigation::FindNearest({}, 1));
  GameplayManager::Instance->Unsetup(true);
  EXPECT_FALSE(Navigation::FindNearest({}, 1));
}

TEST_F(ZoraVidUvi, ALevelIsNotLostBeforeItsPullersHaveTakenHold) {
  GameplayManager::Instance->GameOver();
  GameplayManager::Instance->GoToSetup();
  // Makes sure that the next frame really meets an empty side, which must not be taken for a
  // defeat.
  ASSERT_EQ(Rope().GetPlayerCount(), 0);
  Main().OnFrame();  // as when the level is set up after the pullers' turn in a frame
  Someone->Wait(0.1f);
  EXPECT_TRUE(IsInPlay());
}

TEST_F(ZoraVidUvi, ARangeOutOfReachStillGivesAnAngle) {
  // A root of a negative number would give NaN, and as comparisons with NaN are false, this line
  // would catch it.
  EXPECT_GT(Main().PlayerDiceCannon->GetVerticalAimAngleFromRange(100), 0);
  EXPECT_EQ(Main().PlayerDiceCannon->GetVerticalAimAngleFromRange(0), 0);
}

TEST_F(ZoraVidUvi, ADieBringsPullersOnItsOwnHalfAndAttackersFromTheLineOn) {
  const float own = Rope().GetPlayerCount(), other = Rope().GetEnemyCount();
  Roll(-3, {1, 6});
  Roll(0, {2, 1});
  // Newcomers count once they have arrived, so right after the roll the number is unchanged.
  EXPECT_EQ(Rope().GetPlayerCount(), own);
  Someone->Wait(4);
  EXPECT_EQ(Rope().GetPlayerCount(), own + 6);
  EXPECT_EQ(Rope().GetEnemyCount(), other - 2);
}

TEST_F(ZoraVidUvi, NewcomersToAFullSidePumpThoseInPlace) {
  const float own = Rope().GetPlayerCount();
  Roll(-3, {25, 1});
  Someone->Wait(5);
  EXPECT_EQ(Rope().GetPlayerCount(), own + 25);
}

// With the player's side emptied first, two more newcomers than there are slots leave two without
// a slot, and these must not remain enabled.
TEST_F(ZoraVidUvi, WithNobodyToPumpANewcomerVanishes) {
  while (const auto puller = Rope().GetLastCharacter(0, 0)) Rope().DespawnCharacter(puller);
  Roll(-3, {Rope().SlotsAlongTheRope + 2, 1});
  EXPECT_EQ(std::ranges::count_if(FindAllInScenes<ZoraVidUviCharacterController>(),
                                  [](const auto& one) { return one->Team == 0 && one->IsEnabled(); }),
            Rope().SlotsAlongTheRope);
}

TEST_F(ZoraVidUvi, ANewcomerStandsOnItsSlotThoughTheRopeHasMoved) {
  // Read before the roll, while the slot is still free. Its position is asked for at the end, when
  // the rope has moved by 1.5.
  const int slot = Rope().FindFirstFreePlayerIndex();
  Roll(-3, {1, 1});
  Rope().GetTransform().Translate({1.5f, 0, 0});
  Someone->Wait(3);
  EXPECT_LT(Distance(Rope().GetLastCharacter(0, 0)->GetTransform().GetPosition(), Rope().GetPosition(0, slot)), 0.01f);
}

TEST_F(ZoraVidUvi, ADieFliesThroughTheEndOfItsPreview) {
  ZoraVidUviDiceCannon& cannon = *Main().PlayerDiceCannon;
  const auto dice = cannon.FindInChildren<ZoraVidUviDice>();
  cannon.UpdateAim({0.1f, 0.7f});
  const Vector3 end = cannon.AimPointRenderer->GetPosition();
  cannon.Release();
  // The die passes the end of the preview somewhere along its flight, so the smallest distance
  // over up to 150 frames counts, not the last one.
  float nearest = Infinity;
  for (int frame = 0; frame < 150 && dice; ++frame, Someone->Frame())
    nearest = std::min(nearest, Distance(dice->Rigidbody->GetPosition(), end));
  EXPECT_LT(nearest, 0.3f);
}

TEST_F(ZoraVidUvi, ADieThatStillRollsAtTheNextShotIsReadToo) {
  ZoraVidUviDiceCannon& cannon = *Main().PlayerDiceCannon;
  int results = 0;
  // Short enough for the next shot to follow while the previous die still rolls. Each fired die
  // gets its own listener, so three shots must give three results.
  cannon.Cooldown = 1;
  cannon.OnDiceFired.AddListener(
      [&](Ref<ZoraVidUviDice> dice) { dice->OnResult.AddListener([&](ZoraVidUviDice::Result) { ++results; }); });
  for (int shot = 0; shot < 3; ++shot) {
    Someone->Drag({0.5f, 0.3f}, {0.5f, 0.45f});
    Someone->Wait(1);
  }
  Someone->Wait(4);
  EXPECT_EQ(results, 3);
}

TEST_F(ZoraVidUvi, ATouchOnAButtonFiresNothing) {
  Someone->TapButton("Pause");
  Someone->TapButton("Resume");
  Someone->Wait(0.2f);
  // A shot would have started the cooldown.
  EXPECT_EQ(Main().PlayerDiceCannon->CooldownRemaining, 0);
}

TEST_F(ZoraVidUvi, AllLosersAreThrownHoweverManyLimbsAreInTheWay) {
  // Crowds the other side with fifteen more characters before the rope is pulled towards the
  // player, so that they hinder each other when they are thrown.
  for (int i = 0; i < 15; ++i) Main().SpawnCharacter(1, 1);
  Someone->Wait(0.1f);
  Rope().GetTransform().Translate({-2.6f, 0, 0});
  Someone->Wait(3);
  EXPECT_FALSE(Rope().GetLastCharacter(1, 0));
}

}  // namespace
