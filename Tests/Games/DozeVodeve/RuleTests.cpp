/*
 * Checks the rules of capturing villages, of hordes that grow or are wiped out, and of how a level
 * ends. The fixture freezes the rivals, and most tests then call the village's trigger handlers
 * directly, so that who is inside depends on the test and not on walking. Progress comes from
 * letting game time pass between those calls. A few tests need real movement and set a rival's
 * agent going again or push the player.
 */
#include "Engine/Content/Pack.h"
#include "Engine/Physics/Collider.h"
#include "Games/DozeVodeve/DozeVodeveBomb.h"
#include "Games/DozeVodeve/DozeVodeveGameManager.h"
#include "Games/DozeVodeve/DozeVodeveLeaders.h"
#include "Games/DozeVodeve/DozeVodeveStickman.h"
#include "Games/DozeVodeve/DozeVodeveVillage.h"
#include "Tests/Games/Match.h"
#include "ZidFramework/Core/GameplayManager.h"

using namespace engine;

namespace {

// The second level, with rivals that stand still.
struct DozeVodeveMatch : Match {
  void SetUp() override {
    Launch(2);
    GetIntoPlay();
    Me = FindInScenes<DozeVodevePlayerController>();
    for (const auto& rival : FindAllInScenes<DozeVodeveEnemyHordeLeaderController>()) {
      rival->Find<NavigationAgent>()->IsStopped = true;
      // The last rival found is the one the tests use; the others only stand still.
      Rival = rival;
    }
    Village = DozeVodeveGameManager::Instance->Villages.front();
  }
  void Enter(DozeVodeveAbstractHordeLeader& leader) { Village->OnTriggerEnter(*leader.Find<Collider>()); }
  void Leave(DozeVodeveAbstractHordeLeader& leader) { Village->OnTriggerExit(*leader.Find<Collider>()); }

