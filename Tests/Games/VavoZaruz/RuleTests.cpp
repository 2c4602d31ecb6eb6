/*
 * Checks the race's rules: places, buffs, the order of cars, the road, collisions and the camera.
 * SetUp has a race in play before each test of the fixture, and tests then change the road, the
 * field or the car through their shared instances. Places and buffs need no race and are tested on
 * their own.
 */
#include <set>

#include "Games/VavoZaruz/VavoZaruzGarage.h"
#include "Games/VavoZaruz/VavoZaruzPlayerCar.h"
#include "Games/VavoZaruz/VavoZaruzRoadManager.h"
#include "Games/VavoZaruz/VavoZaruzViews.h"
#include "Tests/Games/Match.h"

using namespace engine;

namespace {

struct VavoZaruzRules : Match {
  void SetUp() override {
    Launch();
    GetIntoPlay();
  }
  static VavoZaruzRoadManager& Road() { return *VavoZaruzRoadManager::Instance; }
  static VavoZaruzCarAIManager& Field() { return *VavoZaruzCarAIManager::Instance; }
  static VavoZaruzCarInputManager& Car() { return *VavoZaruzCarInputManager::Instance; }
};

TEST(VavoZaruzPlaces, AreSpelledByRule) {
  // Each text serves twice: stoi reads the number and stops at the letters, and the whole is what
  // must come out.
  for (const std::string place :
       {"1st", "2nd", "3rd", "4th", "11th", "13th", "23rd", "30th", "101st", "111th", "212th"})
    EXPECT_EQ(VavoZaruzCarOrderUI::GetFullStringForOrder(std::stoi(place)), place);
}

TEST(VavoZaruzBuffs, FadeAndOneWithoutDurationIsOverEvenInAPause) {
  JDStat stat;
  stat.AddBuff({"Bump", 10, 2});
  stat.AddBuff({"Bump", 10, 2});
  stat.AddBuff({"Nothing", 7, 0});
  stat.Update(0);
  // The second Bump takes the place of the first instead of adding up to 20, and the buff without
  // duration is gone though no time has passed.
  EXPECT_EQ(stat.DefaultValue, 10);
  EXPECT_EQ(stat.Buffs.size(), 1u);
  stat.Update(1);
  // Half of the 2 seconds is over, so half of the 10 is left.
  EXPECT_EQ(stat.DefaultValue, 5);
}

TEST_F(VavoZaruzRules, WhoDoesntSteerSeldomWins) {
  EXPECT_LE(CountIdleWins(1, 10), 2);
  EXPECT_LE(CountIdleWins(2, 10), 2);
  EXPECT_LE(CountIdleWins(5, 10), 2);
}

TEST_F(VavoZaruzRules, WhoLosesIsToldHisPlace) {
  Launch(2);
  GetIntoPlay();
  ASSERT_TRUE(PlayLevel(&Player::Lose) == Ending::Lost);
  // Orders count from 0, so this means fifth place or worse, and the label shows one more than the
  // order.
  EXPECT_GT(Car().MyCurrentOrder, 3);
  EXPECT_EQ(FindObject("Final Place")->Find<Label>()->Text,
            VavoZaruzCarOrderUI::GetFullStringForOrder(Car().MyCurrentOrder + 1));
}

TEST_F(VavoZaruzRules, CarsThatAreLevelKeepTheirPlaces) {
  Field().Unsetup(false);
  Field().CarsToSpawnCount = 20;  // a short list comes out in order from any sort
  Field().Setup();
  const auto before = Field().CarOrderList;
  // With all cars at the same point, only a sort that keeps equal ones in their order can leave
  // the list unchanged.
  for (const auto& car : before) car->CurrentSegmentIndex = 0, car->CurrentTValue = 0.5f;
  Field().RecalculateOrder();
  EXPECT_TRUE(Field().CarOrderList == before);
  // The same again for the road's own list at the end, with every order made equal.
  for (const auto& car : before) car->MyCurrentOrder = 0;
  Road().EvaluateGameEnd();
  EXPECT_TRUE(Road().CarBaseByOrderList == before);
}

TEST_F(VavoZaruzRules, TheRoadTurnsWithinItsLimitAndStaysUnderThePlayer) {
  Road().MaxGeneratedSegmentCount = 40;
  while (Road().GeneratedSegmentCount < 40) {
    Road().GenerateNextSegmentFinal();
    const RoadFrame end = Road().GetFrame(Road().GeneratedSegmentCount - 1, 1);
    EXPECT_NEAR(SignedAngle(end.Forward, Vector3::Forward, Vector3::Up), Road().CurrentAngle, 0.2f);
    EXPECT_LT(std::abs(Road().CurrentAngle), Road().LimitAngle);
  }
  EXPECT_TRUE(Road().CurrentSegment->GetObject().IsActive());
}

TEST_F(VavoZaruzRules, RecentringTakesTheStartGateAlong) {
  // Measured from the start of the road, so the value stays the same only if gate and road are
  // moved together.
  const auto gate = [] { return Road().StartObjectTransform->GetPosition() - Road().GetFrame(0, 0).Position; };
  const Vector3 before = gate();
  Car().MaximumDistanceFromWorldCenter = 5;
  Someone->Wait(1.5f);
  // Shows that the road really was moved back, without which the next check would pass idly.
  EXPECT_LT(Road().GetFrame(0, 0).Position.z, -5);
  EXPECT_LT(Distance(gate(), before), 0.01f);
}

TEST_F(VavoZaruzRules, ARivalThatIsHitSidewaysFliesOff) {
  VavoZaruzCarAICurve& rival = *Field().CarAIList[0];
  // Puts the rival level with the car and 3 to its side, so that the drag to the right runs into
  // it.
  rival.CurrentTValue = Car().CurrentTValue;
  rival.XPositionCurrent = 3;
  Someone->Drag({0.5f, 0.3f}, {0.7f, 0.3f}, 0.2f);
  Someone->Wait(0.4f);
  EXPECT_FALSE(rival.CanUpdatePosition);
  EXPECT_GT(rival.GetTransform().GetPosition().y, 1);
}

TEST_F(VavoZaruzRules, TheViewMovesOnInEveryFrameAlsoBetweenPhysicsSteps) {
  Someone->Wait(0.5f);
  const Transform& rig = *VavoZaruzCameraManager::Instance->CameraTransformToRotateY;
  for (int frame = 0; frame < 12; ++frame) {
    const float before = rig.GetPosition().z;
    Someone->Frame();
    // If the view moved only with physics steps, some frames would show no progress and others too
    // much.
    EXPECT_NEAR(rig.GetPosition().z - before, Car().CurrentTSpeedInUnits * Time::Step, 0.06f);
  }
}

TEST_F(VavoZaruzRules, AKerbSlowsTheCarThatScrapesIt) {
  Someone->Wait(0.6f);
  const float speed = Car().CurrentTSpeedInUnits;
  // Far enough out to scrape the kerb. The wait is short, so that the loss is read before the car
  // has regained its speed.
  Car().XPositionNew = 5.2f;
  Someone->Wait(0.08f);
  EXPECT_LT(Car().CurrentTSpeedInUnits, speed);
}

TEST_F(VavoZaruzRules, NoLookComesTwiceBeforeAllWereDealt) {
  std::vector<int> models, paints;
  VavoZaruzCarVisualManager::Instance->GenerateData(8, models, paints);
  std::set<std::pair<int, int>> looks;
  for (int i = 0; i < 8; ++i) looks.emplace(models[i], paints[i]);
  // A model or a paint may come again, but no pair of the two.
  EXPECT_EQ(looks.size(), 8u);
}

}  // namespace
