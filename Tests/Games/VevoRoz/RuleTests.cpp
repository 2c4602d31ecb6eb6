/*
 * Checks how the ball gains and loses bodies, how their limbs are laid out on a sphere, and how it
 * jumps, glides and fights the boss. Begin starts a level with a given number of bodies, and Meet
 * drops a tagged trigger onto the ball so that the game's own collision rules answer. The first
 * test needs no level, as it checks the points alone.
 */
#include "Games/VevoRoz/VevoRozPlayer.h"
#include "Games/VevoRoz/VevoRozTrack.h"
#include "Tests/Games/Match.h"
#include "ZidFramework/Core/GameplayManager.h"

using namespace engine;

namespace {

struct VevoRozRules : Match {
  VevoRoz_Player& Begin(int bodies) {
    Launch();
    GetIntoPlay();
    VevoRoz_Player& blob = *VevoRoz_Core::Instance->Player;
    // Starts at 1 because the ball already has one body.
    for (int i = 1; i < bodies; ++i) blob.AddBody();
    return blob;
  }
  void Meet(VevoRoz_Player& blob, const char* tag) {
    const Ref<SceneObject> thing = NewObject("Thing");
    thing->Tag = tag;
    thing->GetTransform().SetPosition(blob.GetTransform().GetPosition());
    thing->Add<BoxCollider>()->IsTrigger = true;
    // Gives physics time to report the touch.
    Someone->Wait(0.1f);
  }
};

TEST(VevoRozSphere, PointsSpiralUpFromTheBottom) {
  EXPECT_LT(Distance(BodyRunnerSpherePoints(1)[0], {1, 0, 0}), 0.001f);
  // Two points lie in the middle of two equal slices, at heights -0.5 and 0.5, where the circle
  // has a radius of 0.866. The second is turned on by about 137.5 degrees, the golden angle.
  EXPECT_LT(Distance(BodyRunnerSpherePoints(2)[0], {0.866f, -0.5f, 0}), 0.001f);
  EXPECT_LT(Distance(BodyRunnerSpherePoints(2)[1], {-0.639f, 0.5f, 0.585f}), 0.001f);
}

TEST_F(VevoRozRules, AnObstacleTakesHalfAndFewerThanTwoBurst) {
  // Half is rounded down: 3 loses 1 and 7 loses 3. A single body has nothing to give and keeps its
  // count, but the game is lost.
  for (const auto& [before, after] : {std::pair(1, 1), {2, 1}, {3, 2}, {7, 4}}) {
    VevoRoz_Player& blob = Begin(before);
    Meet(blob, "Obstacle");
    EXPECT_EQ(blob.GetBodyNr(), after);
    EXPECT_EQ(GameplayManager::Instance->IsGameLost(), after < 2);
    // Two parts belong to each body, so 7 bodies cut to 4 leave 8. On a loss the parts stay as
    // they were.
    EXPECT_EQ(std::ssize(blob.Expander->PartList), 2 * (after < 2 ? before : after));
  }
}

TEST_F(VevoRozRules, AGrazeShavesAnArmOffAndCostsNoBody) {
  VevoRoz_Player& blob = Begin(1);
  const Ref<Transform> arm = blob.Expander->PartList[0];
  const Ref<SceneObject> blade = NewObject("Blade");
  blade->Tag = "Obstacle";
  // One unit wide, the blade spans x from 1.25 to 2.25: far enough out to miss the body and still
  // catch an arm.
  blade->GetTransform().SetPosition({1.75f, 1, 1});
  blade->GetTransform().SetLocalScale({1, 4, 0.2f});
  blade->Add<BoxCollider>()->IsTrigger = true;
  blade->Add<VevoRoz_Obstacle>();
  Someone->Wait(1.5f);
  EXPECT_FALSE(arm->GetObject().IsActive());
  EXPECT_TRUE(IsInPlay());
}

TEST_F(VevoRozRules, ATieGoesToThePlayerAndTheWinnerTakesAll) {
  // 20 against 20 is won and makes 40, while 19 against 20 leaves the boss with 39.
  for (const int bodies : {20, 19}) {
    VevoRoz_Player& blob = Begin(bodies);
    blob.Boss->HP = 20;
    Meet(blob, "Finish");
    EXPECT_TRUE(PlayLevel(nullptr, 2) == (bodies == 20 ? Ending::Won : Ending::Lost));
    EXPECT_EQ(bodies == 20 ? blob.GetBodyNr() : blob.Boss->HP, bodies + 20);
    EXPECT_EQ((bodies == 20 ? blob.CounterText : blob.Boss->CounterText)->Text, Join(bodies + 20));
  }
}

TEST_F(VevoRozRules, MorePartsThanLayoutsStayOnTheLast) {
  // 110 bodies have 220 parts, 20 more than the largest layout.
  const VevoRoz_BlobExpander& limbs = *Begin(110).Expander;
  ASSERT_EQ(limbs.PartList.size(), 220u);
  // The sphere still grows with all the parts, here to 3.42, though the points come from the
  // layout for 200.
  const float radius = 0.011f * 220 + 1;
  EXPECT_LT(Distance(limbs.PartList[199]->GetLocalPosition(), BodyRunnerSpherePoints(200)[199] * radius), 0.001f);
  EXPECT_NEAR(limbs.PartList.back()->GetLocalPosition().Length(), radius, 0.001f);
}

TEST_F(VevoRozRules, LettingGoJumpsButNotInTheAirNorFromAButton) {
  const Rigidbody& body = *Begin(1).Movement->MyRigidbody;
  Someone->Wait(0.6f);
  // Pressing a button also ends in letting go, which must not count as a jump.
  Someone->TapButton("Pause");
  Someone->TapButton("Resume");
  Someone->Wait(0.2f);
  EXPECT_LT(body.GetPosition().y, 1.1f);
  Someone->Tap();
  Someone->Wait(0.2f);
  const float rise = body.GetVelocity().y;
  EXPECT_GT(rise, 2);
  // Still in the air: a second jump would raise the speed again, whereas gravity alone lowers it.
  Someone->Tap();
  Someone->Wait(0.05f);
  EXPECT_LT(body.GetVelocity().y, rise);
}

TEST_F(VevoRozRules, TheBlobGlidesEvenlyBetweenPhysicsSteps) {
  const Transform& blob = *Begin(1).Bloob;
  Someone->Wait(1);
  // If the blob moved with the physics steps alone, some frames would show it standing still.
  for (int i = 0; i < 12; ++i) {
    const float before = blob.GetPosition().z;
    Someone->Frame();
    EXPECT_GT(blob.GetPosition().z, before + 0.03f);
  }
}

TEST_F(VevoRozRules, EachAttackTakesABodyFromTheBossUntilItHasNone) {
  VevoRoz_Player& blob = Begin(3);
  blob.Boss->HP = 2;
  // Set by hand, as no finish line has been crossed.
  blob.IsInFight = true;
  for (const int left : {1, 0}) {
    blob.Attack();
    EXPECT_EQ(blob.Boss->HP, left);
    // Each body the boss loses goes to the player: 3 become 4, then 5, and with the boss at zero
    // the fight is over.
    EXPECT_EQ(blob.GetBodyNr(), 5 - left);
    EXPECT_EQ(blob.IsInFight, left > 0);
  }
}

}  // namespace
