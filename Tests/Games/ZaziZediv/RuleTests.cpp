/*
 * Checks the puzzle's rules on small grids written as text: which states are hopeless, how far
 * juice runs, and what ends together with a level. A typical test starts a level with Begin, swaps
 * its grid and goal through Rewrite, acts on a cell or a gate, and reads the outcome from the
 * cells and the logic controller. The game is reached through its static Instance, so Begin has to
 * come first.
 */
#include "Engine/Platform/Input.h"
#include "Games/ZaziZediv/ZaziZedivViews.h"
#include "Tests/Games/Match.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

namespace {

struct ZaziZedivRules : Match {
  static ZaziZedivMainController& Game() { return *ZaziZedivMainController::Instance; }
  static std::string JuiceAt(int x, int y) { return Game().GridController->GetCell(x, y)->GetSubstanceID(); }
  void Begin(int level) {
    Launch(level);
    GetIntoPlay();
  }
  // The standing level, written anew.
  static void Rewrite(const std::string& grid, const std::string& goal) {
    // Both texts are parsed before Clear and the two Setup calls, so the puzzle is rebuilt from
    // the new data and not from the level that was launched.
    auto& level = ThisLevel::GetData<LevelDataSerializable_ZaziZediv>();
    level.LevelData.LevelDataAreaString = grid;
    level.GoalData.LevelDataAreaString = goal;
    level.ConvertStringsToData();
    Game().Clear();
    Game().LogicController->Setup();
    Game().Setup();
  }
};

TEST_F(ZaziZedivRules, OnlyHopelessGridsAreLost) {
  const struct {
    const char *row, *goal;
    // The goal describes the row under the three sources R, Y and B. In the third case Y can step
    // left into the empty middle and let B drop in behind it. In the fourth, R sits at the right
    // with Y on its way home, so it can't get out of the place where B belongs.
    bool isLost;
  } cases[] = {{"B g / g /", "G G R", false}, {"B g Y g R", "G G R", false}, {"R g / g Y", "R Y B", false},
               {"Y g / g R", "R Y B", true},  {"Y g R g B", "R Y B", true},  {"R g / g B", "G G R", true},
               {"O g / g O", "O O B", false}, {"R g R g /", "R Y B", true}};
  Begin(1);
  for (const auto& [row, goal, isLost] : cases) {
    // A slash is an empty cell, w a wall and g a gate. Cells and the edges between them alternate,
    // both along a line and from line to line.
    Rewrite(Join("+ w + w + w +\nw R w Y w B w\n+ g + g + g +\nw ", row, " w\n+ w + w + w +"), goal);
    EXPECT_EQ(Game().LogicController->IsGridStateUnwinnable(), isLost) << row << " for " << goal;
  }
}

TEST_F(ZaziZedivRules, AWrongRowIsNotHopelessWhereJuiceCanRise) {
  Begin(6);
  // The bottom row holds Y R where R Y is wanted, but the empty row above it leaves room to lift
  // the juices and sort them anew.
  Rewrite("+ w + w +\nw R w Y w\n+ g + g +\nw / g / w\n+ g + g +\nw Y g R w\n+ w + w +", "R Y\nR Y");
  EXPECT_FALSE(Game().LogicController->IsGridStateUnwinnable());
}

TEST_F(ZaziZedivRules, ATankThatNoDragCanChangeIsLost) {
  Begin(2);
  const auto isLost = [](const char* lower) {
    // No cell is empty, so only mixing can change anything. With R G at the bottom, each neighbour
    // is the same juice or one that doesn't mix; with R Y, a mix is left.
    Rewrite(Join("+ w + w +\nw R w Y w\n+ g + g +\nw R g G w\n+ g + g +\nw ", lower, " w\n+ w + w +"), "R G\nO G");
    return Game().LogicController->IsGridStateUnwinnable();
  };
  EXPECT_TRUE(isLost("R g G"));
  EXPECT_FALSE(isLost("R g Y"));  // these two still mix
}

TEST_F(ZaziZedivRules, ACallDropsTheJuiceThatIsDragged) {
  Begin(1);
  Someone->Wait(0.5f);
  const Ref<ZaziZedivCell> source = Game().GridController->GetCell(1, 0);
  const Ref<ZaziZedivEdge> gate = source->EdgeList[ZaziZedivCell::Down];
  Someone->Down(Player::OnScreen(source->MyTransform->GetPosition()));
  Someone->Wait(0.1f);
  ASSERT_TRUE(gate->IsEdgeCurrentlyOpened());
  // The touch disappears without the player's Up, and the gate that the press has opened must
  // still close again.
  Input::ReleaseAll();
  Someone->Wait(1);
  EXPECT_FALSE(gate->IsEdgeCurrentlyOpened());
  EXPECT_TRUE(FindInScenes<ZaziZedivTutorialController>()->Canvas->IsEnabled());
}

TEST_F(ZaziZedivRules, AMoveThatStillRunsEndsWithItsLevel) {
  Begin(4);
  Game().GridController->GetEdge(1, 2)->InvokeOnEdgeButtonPressed();
  // The reset comes right after the press, while the juice is still running. The fill has to go
  // with the old level, log nothing and leave the input free.
  GameplayManager::Instance->DoResetLevelKeepScore();
  Someone->Wait(1);
  EXPECT_EQ(Logged.Count(LogLevel::Error) + Logged.Count(LogLevel::Warning), 0);
  EXPECT_FALSE(FindInScenes<ZaziZedivFill>());
  EXPECT_TRUE(Game().LogicController->CanUseInput);
}

TEST_F(ZaziZedivRules, TheWaitForTheWinOrTheLossEndsWithItsLevel) {
  Begin(1);
  ZaziZedivLogicController& rules = *Game().LogicController;
  // Three seconds are long enough for the pour to be over after one second while the ending is
  // still due. The three seconds played after the reset then cover the rest of the delay, in which
  // a wait that was not cancelled would end the new level.
  rules.TimeDelayBeforeGameEnd = 3;
  // The single cell receives R, so the goal R leads to a win and the goal Y to a loss.
  for (const std::string goal : {"R", "Y"}) {
    Rewrite("+ w +\nw R w\n+ g +\nw / w\n+ w +", goal);
    const Ref<ZaziZedivCell> source = Game().GridController->GetCell(0, 0);
    rules.OnCellPressed(source);
    // Nothing lies under the finger at the release; the position one unit below the source is what
    // points to the gate.
    rules.OnCellReleased(nullptr, source->MyTransform->GetPosition() + Vector3::Down);
    Someone->Wait(1);
    ASSERT_TRUE(JuiceAt(0, 1) == "R" && !rules.CanUseInput && IsInPlay()) << goal;
    GameplayManager::Instance->DoResetLevelKeepScore();
    EXPECT_TRUE(PlayLevel(nullptr, 3) == Ending::None) << goal;
  }
}

TEST_F(ZaziZedivRules, AGateBetweenJuicesThatDontMixIsRefused) {
  Begin(4);
  Rewrite("+ w + w +\nw R w Y w\n+ g + g +\nw G go B w\n+ w + w +", "O O");
  Game().GridController->GetEdge(2, 3)->InvokeOnEdgeButtonPressed();
  Someone->Wait(1);
  EXPECT_EQ(JuiceAt(0, 1) + JuiceAt(1, 1), "GB");
  EXPECT_TRUE(Game().LogicController->CanUseInput);
}

TEST_F(ZaziZedivRules, JuiceRunsOnUpToAFork) {
  Begin(4);
  Rewrite("+ w + w +\nw R w Y w\n+ gc + gc +\nw / gc / w\n+ go + gc +\nw / go / w\n+ go + gc +\nw / gc / w\n+ w + w +",
          "R R\nR R\nR R");
  // Edge (1, 2) is the gate under R. The juice passes (0, 1) and halts at (0, 2), from where both
  // the way down and the way right stand open.
  Game().GridController->GetEdge(1, 2)->InvokeOnEdgeButtonPressed();
  Someone->Wait(2);
  EXPECT_EQ(Join(JuiceAt(0, 0), ",", JuiceAt(0, 1), ",", JuiceAt(0, 2), ",", JuiceAt(0, 3), ",", JuiceAt(1, 2)),
            "R,,R,,");
}

TEST_F(ZaziZedivRules, AStuckPlayerCanStartOver) {
  Begin(4);
  // The B is put in by hand, so its absence afterwards shows that the grid was rebuilt, while the
  // level number stays at 4.
  Game().GridController->GetCell(0, 1)->SetSubstanceID("B");
  Let([&] { Someone->TapButton("Start Over"); }, 2);
  Someone->Wait(0.5f);
  EXPECT_TRUE(IsInPlay());
  EXPECT_EQ(Player::Level(), 4);
  EXPECT_EQ(JuiceAt(0, 1), "");
}

TEST_F(ZaziZedivRules, SlipsInTheTextBecomeWalls) {
  Someone->MeantErrors = {"no whole rectangle", "on its border"};
  Begin(1);
  // Two slips, one error each: a gate at entry 1 of the top border, and a last row that breaks off
  // before its second cell and its closing wall.
  Rewrite("+ g + w +\nw R w Y w\n+ g + g +\nw /", "R Y");
  EXPECT_EQ(Logged.Count(LogLevel::Error), 2);
  EXPECT_FALSE(Game().GridController->GetEdge(1, 0)->IsGate());
  EXPECT_EQ(JuiceAt(1, 1), "");
}

TEST_F(ZaziZedivRules, TheGoalIsPaintedFromTheTop) {
  Begin(1);
  const Ref<Texture> goal = FindInScenes<ZaziZedivMainView>()->RawImage->Texture;
  EXPECT_EQ(Vector2Int(goal->GetWidth(), goal->GetHeight()), Vector2Int(28, 19));
  // Both samples lie in column 22, one in each half of the 19 rows, so a goal painted upside down
  // would swap the two colours.
  EXPECT_TRUE(Pixel(goal->GetPixel(22, 14)) == Pixel(Game().VisualController->GetColorForID("B")));
  EXPECT_TRUE(Pixel(goal->GetPixel(22, 4)) == Pixel(Game().VisualController->GetColorForID("Y")));
}

}  // namespace
