#include "Games/RozUzura/RozUzuraMainController.h"
#include "Tests/Games/Match.h"

using namespace engine;

TEST_F(Match, AStartValueOfNothingLeavesTheMoney) {
  Launch();
  GetIntoPlay();
  FindInScenes<RozUzuraLevelTrackingController>()->Setup();
  EXPECT_EQ(FindInScenes<RozUzuraLevelTrackingController>()->GetCurrentCurrency(), 100);
  EXPECT_TRUE(IsInPlay());
}

TEST_F(Match, AWheelThatIsLetGoSteersNoMore) {
  Launch();
  GetIntoPlay();
  Someone->Wait(1.5f);
  const auto truck = FindInScenes<RozUzuraTruckController>();
  Someone->Down({0.4f, 0.24f});
  Someone->Frame();
  Someone->MoveTo({0.55f, 0.2f}, 0.3f);
  EXPECT_GT(truck->RotationFactor, 0.3f);
  Someone->Up();
  Someone->Wait(0.1f);
  EXPECT_EQ(truck->RotationFactor, 0);
}
