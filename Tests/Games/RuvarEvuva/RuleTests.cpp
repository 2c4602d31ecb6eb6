/*
 * Checks what walls, bumps, heat and stairs do to a column of cubes, and what the ride pays. Most
 * tests start from `RideAlone`, which takes away enemies, pickups and wear so that the count
 * changes only by the rule in question, and then move the rider or call his methods. `PlayLevel`
 * without a way to play lets time pass and tells how the level ended.
 */
#include "Games/RuvarEvuva/RuvarEvuvaCubes.h"
#include "Games/RuvarEvuva/RuvarEvuvaEnemies.h"
#include "Games/RuvarEvuva/RuvarEvuvaEntityController.h"
#include "Games/RuvarEvuva/RuvarEvuvaObstacles.h"
#include "Tests/Games/Match.h"
#include "ZidFramework/Meta/Currency.h"

using namespace engine;

namespace {

struct CubeRace : Match {
  // The player alone, on so many cubes that don't wear off.
  RuvarEvuvaEntityController& RideAlone(int cubes, int level = 1) {
    Launch(level);
    GetIntoPlay();
    for (const auto& enemy : FindAllInScenes<RuvarEvuvaEnemyController>()) enemy->GetObject().SetActive(false);
    RuvarEvuvaCubePickup::DestroyAllReferences();
    RuvarEvuvaEntityController& rider = *FindInScenes<RuvarEvuvaPlayerController>()->Entity;
    rider.LoseStackItemsOverTime = false;
    // The call takes a difference: a rider who has 2 cubes and should have 5 gets 3.
    rider.ChangeStackItemCount(cubes - rider.GetCurrentStackItemCount(), false, false, false);
    return rider;
  }
};

TEST_F(Play, AWallIsAsHighAsTheColumnsThatARiderTouches) {
  Open("Wall: { at: [-4.5, 0, 0], components: { RuvarEvuvaObstacleWall: { MyTransform: . } } }");
  // At -0.505 the height is still 1 and at -0.6 it is 2, so a hair's breadth over the edge is
  // forgiven. Left of the wall there is nothing, as at -5.6, but to the right the last height goes
  // on, as at 9.
  const std::pair<float, int> cases[] = {{0.5f, 1},  {0, 1},     {1.505f, 2}, {1.8f, 3}, {-0.505f, 1},
                                         {-0.6f, 2}, {-5.2f, 4}, {-5.6f, 0},  {4.9f, 4}, {9, 4}};
  for (const auto& [x, height] : cases) EXPECT_EQ(FindInScenes<RuvarEvuvaObstacleWall>()->GetHeightAt(x), height) << x;
}

TEST(CubeRacePayout, IsRoundedUpButNotForTheLastBitOfAFloat) {
  EXPECT_EQ(RuvarEvuvaCurrencyController::GetPayout(7, 1.2f), 9);
  EXPECT_EQ(RuvarEvuvaCurrencyController::GetPayout(0, 3), 0);
  // In floats 1.2f + 0.2f is slightly more than 1.4, so five times that is just above 7 and plain
  // rounding up would give 8.
  EXPECT_EQ(RuvarEvuvaCurrencyController::GetPayout(5, 1.2f + 0.2f), 7);
}

TEST_F(CubeRace, ABumpTakesAShareOfTheColumn) {
  for (const auto& [before, after] : {std::pair(10, 7), {4, 3}, {2, 2}, {1, 1}}) {
    RuvarEvuvaEntityController& rider = RideAlone(before);
    rider.ApplyBump(Vector3::Zero);
    PlayLevel(nullptr, 0.3f);  // it can't take them back
    EXPECT_EQ(rider.GetCurrentStackItemCount(), after);
  }
}

TEST_F(CubeRace, TheStairThatIsReachedMultipliesTheEarnings) {
  // The 10 coins earned below become 12, 18 and 36, by factors of 1.2, 1.8 and 3.6. Further cubes
  // are used up on the way, so one is left each time.
  for (const auto& [cubes, left, paid] : {std::tuple(1, 1, 12), {5, 1, 18}, {14, 1, 36}}) {
    RuvarEvuvaEntityController& rider = RideAlone(cubes);
    const int before = CurrencyController::Instance->GetCurrentCurrency();
    CurrencyController::Instance->AddCurrency(10);
    rider.MainRigidbody->SetPosition({0, 0, rider.EndZPosition - 1});
    ASSERT_TRUE(PlayLevel(nullptr, 10) == Ending::Won);
    EXPECT_EQ(rider.GetCurrentStackItemCount(), left);
    EXPECT_EQ(CurrencyController::Instance->GetCurrentCurrency() - before, paid);
  }
}

TEST_F(CubeRace, MeltedCubesAreGoneAndTheLastOneStays) {
  RuvarEvuvaEntityController& rider = RideAlone(5, 2);
  rider.CurrentForwardSpeedFactor = 0;
  const Vector3 heat = FindInScenes<RuvarEvuvaMeltingArea>()->GetTransform().GetPosition();
  rider.CurrentX = heat.x;
  rider.MainRigidbody->SetPosition(heat);
  PlayLevel(nullptr, 3);
  EXPECT_EQ(rider.GetCurrentStackItemCount(), 1);
  EXPECT_FALSE(FindInScenes<RuvarEvuvaCubePickup>());
}

TEST_F(CubeRace, AnEnemyTakesWallsInOrderAlsoWhereManyStandLevel) {
  Launch();
  GetIntoPlay();
  const auto wall = FindInScenes<RuvarEvuvaObstacleWall>();
  // One wall at 8 hides among 39 at 12; so many equal ones bring out an ordering that is not
  // strict.
  for (int i = 0; i < 40; ++i) Copy(wall, Vector3(20, 0, i == 30 ? 8 : 12), Quaternion::Identity);
  const auto enemies = FindInScenes<RuvarEvuvaEnemyMainController>();
  enemies->Setup();
  PlayLevel(nullptr, 0.1f);
  EXPECT_EQ(enemies->EnemyInstanceList.back()->NextWall->MyTransform->GetPosition().z, 8);
}

TEST_F(CubeRace, AWallThatTakesNothingLeavesNoGhost) {
  RuvarEvuvaEntityController& rider = RideAlone(3);
  // With 3 as the least count, none of the 3 cubes can be taken, yet the ghost state must still
  // end and give the collider back.
  rider.StackItemMinCount = 3;
  rider.ChangeStackItemCount(-1, true, false, true);
  rider.Ghost();
  PlayLevel(nullptr, 0.6f);
  EXPECT_TRUE(rider.Find<Collider>()->IsEnabled());
}

TEST_F(CubeRace, AColumnThatHangsStaysUpWhenItLosesACube) {
  RuvarEvuvaEntityController& rider = RideAlone(6);
  rider.ChangeStackItemCount(-2, true, false, true);
  rider.ChangeStackItemCount(-1, false, false, false);
  // 6 - 2 - 1 leaves 3 cubes, but the rider stays at 6 while he hangs and sinks to 3 only later.
  EXPECT_NEAR(rider.HumanoidTransform->GetPosition().y, 6, 0.01f);
  PlayLevel(nullptr, 1.2f);
  EXPECT_NEAR(rider.HumanoidTransform->GetPosition().y, 3, 0.1f);
}

TEST_F(CubeRace, StairsRightAtTheLineTakeACubeThereOrEndTheLevel) {
  Someone->MeantErrors = {"no cubes on stair enter"};
  // With three cubes the first stair takes one and the level goes on. A single cube can't be
  // given, so the level is won at stair 0, with the error that is expected above.
  for (const int cubes : {3, 1}) {
    RuvarEvuvaEntityController& rider = RideAlone(cubes);
    rider.StairOffsetFromEndZ = 0;
    rider.MainRigidbody->SetPosition({0, 0, rider.EndZPosition - 0.1f});
    EXPECT_EQ(PlayLevel(nullptr, 0.1f) == Ending::Won, cubes == 1);
    EXPECT_EQ(rider.CurrentStairHeightCount, cubes == 1 ? 0 : 1);
  }
}

}  // namespace
