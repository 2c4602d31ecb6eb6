/*
 * Drives complete games through touches at fixed shares of the screen and reads their components
 * to see what came of them. Start opens a pack's first scene and taps its start button; after that
 * the tests wait for a place or a state with Until before the next touch, as the runners move on
 * by themselves. EndsWon also waits for the buttons of the end screen, so a TapButton right after
 * it begins the next run.
 */
#include <functional>

#include "Engine/Content/Pack.h"
#include "Engine/Platform/Input.h"
#include "Engine/Platform/Screen.h"
#include "Tests/Play.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/Score.h"
#include "ZidFramework/Geometry/CurveRunner.h"
#include "ZidFramework/Geometry/GridSwipe.h"
#include "ZidFramework/Geometry/StraightRunnerMovement.h"
#include "ZidFramework/Meta/Currency.h"

using engine::Input;

// Small games made of stock parts alone, played by touch: lost, begun again, won.
class Kits : public Play {
 protected:
  // The world goes first, so that no object made from the pack is left when it closes.
  ~Kits() override {
    engine::World::Get().Reset();
    engine::Pack::Get().Close();
  }
  void Start(const std::string& name) {
    engine::Pack& pack = engine::Pack::Get();
    pack.Open("Tests/Packs/" + name);
    engine::World::Get().Open(pack.GetSceneName(0), pack.GetScene(0), 0);
    Frames(2);
    TapButton();
    EXPECT_TRUE(Manager().IsInGameplay());
  }
  // Places are shares of the screen.
  void Tap(float x, float y) { Drag(x, y, 0, 0); }
  void TapButton() { Tap(0.5f, 0.25f); }
  // The way is added to the start, so 0.3 with a way of 0.4 ends at 0.7. A drag rests four frames
  // before it moves and a tap one, so they take six and three frames of play.
  void Drag(float x, float y, float wayX, float wayY) {
    const float width = engine::Screen::Width, height = engine::Screen::Height;
    Input::Down(0, x * width, y * height);
    Frames(wayX != 0 || wayY != 0 ? 4 : 1);
    Input::Move(0, (x + wayX) * width, (y + wayY) * height);
    Frames(1);
    Input::Up(0, (x + wayX) * width, (y + wayY) * height);
    Frames(1);
  }
  // A second counts as 60 frames, so 20 allows up to 1200. The condition is asked before each
  // frame and once more at the end, so it must not change anything.
  bool Until(const std::function<bool()>& condition, float seconds = 20) {
    for (int i = 0; i < seconds * 60 && !condition(); ++i) Frames(1);
    return condition();
  }
  GameplayManager& Manager() { return *GameplayManager::Instance; }
  bool EndsWon() {
    EXPECT_TRUE(Until([&] { return Manager().IsGameStateFinished(); }));
    Seconds(1.2);  // until the end screen's buttons are there
    return Manager().IsGameWon();
  }
};

TEST_F(Kits, LaneRunner) {
  Start("LaneRunnerKit");
  const auto level = engine::FindInScenes<GenericStraightRunnerLevelController>();
  const auto runner = engine::FindInScenes<GenericStraightRunnerMovementController>();
  const std::size_t built = level->InstanceList.size();
  EXPECT_EQ(built, 9u + 24 + 2 + 2 * 6);  // pieces, floors below them and at the finish, pairs of posts
  EXPECT_FLOAT_EQ(level->FinishLineTransform->GetPosition().z, 40);
  Tap(0.75f, 0.12f);
  EXPECT_FALSE(EndsWon());  // straight into the wall ahead

  TapButton();
  EXPECT_TRUE(Until([&] { return Manager().IsInGameplay() && runner->GetPositionZ() > 9; }));
  // The new run must replace what the level built, not add to it: 47 before and after.
  EXPECT_EQ(level->InstanceList.size(), built);
  EXPECT_EQ(engine::FindObject("View")->GetTransform().GetPosition().x, 0);
  Tap(0.25f, 0.12f);
  EXPECT_NEAR(runner->GetPositionX(), -2, 0.01f);
  EXPECT_TRUE(Until([&] { return runner->GetPositionZ() > 13.2f; }));
  Tap(0.75f, 0.12f);
  EXPECT_TRUE(EndsWon());
  EXPECT_EQ(Logged.Count(engine::LogLevel::Error), 0);
}

