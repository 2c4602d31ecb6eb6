/*
 * Writes small rooms as text and checks how mops slide in them and what a restart leaves behind.
 * `Enter` puts the text into the loaded level and restarts, so that the grid is built from it.
 * Cells are parted by semicolons and rows by line ends. Several tests then call the first mop's
 * swipe handler themselves and wait for the slide.
 */
#include "Games/Rur3E/Rur3ELogicController.h"
#include "Games/Rur3E/Rur3EViews.h"
#include "Tests/Games/Match.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;
using namespace Rur3E;

namespace {

struct MopRoom : Match {
  static Rur3ELogicController& Rules() { return *Rur3ELogicController::Instance; }
  // Looked up on each call, since a restart may put another mop there; `at` throws if there is
  // none.
  static Rur3EPlayerMainController& Mop() { return *Rules().PlayerInstances.at(0); }

  void Restart() {
    Someone->TapButton("Pause");
    Someone->TapButton("Restart");
    GetIntoPlay();
    Someone->Wait(1.2f);
  }
  void Enter(const std::string& text) {
    Launch();
    GetIntoPlay();
    ThisLevel::GetData<Rur3E_LevelDataSerializable_GenericGrid>().LevelDataAreaString = text;
    Restart();
  }
};

TEST(MopLevelText, DropsEmptyCellsAndLineEndsOfAnyMachine) {
  Rur3E_LevelDataSerializable_GenericGrid level;
  level.LevelDataAreaString = "W;;F\r\n\r\nW;P;O\r\n";
  level.ParseLevelData();
  ASSERT_EQ(level.Data.size(), 2u);
  EXPECT_EQ(level.Data[0].IDList, (std::vector<std::string>{"W", "F"}));
  EXPECT_EQ(level.Data[1].IDList, (std::vector<std::string>{"W", "P", "O"}));
}

TEST_F(MopRoom, ASlideWithoutATargetLeavesTheMopWhereItIs) {
  // Only to the right is there a W to stop at: the mop starts in column 2, crosses 3 and 4 and
  // stops before 5, hence z = 4. Up or down it would run out of the grid.
  Enter("W;_;M;.;.;W\nW;W;.;W;W;W");
  const Vector3 start = Mop().GetTransform().GetPosition();
  for (const SwipeDirection way : {SwipeDirection::Left, SwipeDirection::Up, SwipeDirection::Down}) {
    Mop().OnSwipeCallback(way);
    Someone->Wait(1);
    EXPECT_EQ(Mop().GetTransform().GetPosition(), start);
  }
  Mop().OnSwipeCallback(SwipeDirection::Right);
  Someone->Wait(1);
  EXPECT_NEAR(Mop().GetTransform().GetPosition().z, 4, 0.001f);
}

TEST_F(MopRoom, ALossThatWasDueEndsWithItsLevel) {
  Enter("W;.;M;X");
  Mop().OnSwipeCallback(SwipeDirection::Right);
  Someone->Wait(0.5f);
  EXPECT_FALSE(Mop().CanMove());
  Restart();
  EXPECT_TRUE(PlayLevel(nullptr, 4) == Ending::None);
}

TEST_F(MopRoom, ASlideAndTheWinThatWasDueEndWithTheirLevel) {
  Enter("W;M;.;.;.;W");
  // The first round resets in mid-slide, the second once the floor is clean and the win is on its
  // way. Neither may reach into the level that follows.
  for (const bool isClean : {false, true}) {
    Mop().OnSwipeCallback(SwipeDirection::Right);
    Someone->Wait(isClean ? 0.5f : 0.02f);
    ASSERT_EQ(Rules().CheckIfAllIsClear(), isClean);
    GameplayManager::Instance->DoResetLevelKeepScore();
    ASSERT_TRUE(PlayLevel(nullptr, 3) == Ending::None) << isClean;
  }
}

TEST_F(MopRoom, ASwipeInThePauseMovesNothing) {
  Enter("W;M;.;W");
  Someone->TapButton("Pause");
  // The one cell to clean lies to the right, so this swipe would clear the room if it counted.
  Someone->Drag({0.2f, 0.1f}, {0.8f, 0.1f});
  EXPECT_FALSE(Rules().CheckIfAllIsClear());
}

TEST_F(MopRoom, TheCheckNamesEachUnlistedID) {
  // The ID is listed once for each cell that holds it, here two, but in a single error.
  Someone->MeantErrors = {"IDs missing for levelDataSO Slip:2 IDs: \"?\", \"?\""};
  Launch();
  const auto level = Make<LevelDataSO_Rur3E_GenericGridSO>();
  level->Name = "Slip";
  level->LevelDataSerializable.LevelDataAreaString = "W;?;_\n?;M";
  Rules().LevelController->CheckIDLevelData(level);
  EXPECT_EQ(Logged.Count(LogLevel::Error), 1);
}

TEST_F(MopRoom, TheHintGoesWithTheFirstSwipeAndForGoodAfterTheSecondLevel) {
  Launch();
  for (const bool isShown : {true, true, false}) {
    GetIntoPlay();
    const auto hint = Rur3ETutorialController::Instance->TutorialGestures;
    EXPECT_EQ(hint->IsActive(), isShown);
    PlayLevel(&Player::Win, 2);
    EXPECT_FALSE(hint->IsActive());
    GameplayManager::Instance->GameWon();
  }
}

}  // namespace
