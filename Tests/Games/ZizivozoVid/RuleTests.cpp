/*
 * Checks the bat game's hearts, catchers, bruisers, prizes and blockades in running levels. Begin
 * launches a level and keeps its bat and the bat's health, and RunTo and RunUntil let the run go
 * on until a place or a state is reached. Tests that must outlast the thieves and balls make the
 * bat's health unchangeable first. The hierarchy test stands apart and opens its own small scene.
 */
#include "Games/ZizivozoVid/ZizivozoVidBlockade.h"
#include "Games/ZizivozoVid/ZizivozoVidChasers.h"
#include "Tests/Games/Match.h"

using namespace engine;

namespace {

struct Batting : Match {
  void Begin(int level) {
    Launch(level);
    GetIntoPlay();
    Bat = FindInScenes<ZizivozoVidBatController>();
    Health = Bat->Find<ZizivozoVidHealthEntityController>();
  }
  void RunUntil(const std::function<bool()>& condition) {
    Let([&] { Someone->WaitUntil(condition); }, 30);
    // The wait may have ended by its limit of 30 and not by the condition, so the condition is
    // asked again.
    ASSERT_TRUE(condition());
  }
  void RunTo(float z) {
    RunUntil([&] { return Bat->GetTransform().GetPosition().z >= z; });
  }
  Ref<ZizivozoVidBatController> Bat;
  Ref<ZizivozoVidHealthEntityController> Health;
};

TEST_F(Batting, ThievesAndBallsCostAHeartEach) {
  Begin(2);
  RunTo(32);
  // One heart is left at 32, and the next hit has to lose the run within two seconds.
  EXPECT_EQ(Health->GetCurrentHealth(), 1);
  EXPECT_TRUE(PlayLevel(nullptr, 2) == Ending::Lost);
}

TEST_F(Batting, ABlockadeThatIsDownEndsTheRun) {
  Begin(1);
  // With hits switched off, hearts can't end the run, so a loss near 87.5 must come from the
  // blockade.
  Health->SetCanChangeHealth(false);
  EXPECT_TRUE(PlayLevel(nullptr) == Ending::Lost);
  EXPECT_NEAR(Bat->GetTransform().GetPosition().z, 87.5f, 0.5f);
}

TEST_F(Batting, ABatThatIsNotShakenIsCarriedOff) {
  Begin(3);
  RunUntil([&] { return Bat->IsLocked(); });
  // The large turn on the third axis must not free the bat: the factor stops at 0.8 and the bat
  // stays locked.
  Bat->Rotate({0.3f, 0.4f, 5});
  EXPECT_FLOAT_EQ(Bat->GetCurrentUnlockFactor(), 0.8f);
  RunUntil([&] { return Bat->IsTaken(); });
  EXPECT_EQ(Bat->GetRootTransform()->GetParent()->GetObject().Name, "Catcher 1");
  // Once the bat is taken, shaking comes too late and leaves the factor where it was.
  Bat->Rotate({1, 0, 0});
  EXPECT_FLOAT_EQ(Bat->GetCurrentUnlockFactor(), 0.8f);
}

TEST_F(Batting, ACatcherCanBeHurtOnceTheBatIsFree) {
  Begin(3);
  const auto catcher = FindObject("Catcher 1")->Find<ZizivozoVidHealthEntityController>();
  RunUntil([&] { return Bat->IsLocked(); });
  EXPECT_FALSE(catcher->CanChangeHealth());
  // This one turn is enough to unlock the bat, and the catcher becomes open to blows at the same
  // moment.
  Bat->Rotate({0.7f, 0, 0});
  EXPECT_FALSE(Bat->IsLocked());
  EXPECT_TRUE(catcher->CanChangeHealth());
}

TEST_F(Batting, ABruiserFallsBackUnlessTheBatIsCharged) {
  for (const bool isCharged : {false, true}) {
    Begin(2);
    Health->SetCanChangeHealth(false);
    const auto bruiser = FindObject("Bruiser 1")->Find<ZizivozoVidPasserbyController>();
    const auto health = bruiser->Find<ZizivozoVidHealthEntityController>();
    RunTo(42);
    if (isCharged) Bat->ChangeOneShotTime(100);
    // The charge is capped: adding 100 leaves 8.
    EXPECT_EQ(Bat->GetOneShotCurrentTime(), isCharged ? 8 : 0);
    Bat->Rotate({0.12f, -0.04f, 0});
    // The first blow takes the bruiser below 2. Without a charge it survives and falls back; with
    // one, the same swing kills it.
    RunUntil([&] { return health->GetCurrentHealth() < 2; });
    EXPECT_EQ(health->IsAlive(), !isCharged);
    EXPECT_EQ(bruiser->GetCurrentState() == ZizivozoVidPasserbyController::StateType::FallingBack, !isCharged);
  }
}

TEST_F(Batting, APrizeThatIsMissedLeavesAtItsOwnSpeed) {
  Begin(1);
  Health->SetCanChangeHealth(false);
  const auto prize = FindInScenes<ZizivozoVidPasserbyUpController>();
  RunUntil([&] { return prize->GetCurrentState() == ZizivozoVidPasserbyUpController::StateType::Leaving; });
  const Vector3 start = prize->GetTransform().GetPosition();
  EXPECT_NEAR(start.y, 2.6f, 0.1f);
  Someone->Wait(1);
  // Over one second the prize moves about 9 units ahead, measured from where its leaving began.
  EXPECT_NEAR(prize->GetTransform().GetPosition().z - start.z, 9, 0.4f);
}

TEST_F(Play, AHierarchyIsCopiedOnlyOntoItsLike) {
  Open(R"(
From: { children: { A: { at: [1, 2, 3] } } }
Like: { components: { ZizivozoVidTransformCopyHierarchy: { Source: From, Target: . } }, children: { B: {} } }
Unlike: { components: { ZizivozoVidTransformCopyHierarchy: { Source: From, Target: . } }, children: { C: {}, D: {} } })");
  // Like has one child, as From does, so B takes A's place although the names differ. Unlike has
  // two, so nothing is copied and the mismatch is logged.
  for (const auto& copier : FindAllInScenes<ZizivozoVidTransformCopyHierarchy>()) copier->Apply();
  EXPECT_EQ(FindObject("B")->GetTransform().GetLocalPosition(), Vector3(1, 2, 3));
  EXPECT_EQ(FindObject("C")->GetTransform().GetLocalPosition(), Vector3::Zero);
  EXPECT_TRUE(Logged.Has("Cached hierarchies don't have the same transform child count!"));
}

TEST_F(Batting, AMissedChargeGoesWhenItLeavesTheView) {
  Begin(2);
  Health->SetCanChangeHealth(false);
  // A blockade that is still down would end the run before the prize has gone.
  for (const auto& blockade : FindAllInScenes<ZizivozoVidBlockadeController>()) blockade->Raise();
  const auto prize = FindObject("PowerPrize 1")->Find<ZizivozoVidPasserbyUpController>();
  RunUntil([&] { return prize->GetCurrentState() == ZizivozoVidPasserbyUpController::StateType::Leaving; });
  Someone->Wait(3);  // not far enough ahead to go by distance
  EXPECT_FALSE(prize);
}

}  // namespace
