/*
 * Checks what a swipe does to obstacles and to the tree, where the walker stops, and how the tool
 * panel fills after a win. Some tests drag across the screen through Someone; others call the
 * walker or the tree directly, to set exact swipe lengths and cut heights.
 */
#include "Engine/Interface/Graphic.h"
#include "Engine/Platform/Input.h"
#include "Games/ZudozaRudedeveva/ZudozaRudedevevaMainController.h"
#include "Games/ZudozaRudedeveva/ZudozaRudedevevaTree.h"
#include "Tests/Games/Match.h"
#include "ZidFramework/Core/GameplayManager.h"

using namespace engine;

namespace {

Ref<ZudozaRudedevevaPlayerController> Walker() { return FindInScenes<ZudozaRudedevevaPlayerController>(); }

TEST_F(Match, AContactBeforeTheFirstSwipeCutsNothing) {
  Launch();
  GetIntoPlay();
  int cuts = 0;
  Walker()->OnCut.AddListener([&] { ++cuts; });
  Collider& obstacle = *FindInScenes<ZudozaRudedevevaCuttableObjectController>()->FindInChildren<Collider>();
  Walker()->OnTriggerEnter(obstacle);
  EXPECT_EQ(cuts, 0);
  // Release takes the two ends of the swipe: 10 apart is refused and the contact after it cuts
  // nothing, while 11 apart is accepted.
  Walker()->Press();
  Walker()->Release({100, 600, 0}, {110, 600, 0});  // too short
  Walker()->OnTriggerEnter(obstacle);
  EXPECT_EQ(cuts, 0);
  Walker()->Release({100, 600, 0}, {111, 600, 0});
  Walker()->OnTriggerEnter(obstacle);
  EXPECT_EQ(cuts, 1);
}

TEST_F(Match, ASwipeThatMissesLeavesTheWayBarred) {
  Launch();
  GetIntoPlay();
  Someone->Wait(5);
  Someone->Drag({0.1f, 0.85f}, {0.9f, 0.85f});
  Someone->Wait(1);
  EXPECT_EQ(Walker()->GetVelocityFactor(), 0);
  EXPECT_FALSE(FindInScenes<ZudozaRudedevevaCuttableObjectController>()->IsSliced());
}

TEST_F(Match, ACallLowersTheRaisedAxe) {
  Launch();
  GetIntoPlay();
  Someone->Wait(5);
  const Transform& hand = FindObject("Hand")->GetTransform();
  const Vector3 rest = hand.GetLocalPosition();
  Someone->Down({0.2f, 0.5f});
  Someone->Wait(0.5f);
  // The hand must be well up first, or the last check would also pass for an axe that was never
  // raised.
  ASSERT_GT(Distance(hand.GetLocalPosition(), rest), 0.3f);
  Input::ReleaseAll();
  Someone->Wait(0.5f);
  EXPECT_LT(Distance(hand.GetLocalPosition(), rest), 0.1f);
}

TEST_F(Match, EveryWayToWalkStopsAtAnObstacle) {
  for (const int level : {1, 2, 4}) {  // straight, along the curve, from point to point
    Launch(level);
    GetIntoPlay();
    Someone->Wait(10);
    const Vector3 obstacle = FindInScenes<ZudozaRudedevevaCuttableObjectController>()->GetPosition();
    EXPECT_NEAR(Distance(Walker()->GetTransform().GetPosition(), obstacle), 3.1f, 0.2f) << level;
  }
}

TEST_F(Match, OnlyCutsInTheZoneFellTheTreeTowardsItsNotch) {
  Launch();
  GetIntoPlay();
  const auto tree = FindInScenes<ZudozaRudedevevaTreeController>();
  const auto zone = FindInScenes<ZudozaRudedevevaCutZoneController>();
  const auto cut = [&](const Vector3& normal, float height) { tree->Cut(-1, {}, true, Plane(normal, {0, height, 0})); };
  // Four cuts just inside the zone are one short of felling. The next three, just above it, just
  // below it and along an upright plane, must add nothing, so the game is still on until a fifth
  // good cut.
  for (int i = 0; i < 4; ++i) cut(Vector3::Up, zone->GetBottomLimit() + 0.01f);
  cut(Vector3::Up, zone->GetTopLimit() + 0.01f);
  cut(Vector3::Up, zone->GetBottomLimit() - 0.01f);
  cut(Vector3::Right, 0);
  EXPECT_TRUE(IsInPlay());
  cut(Vector3::Up, zone->GetTopLimit() - 0.01f);
  EXPECT_TRUE(GameplayManager::Instance->IsGameWon());
  Someone->Wait(2);
  // The up axis has length 1, so an x below -0.5 means a lean of more than 30 degrees towards
  // negative x.
  EXPECT_LT(tree->FindInChildren<Rigidbody>()->GetTransform().GetUp().x, -0.5f);
}

TEST_F(Match, ThePanelFillsTowardsTheNextToolAndTheLast) {
  const struct {
    int level;
    float first, second;
  } cases[] = {{1, 0.5f, 0.25f}, {2, 1, 0.5f}, {3, 0.75f, 0}};
  // The shares fit tools at levels 2 and 4. Level 1 gives 1/2 and 1/4, level 2 gives 2/2 and 2/4;
  // at level 3 the next tool is already the last, so the first bar shows 3/4 and the second
  // nothing.
  for (const auto& [level, first, second] : cases) {
    Launch(level);
    GetIntoPlay();
    const auto next = FindObject("Next Fill")->Find<Image>(), last = FindObject("Last Fill")->Find<Image>();
    GameplayManager::Instance->GameWon();
    Someone->Wait(2);
    EXPECT_FALSE(Player::FindTouchable("Continue")) << "before it is seen";
    Someone->Wait(4);
    EXPECT_FLOAT_EQ(next->FillAmount, first) << level;
    EXPECT_FLOAT_EQ(last->FillAmount, second) << level;
  }
}

}  // namespace
