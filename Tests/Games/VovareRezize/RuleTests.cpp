#include "Games/VovareRezize/VovareRezizeGoals.h"
#include "Tests/Games/Match.h"

using namespace engine;

namespace {

struct VovareRezizeRules : Match {
  void Begin(int level) {
    Launch(level);
    GetIntoPlay();
    Stick = FindInScenes<VovareRezizeStickController>();
    Body = Stick->Find<Rigidbody>();
  }

  Ref<VovareRezizeStickController> Stick;
  Ref<Rigidbody> Body;
};

TEST_F(VovareRezizeRules, NoSlideTakesTheStickThroughAWall) {
  Begin(4);
  Body->SetPosition({3.75f, 2, 0});  // nearer than a slide would bring it
  for (int slide = 0; slide < 3; ++slide) Stick->Rotate(5);
  EXPECT_NEAR(Body->GetPosition().x, 3.7f, 0.02f);
}

TEST_F(VovareRezizeRules, NoSlideBuriesTheFootInAPillar) {
  Begin(5);
  Body->SetPosition({-1, 3.31f, 0});  // its middle clears the top, its foot doesn't
  Stick->Rotate(-5);
  EXPECT_GT(Body->GetPosition().x, -2.4f);
}

TEST_F(VovareRezizeRules, BouncesDoNotBuildUp) {
  Begin(4);
  Someone->Wait(10);
  float highest = 0;
  for (int frame = 0; frame < 120; ++frame, Someone->Frame()) highest = std::max(highest, Body->GetPosition().y);
  EXPECT_NEAR(highest, 3.8f, 0.2f);
}

TEST_F(VovareRezizeRules, EachZoneCountsOnce) {
  Begin(4);
  const auto zones = FindAllInScenes<VovareRezizeZoneController>();
  for (const auto& zone : zones) {
    EXPECT_TRUE(IsInPlay());
    zone->Activate();
    zone->Activate();
  }
  EXPECT_FALSE(IsInPlay());
}

TEST_F(VovareRezizeRules, TheWallsKeepTheirColourAfterTheWin) {
  Begin(1);
  ASSERT_TRUE(PlayLevel(&Player::Win) == Ending::Won);
  Someone->Wait(5);
  for (const auto& wall : FindAllInScenes<VovareRezizeWallController2>()) EXPECT_EQ(wall->GetCurrentColorIndex(), 1);
}

}  // namespace
