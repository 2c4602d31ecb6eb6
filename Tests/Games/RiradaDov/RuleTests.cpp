/*
 * Checks the level text, the reward needle, the ways to lose, and how runner, doors and music keep
 * to the beat. The Play tests parse text without launching a level, and the Match tests run one
 * and read the results from the scene and the stored currency. Tests of the needle have to win
 * first, since it pays out a multiple of what that level earned.
 */
#include "Engine/Interface/Label.h"
#include "Engine/Interface/Rectangle.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Platform/StoredSettings.h"
#include "Games/RiradaDov/RiradaDovFinish.h"
#include "Games/RiradaDov/RiradaDovReward.h"
#include "Tests/Games/Match.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Meta/Currency.h"

using namespace engine;

namespace {

RiradaDovLevelDataSerializable Parsed(const std::string& text) {
  RiradaDovLevelDataSerializable level;
  level.LevelDataAreaString = text;
  level.ParseLevelData();
  return level;
}

TEST_F(Play, CellsBecomeCubesInCentredLanes) {
  // Each line is a lane and each cell a row along z, so two lines of three cells make a width of 2
  // and a length of 3. The cell with the underscore gives no cube, which leaves five.
  const auto level = Parsed("N7;_;N123\r\nC;H2134;N5\r\n");
  EXPECT_EQ(level.TrackWidth, 2);
  EXPECT_EQ(level.TrackLength, 3);
  ASSERT_EQ(level.CubeInfoList.size(), 5u);
  EXPECT_EQ(level.CubeInfoList[0].CoinNoteIndex, 7);
  EXPECT_EQ(level.CubeInfoList[1].CoinNoteIndex, 12);
  // H2134 is the second cell of the second line, which puts it at x 0.5 and z 1. Its first three
  // digits become Modulo 2, Offset 1 and Amount 3.
  const auto& hole = level.CubeInfoList[3];
  EXPECT_EQ(hole.Position, Vector3(0.5f, -2, 1));
  EXPECT_TRUE(hole.Moveable && hole.Type == RiradaDovHurdle::Holes && !hole.HasCoin());
  EXPECT_EQ(std::tuple(hole.Modulo, hole.Offset, hole.Amount), std::tuple(2, 1, 3));
}

TEST_F(Play, ABadCellEndsTheParse) {
  for (const char* cell : {"", "N", "W11", "W012", "WX12", "Q"}) {
    // Empties the log, so the message must come from this cell and not from an earlier one.
    Logged.Lines.clear();
    // The single cube is the C before the bad cell. Neither the rest of its line nor the next line
    // may add one.
    EXPECT_EQ(Parsed(Join("C;", cell, ";C\nC;C;C")).CubeInfoList.size(), 1u) << cell;
    EXPECT_TRUE(Logged.Has(Join("Can't parse ", cell))) << cell;
  }
}

TEST_F(Match, TheNeedleMultipliesOnlyWhatTheLevelEarned) {
  Launch();
  CurrencyController::Instance->SetCurrentCurrency(1000);
  GetIntoPlay();
  StoredSettings::Delete("RiradaDovGolds");  // the needle goes by the other key
  ASSERT_TRUE(PlayLevel(&Player::Win) == Ending::Won);
  // The level has already paid this amount once when it was won.
  const int earned = CurrencyController::Instance->GetCurrentCurrency() - 1000;
  EXPECT_GT(earned, 0);
  Someone->Wait(1);
  const auto needle = FindInScenes<NeedleRotate>();
  // The sign of the angle matters: 35 degrees double, -20 give four times and 5 near the middle
  // eight times the amount.
  for (const auto& [degrees, factor] : {std::pair(35, 2), {-20, 4}, {5, 8}}) {
    needle->GetTransform().SetEuler(Vector3(0, 0, degrees));
    EXPECT_EQ(needle->ShowGetGold(), earned * factor);
  }
  needle->ShowText();
  EXPECT_EQ(needle->rewardText->Text, Join("+", earned * 8));
  needle->GetReward();
  // Winning paid the amount once and the needle, still at 5 degrees, adds eight times as much. If
  // 10 were earned, the total would be 1000 + 90.
  EXPECT_EQ(CurrencyController::Instance->GetCurrentCurrency(), 1000 + earned * 9);
  GetIntoPlay();
  EXPECT_EQ(StoredSettings::GetInt("DizoriRuz"), 1000 + earned * 9) << "each level begins its own count";
}

TEST_F(Match, TheDialLeavesTheWinnerInView) {
  Launch();
  GetIntoPlay();
  ASSERT_TRUE(PlayLevel(&Player::Win) == Ending::Won);
  Someone->Wait(4);
  const auto corners = [](const char* name) { return FindObject(name)->Find<Rectangle>()->GetCorners(); };
  // Corner 0 is the lower left, 1 the upper left and 3 the lower right. Divided by the height they
  // can be compared with what OnScreen returns.
  const float dialTop = corners("Plate")[1].y / Screen::Height, bannerEnd = corners("Win Banner")[0].y / Screen::Height;
  const Vector3 soles = FindObject("Runner")->GetTransform().GetPosition();
  EXPECT_GT(Player::OnScreen(soles).y, dialTop);
  // A point one unit above the soles stands for the body, which must end below the banner.
  EXPECT_LT(Player::OnScreen(soles + Vector3::Up).y, bannerEnd);
  // The left edge of one button must be more than 20 to the right of the other's right edge.
  EXPECT_GT(corners("Claim Double")[0].x - corners("Claim")[3].x, 20);
}

TEST_F(Match, HolesSwallowAndWallsStop) {
  // Nobody steers here, so the runner goes straight on until level 1 loses it near z 26.5 and
  // level 2 near 15.
  for (const auto& [level, z] : {std::pair(1, 26.5f), {2, 15.f}}) {
    Launch(level);
    GetIntoPlay();
    EXPECT_TRUE(PlayLevel(nullptr) == Ending::Lost);
    EXPECT_NEAR(FindObjectWithTag("Player")->GetTransform().GetPosition().z, z, 1);
  }
}

TEST_F(Match, TheThirdLevelsNotesLeadThrough) {
  Launch(3);
  GetIntoPlay();
  const auto& cubes = ThisLevel::GetData<RiradaDovLevelDataSerializable>().CubeInfoList;
  const auto goFromNoteToNote = [&] {
    for (; IsInPlay(); Someone->Frame()) {
      const Vector3 own = FindObjectWithTag("Player")->GetTransform().GetPosition();
      const auto note = std::ranges::find_if(cubes, [&](const auto& cube) {
        // Looks for a note at most two units ahead. Without one the runner isn't steered and keeps
        // its lane.
        return cube.HasCoin() && cube.Position.z > own.z && cube.Position.z < own.z + 2;
      });
      if (note != cubes.end()) Someone->Steer(Clamp(note->Position.x - own.x, -0.25f, 0.25f), 7);
    }
  };
  Let(goFromNoteToNote, 40);
  // The loop also ends when the runner is lost, so the win has to be checked separately.
  EXPECT_TRUE(GameplayManager::Instance->IsGameWon());
}

TEST_F(Match, ABrushWithACubePutsNobodyOffTheBeat) {
  Launch();
  GetIntoPlay();
  const auto runner = FindObjectWithTag("Player")->Find<Rigidbody>();
  // Waits until the run is under way, so the start is measured at full speed.
  Let([&] { Someone->WaitUntil([&] { return runner->GetPosition().z > 1; }); }, 10);
  const float start = runner->GetPosition().z;
  // Stands in for the brush by throwing the runner backwards. Two seconds at five units a second
  // must still bring it ten units on, so the lost way has to be made up.
  runner->SetVelocity({0, 0, -1});
  Someone->Wait(2);
  EXPECT_NEAR(runner->GetPosition().z, start + 10, 0.2f);
}

TEST_F(Match, ADoorsOpeningBouncesBetweenItsEnds) {
  Launch();
  GetIntoPlay();
  const auto door = FindInScenes<RiradaDovMultiplierDoorController>();
  // Brings the opening to position 0 first, as the sequence below holds only from there. The limit
  // of eight beats keeps a stuck door from hanging the test.
  for (int i = 0; i < 8 && door->GetPositionIndex() > 0; ++i) door->BeatHappened(1);
  // The opening turns round at 2 and at 0 without staying there for a second beat.
  for (const int index : {1, 2, 1, 0, 1}) {
    door->BeatHappened(1);
    EXPECT_EQ(door->GetPositionIndex(), index);
  }
  // Amounts are written without a leading zero, so 0.5 becomes "x.5" and 0 leaves just the "x".
  for (const auto& [amount, text] : {std::pair(2.f, "x2"), {1.5f, "x1.5"}, {0.5f, "x.5"}, {0.f, "x"}}) {
    door->SetMultiplierAmount(amount);
    EXPECT_EQ(door->FindInChildren<Label>(true)->Text, text);
  }
}

TEST_F(Match, AVideoDoublesWhatTheNeedlePays) {
  Locale = "zh-CN";
  Launch();
  GetIntoPlay();
  ASSERT_TRUE(PlayLevel(&Player::Win) == Ending::Won);
  Someone->Wait(1);
  const auto needle = FindInScenes<NeedleRotate>();
  // Stops the needle, so that ShowGetGold gives the same amount in the calls that follow.
  needle->speed = 0;
  EXPECT_EQ(needle->rewardText->Text, Join("得到", needle->ShowGetGold()));
  // Worked out before the video, because the balance already holds what the level paid and only
  // twice the needle's amount may be added.
  const int due = CurrencyController::Instance->GetCurrentCurrency() + 2 * needle->ShowGetGold();
  needle->GetRewardFromAds();
  Someone->Wait(6);
  EXPECT_EQ(CurrencyController::Instance->GetCurrentCurrency(), due);
}

TEST_F(Match, TheMusicWaitsInAPause) {
  Launch();
  GetIntoPlay();
  Let([&] { Someone->WaitUntil([] { return RiradaDovGameManager::Instance->GetTimer() > 0.2f; }); }, 10);
  for (const char* button : {"Pause", "Resume"}) {
    Let([&] { Someone->TapButton(button); }, 5);
    Someone->Wait(0.2f);
    // Takes the expected state from the game itself: silent while the time scale is 0 after Pause,
    // playing again after Resume as long as the level is on.
    EXPECT_EQ(AudioManager::Instance->AudioSourceMusic->IsPlaying(), IsInPlay() && Time::Scale > 0) << button;
  }
}

}  // namespace
