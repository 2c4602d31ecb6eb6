/*
 * Checks where the number of balls comes from, when running out loses the level, and how a pane
 * breaks. Counts are set directly in the level data or the controller, and the player then wastes
 * or uses the balls.
 */
#include "Games/ZaduzOdeRevav/ZaduzOdeRevavBalls.h"
#include "Tests/Games/Match.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

namespace {

TEST_F(Match, ALevelWithoutACountGetsTheControllersOwnAnew) {
  Launch(2);
  GetIntoPlay();
  ASSERT_TRUE(PlayLevel(&Player::Lose) == Ending::Lost);
  // A count of 0 in the level data hands the choice to the controller, whose own count must not
  // run out as the level's just did.
  ThisLevel::GetData<LevelDataSerializable_ZaduzOdeRevav>().InitialBallCount = 0;
  GetIntoPlay();
  EXPECT_TRUE(PlayLevel(nullptr, 1) == Ending::None);
  EXPECT_TRUE(PlayLevel(&Player::Lose, 6) == Ending::None);
  EXPECT_GT(FindInScenes<ZaduzOdeRevavBallMainController>()->BallInstanceList.size(), 6u) << "its own has no end";
}

TEST_F(Match, TheControllersOwnCountIsFullAtEachStart) {
  Launch(1);
  const auto balls = FindInScenes<ZaduzOdeRevavBallMainController>();
  GetIntoPlay();
  GameplayManager::Instance->Unsetup(true);
  balls->InitialBallCount = 2;
  GameplayManager::Instance->DoResetLevelKeepScore();
  // The second round shows that the count is filled up again after it was used up.
  for (int round = 0; round < 2; ++round) {
    GetIntoPlay();
    EXPECT_EQ(balls->GetCurrentBallCount(), 2);
    ASSERT_TRUE(PlayLevel(&Player::Lose) == Ending::Lost);
  }
}

TEST_F(Match, TheLastBallMayFallAndBounce) {
  Launch(2);
  GetIntoPlay();
  FindInScenes<ZaduzOdeRevavBallMainController>()->SetCurrentBallCount(1);
  // With the last ball still on its way the level may not be lost yet; only the longer wait below
  // ends it.
  EXPECT_TRUE(PlayLevel(&Player::Win, 3) == Ending::None);
  EXPECT_TRUE(PlayLevel(nullptr, 30) == Ending::Lost);
}

TEST_F(Match, APaneCracksFirstAndShattersWithItsLastLife) {
  Launch(2);
  GetIntoPlay();
  const auto& panes = FindInScenes<ZaduzOdeRevavGlassMainController>()->GlassInstancesList;
  // Holds its own reference, so the pane can still be examined after the list, which is watched
  // through panes, has dropped it.
  const auto pane = *std::ranges::find_if(panes, [](const auto& each) { return each->InitialLifeCount == 2; });
  pane->Fracture(-1);
  EXPECT_TRUE(pane->FracturedRootSceneObject->IsActive() && pane->WholeRootSceneObject->IsActive());
  EXPECT_EQ(std::ranges::count(panes, pane), 1);
  pane->Fracture(-1);
  EXPECT_EQ(std::ranges::count(panes, pane), 0);
  EXPECT_TRUE(pane->ShardList.at(0)->Find<Rigidbody>());
}

}  // namespace
