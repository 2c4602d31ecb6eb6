/*
 * Checks single rules of the game on a freshly launched level. Some tests call the controllers
 * directly, others hold the wheel with Someone's finger and read what the truck does.
 */
#include "Games/RozUzura/RozUzuraMainController.h"
#include "Tests/Games/Match.h"

using namespace engine;

TEST_F(Match, AStartValueOfNothingLeavesTheMoney) {
  Launch();
  GetIntoPlay();
  const auto counters = FindInScenes<RozUzuraLevelTrackingController>();
  EXPECT_EQ(counters->GetCurrentCurrency(), 250);
  // Setting up again must neither add to the money nor reset it, and the same holds below with a
  // start value of 0.
  counters->Setup();
  EXPECT_EQ(counters->GetCurrentCurrency(), 250);
  const auto rules = FindInScenes<RozUzuraMainController>();
  rules->StartCurrency = 0;
  rules->Setup();
  EXPECT_EQ(counters->GetCurrentCurrency(), 250);
  EXPECT_TRUE(IsInPlay());
}

TEST_F(Match, AWheelThatIsLetGoSteersNoMore) {
  Launch();
  GetIntoPlay();
  Someone->Wait(1.5f);
  const auto truck = FindInScenes<RozUzuraTruckController>();
  Someone->Down({0.5f, 0.22f});
  Someone->Frame();
  Someone->MoveTo({0.65f, 0.18f}, 0.3f);
  EXPECT_GT(truck->RotationFactor, 0.3f);
  Someone->Up();
  Someone->Wait(0.1f);
  EXPECT_EQ(truck->RotationFactor, 0);
}

TEST_F(Match, HedgesHoldATurningTruckOnlyFromBothSides) {
  Launch();
  GetIntoPlay();
  Someone->Wait(1.5f);
  const auto truck = FindInScenes<RozUzuraTruckController>();
  // Hedges 1.7 to either side keep the truck within about 6 degrees of straight ahead (x below
  // 0.1). With one of them gone the same held wheel turns it past 37 degrees (x above 0.6).
  FindObject("West")->GetTransform().SetPosition({-1.7f, 0.5f, 10});
  FindObject("East")->GetTransform().SetPosition({1.7f, 0.5f, 10});
  Someone->Down({0.5f, 0.22f});
  Someone->Frame();
  Someone->MoveTo({0.65f, 0.18f}, 0.3f);
  Someone->Wait(1);
  EXPECT_LT(truck->GetTransform().GetForward().x, 0.1f);
  FindObject("East")->GetTransform().SetPosition({14, 0.5f, 10});
  Someone->Wait(2.5f);
  EXPECT_GT(truck->GetTransform().GetForward().x, 0.6f);
}

TEST_F(Match, TheCraneLowersNoCarIntoTheGround) {
  Launch();
  GetIntoPlay();
  FindInScenes<RozUzuraMainController>()->Stop();
  RozUzuraArmController& arm = *FindInScenes<RozUzuraTruckController>()->ArmController;
  arm.MoveArmStretch(-9);
  const auto car = FindInScenes<RozUzuraParkedCar>()->Find<Rigidbody>();
  // Half a unit of height leaves the arm something to lower; two seconds of it must end at the
  // ground, not below.
  car->SetPosition(car->GetPosition() + Vector3::Up * 0.5f);
  arm.SetGrabbedObject(car);
  arm.Input = {0, -1};
  Someone->Wait(2);
  EXPECT_NEAR(car->GetPosition().y, 0, 0.05f);
}