TEST_F(Kits, FirstGame) {
  Start("FirstGame");
  const auto chick = engine::FindInScenes<GenericStraightRunnerMovementController>();
  EXPECT_FALSE(EndsWon());  // straight into a log, over one coin
  EXPECT_EQ(CurrencyController::Instance->GetCurrentCurrency(), 1);

  TapButton();
  // The chick has to be back near the start first; a place left from the lost run could already be
  // past 9 and set off the first drag at once.
  EXPECT_TRUE(Until([&] { return Manager().IsInGameplay() && chick->GetPositionZ() < 5; }));
  const std::pair<float, float> kDrags[] = {{9, -0.5f}, {24, 0.3f}, {38, 0.3f}, {45, -0.3f}, {50, -0.4f}};  // at z
  for (const auto& [z, way] : kDrags) {
    EXPECT_TRUE(Until([&] { return chick->GetPositionZ() > z; })) << z;
    Drag(0.5f, 0.5f, way, 0);
  }
  EXPECT_TRUE(EndsWon());
  Seconds(1);
  EXPECT_EQ(CurrencyController::Instance->GetCurrentCurrency(), 9);
  EXPECT_EQ(ScoreManager::Instance->DisplayScore, 5);
  EXPECT_EQ(Logged.Count(engine::LogLevel::Error), 0);
}

TEST_F(Kits, GridSwipeOnAFaultyBoard) {
  Start("GridSwipeKit");
  const auto board = engine::FindInScenes<GenericGridLevelController>();
  const auto piece = engine::FindInScenes<GenericGridPlayerController>();
  // Leaves a hole in the way of the swipe; the tile itself lives on for the second half of the
  // test.
  const auto tile = std::exchange(board->Grid[1][2], nullptr);
  Logged.Lines.clear();
  Drag(0.3f, 0.6f, 0.4f, 0);
  EXPECT_EQ(piece->GetCurrentPlayerState(), GridPlayerStateEnum::Idle);
  EXPECT_TRUE(Logged.Has("Swipe ignored") && Logged.Lines.size() == 1);

  const auto outside = board->Grid[3][2], inside = board->Grid[3][3];
  tile->BlocksToOverride.resize(2);
  tile->BlocksToOverride[0].GridElementComponent = outside;
  // The tile stood at [1][2], so this offset leads to a first index of -1, outside the grid, and
  // the next one to [1][3]. The first must be passed over with a line in the log and the second
  // still be put in its place.
  tile->BlocksToOverride[0].ElementCordinateOffset = {-2, 0};
  tile->BlocksToOverride[1].GridElementComponent = inside;
  tile->BlocksToOverride[1].ElementCordinateOffset = {0, 1};
  tile->SetupMultipleBlockElement(board->Grid);
  EXPECT_EQ(board->Grid[1][3], inside);
  EXPECT_TRUE(Logged.Has("outside the grid") && Logged.Lines.size() == 2);
}

TEST_F(Kits, GridSwipe) {
  Start("GridSwipeKit");
  const auto board = engine::FindInScenes<GenericGridLevelController>();
  const auto piece = engine::FindInScenes<GenericGridPlayerController>();
  EXPECT_EQ(board->FindAllTilesOfType("Goal").at(0)->ElementCordinate, engine::Vector2Int(3, 4));
  EXPECT_EQ(board->FindAllTilesOfType("Tile").size(), 9u);  // the trap is one too
  Drag(0.5f, 0.6f, 0, -0.3f);                               // down, onto the trap
  EXPECT_FALSE(EndsWon());

  TapButton();
  EXPECT_TRUE(Until([&] { return Manager().IsInGameplay(); }));
  Drag(0.3f, 0.6f, 0.4f, 0);
  EXPECT_EQ(piece->GetCurrentPlayerState(), GridPlayerStateEnum::Moving);
  Drag(0.5f, 0.6f, 0, -0.3f);  // too early: it is still on its way
  Seconds(0.9);
  EXPECT_EQ(piece->GetCurrentPlayerState(), GridPlayerStateEnum::Idle);
  EXPECT_NEAR(piece->GetTransform().GetPosition().z, 4, 0.01f);
  EXPECT_NEAR(piece->GetTransform().GetPosition().x, -1, 0.01f);
  GameLogic::Instance->ChangeState<GameStatePaused>();
  Drag(0.5f, 0.6f, 0, -0.3f);
  EXPECT_EQ(piece->GetCurrentPlayerState(), GridPlayerStateEnum::Idle);
  GameLogic::Instance->ChangeState<GameStateGameplay>();
  // The swipe that did nothing during the pause now wins, so it was the pause and not the way that
  // held the piece.
  Drag(0.5f, 0.6f, 0, -0.3f);
  EXPECT_TRUE(EndsWon());
  EXPECT_EQ(Logged.Count(engine::LogLevel::Error), 0);
}

