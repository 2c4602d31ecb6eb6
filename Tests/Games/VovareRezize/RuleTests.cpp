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

TEST_F(VovareRezizeRules, NoSlideEntersAWall) {
  struct {
    int level;
    Vector3 from;
    float way, end;
  } cases[]{
      {4, {3, 2, 0}, 5, 3.7f},          // stops short of the cabinet's side,
      {4, {3.75f, 2, 0}, 5, 3.75f},     // and stays if it is nearer
      {5, {-1, 3.31f, 0}, -5, -2.1f},   // the middle clears the pillar, the foot doesn't
      {6, {1.95f, 4.1f, 0}, 5, 1.95f},  // the balcony is between the middle and the head
  };
  for (const auto& [level, from, way, end] : cases) {
    Begin(level);
    Body->SetPosition(from);
    for (int slide = 0; slide < 3; ++slide) Stick->Rotate(way);
    EXPECT_NEAR(Body->GetPosition().x, end, 0.02f) << "level " << level;
  }
}

TEST_F(VovareRezizeRules, HopsOnFromACorner) {
  Begin(4);
  Body->SetPosition({1.41f, 1.04f, 0});
  Body->SetVelocity({0, -13, 0});  // so that it meets the floor and the sill's side at once
  Someone->Wait(0.5f);
  EXPECT_GT(Body->GetPosition().y, 2);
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