  Ref<DozeVodeveAbstractHordeLeader> Me, Rival;
  Ref<DozeVodeveVillageController> Village;
};

TEST_F(DozeVodeveMatch, WhoRunsAtAHouseWalksRoundItButStopsAtTheFieldsEdge) {
  const auto runUp = [&](float x, float z, float seconds) {
    Me->GetTransform().SetPosition({x, Me->GetPosition().y, z});
    Let(
        [&] {
          // The push never ends by itself; Let cuts it off after the given seconds.
          for (;; Someone->Frame()) Someone->Push({0, 1});
        },
        seconds);
  };
  for (const float x : {-9.1f, -7.f, -5.6f, -2.1f}) {
    runUp(x, -12, 4);
    EXPECT_GT(Me->GetPosition().z, 2) << "from x = " << x;
  }
  // At the edge he must stop with x unchanged, where at a house he would be led sideways.
  runUp(5, 22, 1.5f);
  EXPECT_NEAR(Me->GetPosition().x, 5, 0.2f);
}

TEST_F(DozeVodeveMatch, ACaptureThatWasLeftGoesOnAndPaysOnce) {
  const int before = Me->GetStickmenCount();
  const float seconds = Village->GetMyWaitTime(*Me);
  Enter(*Me);
  Seconds(seconds * 0.75);
  Leave(*Me);
  Seconds(2);
  EXPECT_NEAR(Village->GetFlagProgress(), 0.5f, 0.06f);
  EXPECT_FALSE(Village->GetLeader());
  Enter(*Me);
  // 0.75 and 0.3 of the wait make 1.05, so the village is his only if the first part was kept
  // while he was away.
  Seconds(seconds * 0.3);
  EXPECT_TRUE(Village->GetLeader() == Me);
  Leave(*Me);
  // Leaving and coming back must not pay again: the 8 stickmen are expected once.
  Enter(*Me);
  Seconds(4);
  EXPECT_EQ(Me->GetStickmenCount(), before + 8);
}

TEST_F(DozeVodeveMatch, TheCapturePassesOnWhenItsHordeIsWipedOut) {
  Rival->Initialize(10);
  Enter(*Me);
  Enter(*Rival);
  Seconds(0.2);
  ASSERT_TRUE(Village->GetLeaderInside() == Rival);
  Rival->SetStickmenCount(0);
  // He doesn't enter again, so the village must still know that he is inside and give him the
  // capture once the rival's horde is gone.
  Seconds(Village->GetMyWaitTime(*Me) + 0.1);
  EXPECT_TRUE(Village->GetLeader() == Me);
}

TEST_F(DozeVodeveMatch, AnOwnerWhoComesBackHoldsHisVillageAndRetakesIt) {
  Enter(*Me);
  Someone->WaitUntil([&] { return Village->GetLeader() == Me; });
  Leave(*Me);
  Enter(*Me);
  Seconds(5);  // for his stickmen
  Enter(*Rival);
  Seconds(1);
  EXPECT_TRUE(Village->GetLeader() == Me) << "the smaller horde takes nothing";
  Leave(*Rival);
  Rival->Initialize(30);
  Enter(*Rival);
  Someone->WaitUntil([&] { return Village->GetLeader() == Rival; });
  Rival->SetStickmenCount(0);
  // The player hasn't left since the rival took over, so he retakes the village without a new
  // Enter.
  Seconds(Village->GetMyWaitTime(*Me) + 0.1);
  EXPECT_TRUE(Village->GetLeader() == Me);
}

TEST_F(DozeVodeveMatch, NobodyIsProducedForAHordeThatIsWipedOut) {
  Enter(*Me);
  Someone->WaitUntil([&] { return Village->GetLeader() == Me; });
  // The horde goes soon after the capture, before the village has paid out, and the two seconds
  // that follow give it time to add somebody wrongly.
  Seconds(0.3);
  Me->SetStickmenCount(0);
  Seconds(2);
  EXPECT_EQ(Me->GetStickmenCount(), 0);
  EXPECT_TRUE(GameplayManager::Instance->IsGameLost());
}

TEST_F(DozeVodeveMatch, OnlyALossByTimeIsToldAsOne) {
  // With 30 stickmen and nobody steering, the first loss comes from the clock; the second is
  // forced by emptying the player's horde.
  Rival->Initialize(30);
  ASSERT_TRUE(PlayLevel(nullptr) == Ending::Lost);
  Someone->Wait(1);
  EXPECT_TRUE(FindObject("Time Is Up"));
  GetIntoPlay();
  // Looked up again, since Me was found before the level was begun anew.
  FindInScenes<DozeVodevePlayerController>()->SetStickmenCount(0);
  Someone->Wait(1);
  ASSERT_TRUE(GameplayManager::Instance->IsGameLost());
  EXPECT_FALSE(FindObject("Time Is Up"));
}

TEST_F(DozeVodeveMatch, NobodyPlaysOnAfterTheEnd) {
  Enter(*Rival);
  Seconds(0.1);
  GameplayManager::Instance->GameWon();
  const float flag = Village->GetFlagProgress();
  const Vector3 place = Rival->GetPosition();
  // The agent is let go only after the win, so it must be the end of the game that holds him, not
  // the stop from SetUp.
  Rival->Find<NavigationAgent>()->IsStopped = false;
  Seconds(3);
  EXPECT_EQ(Village->GetFlagProgress(), flag);
  EXPECT_LT(Distance(Rival->GetPosition(), place), 0.1f);
}

TEST_F(DozeVodeveMatch, NobodyTakesTheVillageOfTheLoser) {
  Me->Initialize(10);
  Enter(*Me);
  Enter(*Rival);
  Seconds(0.2);
  const float flag = Village->GetFlagProgress();
  // This is the player's own horde, so the game ends, and the rival who is still inside must not
  // move the flag any further.
  Me->SetStickmenCount(0);
  ASSERT_FALSE(IsInPlay());
  Seconds(3);
  EXPECT_EQ(Village->GetFlagProgress(), flag);
}

TEST_F(DozeVodeveMatch, WhoDiesInTheJumpLeavesHisHorde) {
  const int before = Me->GetStickmenCount();
  const Ref<SceneObject> jumper = Copy(FindTemplate("Stickman"), Village->GetPosition(), Quaternion::Identity);
  Me->AddStickman(jumper, true);
  const auto stickman = jumper->Find<DozeVodeveStickmanController>();
  stickman->Die({});
  EXPECT_FALSE(stickman->IsDead) << "he is spared at first";
  Seconds(0.6);
  ASSERT_EQ(stickman->GetNumberOfCollegues(), 0);
  // By now the first moments in which he is spared are over, but he has no colleagues yet, so this
  // death falls within the jump. The count must return to what it was before he joined.
  stickman->Die({});
  Seconds(0.5);
  EXPECT_EQ(Me->GetStickmenCount(), before);
  EXPECT_EQ(stickman->GetNumberOfCollegues(), 0);
}

TEST_F(DozeVodeveMatch, ARivalWhoHeadsForTheVillageHeStandsInWandersOn) {
  const auto agent = Rival->Find<NavigationAgent>();
  // He gets no call on entering, as when he is inside already.
  for (const auto& village : DozeVodeveGameManager::Instance->Villages) village->Find<Collider>()->SetEnabled(false);
  // With a single village left, the one he stands in is the only one he could head for.
  DozeVodeveGameManager::Instance->Villages = {Village};
  Me->Find<NavigationAgent>()->Warp({15, 0, -22});
  agent->IsStopped = false;
  const auto distance = [&] { return Distance(Rival->GetPosition(), Village->GetPosition()); };
  // Let limits the wait to 20 s, and the assertion after it tells whether he arrived.
  Let([&] { Someone->WaitUntil([&] { return distance() < 0.2f; }); }, 20);
  ASSERT_LT(distance(), 0.2f);
  Seconds(1);
  EXPECT_GT(distance(), 1);
}

TEST_F(DozeVodeveMatch, AllLandOnTheGroundHoweverManyAreInTheAir) {
  for (int i = 0; i < 30; ++i) {
    Me->AddStickman(Copy(FindTemplate("Stickman"), Me->GetPosition() + Vector3::Up * 3, Quaternion::Identity), true);
    Frames(1);
  }
  Seconds(2);
  EXPECT_LT(Me->GetAveragePosition().y, 0.2f);
}

TEST_F(DozeVodeveMatch, ABombIsCarriedToTheNextHordeAndKillsThere) {
  const int before = Rival->GetStickmenCount();
  const auto bomb = FindInScenes<DozeVodeveBombController>();
  bomb->GetTransform().SetPosition(Me->GetPosition());
  Seconds(1.5);
  EXPECT_GT(bomb->GetTransform().GetPosition().y, 1);
  Rival->Find<NavigationAgent>()->Warp(Me->GetPosition() + Vector3(12, 0, 0));
  Seconds(6);
  // This brings the hordes from 12 to about 4.4 apart, near enough for the bomb to pass over.
  Me->GetTransform().Translate({7.6f, 0, 0});
  Seconds(2.5);
  EXPECT_FALSE(bomb);
  // A rival whose whole horde was killed may be gone himself, which counts as 0.
  EXPECT_LT(Rival ? Rival->GetStickmenCount() : 0, before);
}

TEST(DozeVodeveArc, RunsFromEndToEndOverItsPeak) {
  DozeVodeveQuadraticPositionInterpolator arc(4, 7);
  for (const auto& [from, to] : {std::pair(3.f, 0.f), {0.f, 3.f}, {1.f, 1.f}}) {
    arc.InitializeInterpolation({0, from, 0}, {10, to, 0});
    EXPECT_NEAR(arc.Interpolate(0).y, from, 0.001f);
    EXPECT_NEAR(arc.Interpolate(1).y, to, 0.001f);
  }
  // The arc still holds the last pair, from 1 to 1, so its middle is 1 + 4 = 5 high.
  EXPECT_NEAR(Distance(arc.Interpolate(0.5f), Vector3(5, 5, 0)), 0, 0.001f);
}

}  // namespace
