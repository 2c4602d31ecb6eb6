/*
 * Checks how a bid moves the money, how the test of a product starts, and that nothing still due
 * outlives its level. `Begin` enters a level, waits a second and hands out its manager; a bid then
 * runs in the order `StartTestingPhase`, `EndTestingPhase`, `AnswerBid`. Tests that need a certain
 * product alter its fields before the phase starts, so that it starts with them.
 */
#include <cfenv>

#include "Games/RurirUziz/RurirUzizTesting.h"
#include "Tests/Games/Match.h"
#include "ZidFramework/Core/GameplayManager.h"

using namespace engine;

namespace {

struct Pitch : Match {
  Ref<RurirUzizGameManager> Begin(int level) {
    Launch(level);
    GetIntoPlay();
    Someone->Wait(1);
    return FindInScenes<RurirUzizGameManager>();
  }
};

TEST_F(Pitch, ABidIsPaidOnceAndBringsItsProfitLater) {
  const auto game = Begin(1);
  const float left = game->GetCurrentMoney() - game->GetPrice();
  game->StartTestingPhase();
  game->EndTestingPhase(true);
  game->AnswerBid(true);
  // The second answer must neither charge the price again nor bring the earnings twice.
  game->AnswerBid(true);
  EXPECT_FLOAT_EQ(game->GetCurrentMoney(), left);
  Someone->Wait(1.2f);
  EXPECT_FLOAT_EQ(game->GetCurrentMoney(), left + game->CurrentProduct->MaxEarnings);
}

TEST_F(Pitch, APedestalThatTurnsBackGoesOnFromWhereItIs) {
  Begin(1);
  const auto pedestal = FindInScenes<RurirUzizProductPlatformController>();
  const auto height = [&] { return pedestal->GetTransform().GetPosition().y; };
  const float rest = height();
  pedestal->SetPlatformUp(true);
  Someone->Wait(0.2f);
  const float reached = height();
  EXPECT_GT(reached, rest);
  pedestal->SetPlatformUp(false);
  // Checked in the same instant, so a jump to either end would show. The way back may then take
  // 0.25 seconds at most.
  EXPECT_NEAR(height(), reached, 0.001f);
  Someone->Wait(0.25f);
  EXPECT_NEAR(height(), rest, 0.001f);
}

TEST_F(Pitch, EachItemBeginsWhollyDirty) {
  const auto game = Begin(1);
  game->CurrentProduct->Type = RurirUzizProductType::Cleaning;
  for (int test = 0; test < 2; ++test) {
    FindInScenes<RurirUzizTestingPhaseController>()->StartTestingPhase();
    EXPECT_EQ(FindObject("Dirt")->Find<SpriteRenderer>()->Color.a, 1);
  }
}

TEST_F(Pitch, TheStartingMoneyIsNoGainOrLoss) {
  Launch(2);
  GetIntoPlay();
  EXPECT_FALSE(FindObject("First Tag"));
}

TEST_F(Pitch, AProfitThatIsStillDueGoesWithItsLevel) {
  const auto game = Begin(1);
  const float start = game->GetCurrentMoney();
  // So large that a profit arriving late could not be overlooked.
  game->CurrentProduct->MaxEarnings = 1e6f;
  game->StartTestingPhase();
  game->EndTestingPhase(true);
  game->AnswerBid(true);
  GameplayManager::Instance->GoToMenu();
  GetIntoPlay();
  EXPECT_TRUE(PlayLevel(nullptr, 4) == Ending::None);
  EXPECT_EQ(game->GetCurrentMoney(), start);
  EXPECT_EQ(game->CurrentProductIndex, 1);
}

TEST_F(Pitch, AnEndThatIsStillDueGoesWithItsLevel) {
  const auto game = Begin(1);
  for (const auto end : {&RurirUzizGameManager::GameWon, &RurirUzizGameManager::GameLost}) {
    std::invoke(end, *game);
    GameplayManager::Instance->GoToMenu();
    GetIntoPlay();
    ASSERT_TRUE(PlayLevel(nullptr, 2) == Ending::None);
  }
}

// A cleaner without any endurance to wear down.
struct PerfectCleaner : RurirUzizCleaningController {
  // Naming the member through the derived class grants access to it, yet the pointer fits any
  // `RurirUzizCleaningController`, so the tool needs no cast and no `PerfectCleaner` has to exist.
  static void Make(RurirUzizCleaningController& tool) { tool.*& PerfectCleaner::_minProductEndurance = 0; }
};

TEST_F(Pitch, WhatNeedsNoWipeIsCleanAtOnce) {
  const auto game = Begin(1);
  game->CurrentProduct->Type = RurirUzizProductType::Cleaning;
  const auto tool = FindObject("Bench")->FindInChildren<RurirUzizCleaningController>(true);
  PerfectCleaner::Make(*tool);
  game->CurrentProduct->ChanceOfSuccess = 1;
  // The flag stays set until it is cleared, so an earlier division could speak for this one. It
  // shows a division by the endurance of 0 even where the result would look right.
  std::feclearexcept(FE_DIVBYZERO);
  game->StartTestingPhase();
  EXPECT_FALSE(std::fetestexcept(FE_DIVBYZERO));
  EXPECT_EQ(FindObject("Dirt")->Find<SpriteRenderer>()->Color.a, 0);
}

TEST_F(Pitch, APoorProductBurnsBlack) {
  const auto game = Begin(2);
  game->StartTestingPhase();
  const auto look = FindObject("Test Spot")->FindInChildren<MeshRenderer>();
  const auto fresh = look->GetSharedMaterial();
  // Three places for 0.9 seconds each, 2.7 in all, have to be enough to change the material.
  for (const float x : {0.3f, 0.5f, 0.7f}) Someone->Hold({x, 0.4f}, 0.9f);
  EXPECT_FALSE(look->GetSharedMaterial() == fresh);
}

}  // namespace