TEST_F(Kits, GridSwipeBegunAnewInMidMove) {
  Start("GridSwipeKit");
  const engine::Transform& piece = engine::FindInScenes<GenericGridPlayerController>()->GetTransform();
  const engine::Vector3 start = piece.GetPosition();
  Drag(0.3f, 0.6f, 0.4f, 0);
  Frames(5);
  EXPECT_NE(piece.GetPosition(), start);
  Manager().DoResetLevelKeepScore();
  // Time enough for the broken-off move to show itself; if it still ran, the piece would have left
  // its start.
  Seconds(1);
  EXPECT_EQ(piece.GetPosition(), start);
}

TEST_F(Kits, GridSwipeWithoutLevels) {
  Start("GridSwipeKit");
  // From here on the test keeps away from Manager(), whose object is gone, and looks only at the
  // piece, which must still take a swipe.
  Destroy(&Manager());
  Frames(1);
  Drag(0.3f, 0.6f, 0.4f, 0);
  EXPECT_EQ(engine::FindInScenes<GenericGridPlayerController>()->GetCurrentPlayerState(), GridPlayerStateEnum::Moving);
}

TEST_F(Kits, CurveRunner) {
  Start("CurveRunnerKit");
  const auto level = engine::FindInScenes<GenericCurveLevelController>();
  const auto runner = engine::FindInScenes<GenericCurveMovementController>();
  const float length = level->MeshGenerator->TotalLength;
  ASSERT_EQ(level->InstanceList.size(), 7u);
  // The distance is turned into t first, as the two need not grow alike along a curve. The first
  // instance stands 2 from the middle of the road, against the side vector.
  const RoadFrame third = level->MeshGenerator->GetFrame(level->GetTForDistance(length / 3));
  EXPECT_LT(Distance(level->InstanceList[0]->GetTransform().GetPosition(), third.Position - third.GetSide() * 2),
            0.01f);
  EXPECT_FALSE(EndsWon());
  EXPECT_NEAR(runner->GetDistanceCurrent(), length * 4 / 6, 1);

  TapButton();
  // The first run ended at about two thirds of the length, so from halfway there is still room to
  // change over to x -2.
  EXPECT_TRUE(Until([&] { return Manager().IsInGameplay() && runner->GetDistanceCurrent() > length / 2; }));
  Tap(0.25f, 0.12f);
  EXPECT_FLOAT_EQ(runner->GetXCurrent(), -2);
  EXPECT_TRUE(EndsWon());
  const RoadFrame end = level->MeshGenerator->GetFrame(1);
  EXPECT_GT(Dot(runner->GetTransform().GetPosition() - end.Position, end.Forward), 4);  // ran on before he stopped
  EXPECT_EQ(Logged.Count(engine::LogLevel::Error), 0);
}

TEST_F(Kits, ARunnerStandsStillBehindTheStartScreen) {
  for (const char* kit : {"LaneRunnerKit", "CurveRunnerKit"}) {
    SCOPED_TRACE(kit);
    // Both kits run in one test, so the destructor does not come between them and the world is
    // emptied by hand.
    engine::World::Get().Reset();
    Start(kit);
    Seconds(0.5);
    Tap(0.09f, 0.95f);  // Pause
    Seconds(0.5);
    Tap(0.27f, 0.43f);  // Home
    Seconds(0.5);
    ASSERT_TRUE(Manager().IsInMenu());
    const engine::Transform& runner = engine::FindObject("Runner")->GetTransform();
    const engine::Vector3 place = runner.GetPosition();
    Seconds(2);
    EXPECT_EQ(runner.GetPosition(), place);
  }
}
