/*
 * Checks how level text is read, how catches are counted, and when the fever pipe opens, fills
 * with coins or stays shut. Most tests call Begin with a short level text, which makes a still
 * level with known limits: a streak of 5 for fever and 0.3 m for a perfect catch. They then play
 * it without steering, or set the manager's streak directly to get to the pipe without the
 * catches.
 */
#include "Engine/Physics/Collider.h"
#include "Engine/Types/Untyped.h"
#include "Games/VoduzaRadu/VoduzaRaduGameManager.h"
#include "Games/VoduzaRadu/VoduzaRaduPlayer.h"
#include "Tests/Games/Match.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Play/ByLevel.h"

using namespace engine;
using enum VoduzaRaduLevelDataSerializable::LevelPlatformType;

namespace {

struct VoduzaRaduRules : Match {
  // The first level, written anew and standing still.
  void Begin(const std::string& text, int pointsForFever = 5) {
    Launch();
    GetIntoPlay();
    GameplayManager::Instance->GoToMenu();
    FindInScenes<LevelVariants>()->Variants.clear();
    Someone->Wait(0.2f);
    auto& level = ThisLevel::GetData<VoduzaRaduLevelDataSerializable>();
    level.LevelDataAreaString = text;
    level.LevelSpeed = 0;
    level.PlayerPlatformSpeed = 2.4f;
    level.ConvertString();
    SetField(Manager(), "_pointsForFeverMode", pointsForFever);
    SetField(Manager(), "_maximalDistanceForPerfect", 0.3f);
    // The first run is there to have the data and the manager to write to. This second setup plays
    // the rewritten level, so the writing has to be finished before it.
    GameplayManager::Instance->GoToSetup();
    GetIntoPlay();
  }
  static VoduzaRaduGameManager& Manager() { return *VoduzaRaduGameManager::Instance; }
  static Ref<VoduzaRaduFeverPlatform> Pipe() { return FindInScenes<VoduzaRaduFeverPlatform>(); }
  static std::size_t CoinsInPipe() { return Pipe()->FindAllInChildren<VoduzaRaduCurrencyController>().size(); }
};

TEST_F(Play, SlotsAreReadAndBadOnesAreGaps) {
  VoduzaRaduLevelDataSerializable level;
  // A tab parts slots as a semicolon does, while spaces and line breaks are passed over. A bad
  // slot still takes its place, so those after it do not move up: X3 becomes a gap that keeps its
  // 3, and P1.5 and P become gaps with 0. The closing semicolon leaves one more empty slot, the
  // ninth.
  level.LevelDataAreaString = "P8;Gx\tO 10\n;C-12;X3;;P1.5;P;";
  level.ConvertString();
  std::vector<std::pair<VoduzaRaduLevelDataSerializable::LevelPlatformType, float>> slots;
  for (const auto& slot : level.PlatformList) slots.emplace_back(slot.Type, slot.Speed);
  const decltype(slots) expected{{Standard, 8}, {Gap, 0}, {Obstacle, 10}, {Coin, -12}, {Gap, 3},
                                 {Gap, 0},      {Gap, 0}, {Gap, 0},       {Gap, 0}};
  EXPECT_EQ(slots, expected);
  EXPECT_EQ(Logged.Count(LogLevel::Error), 5);
}

TEST_F(VoduzaRaduRules, ALevelWithoutPlatformsGetsNoBall) {
  // Named before Begin, because the error is logged while the level is set up.
  Someone->MeantErrors = {"has no platform"};
  Begin("G;G");
  EXPECT_FALSE(FindInScenes<VoduzaRaduBallMovementController>());
  EXPECT_GE(Logged.Count(LogLevel::Error), 1);
}

TEST_F(VoduzaRaduRules, OnlyACatchNearTheMiddleIsPerfect) {
  // The limit is 0.3 m, so 0.1 counts and 0.5 does not. Dividing by 14.4 below turns metres into a
  // share of the screen.
  for (const auto& [metresOff, streak] : {std::pair{0.1f, 1}, {0.5f, 0}}) {
    Begin("P4;P4");
    Someone->Tap();  // after the menu, drags count once a touch has ended
    Someone->Drag({0.5f, 0.3f}, {0.5f - metresOff / 14.4f, 0.3f});
    Let([&] { Someone->WaitUntil([] { return !Manager().IsOnPlayerSide; }); }, 2);
    EXPECT_FALSE(Manager().IsOnPlayerSide);
    EXPECT_EQ(Manager().GetPerfectCounter(), streak) << metresOff;
  }
}

TEST_F(VoduzaRaduRules, ACatchIsMeasuredBeforeTheBallIsTurnedIntoTheTube) {
  for (const bool isLeftMouth : {false, true}) {
    Begin("P4;P4");
    const auto ball = FindInScenes<VoduzaRaduBallMovementController>();
    const auto tube = FindInScenes<VoduzaRaduPlayerPlatform>()->Find<VoduzaRaduPlatform>();
    // Read before the call and handed over, so that the catch is judged by where the marble was,
    // whichever mouth it enters.
    const float z = ball->FindInChildren<Collider>()->GetTransform().GetPosition().z;
    ball->SetMovementParameters(*tube, &tube->GetTransform(), isLeftMouth, z);
    EXPECT_EQ(Manager().GetPerfectCounter(), 1) << isLeftMouth;
  }
}

TEST_F(VoduzaRaduRules, TheWinningBallStaysInTheCrown) {
  for (const char* level : {"P2", "P7"}) {
    Begin(level);
    EXPECT_TRUE(PlayLevel(nullptr, 5) == Ending::Won);
    FindInScenes<VoduzaRaduPlayerPlatform>()->GetObject().SetActive(false);  // it would catch the ball again
    Someone->Wait(2.5f);
    const auto marble = FindInScenes<VoduzaRaduBallMovementController>()->FindInChildren<Collider>();
    // A ball that had dropped out would be far below this after 2.5 seconds of falling.
    EXPECT_GT(marble->GetTransform().GetPosition().y, -0.3f) << level;
  }
}

TEST_F(VoduzaRaduRules, AMineBurstsTheBall) {
  Begin("O4;P4");
  EXPECT_TRUE(PlayLevel(nullptr, 3) == Ending::Lost);
  Someone->Wait(0.1f);
  EXPECT_FALSE(FindInScenes<VoduzaRaduBallMovementController>());
}

TEST_F(VoduzaRaduRules, AStreakOnTheLevelSideOpensThePipeAtTheNextCatch) {
  Begin("P4;P4");
  Manager().IsOnPlayerSide = false;
  // Twice the 5 needed, but reached on the level side, so the pipe has to wait. The 0 that follows
  // shows that the streak is remembered and not read again at the catch.
  Manager().SetPerfectCounter(10);
  EXPECT_EQ(CoinsInPipe(), 0u);
  Manager().SetPerfectCounter(0);
  // Coins at 0, 1.5 and so on up to 19.5 make 14; the next would be at 21, past the end.
  EXPECT_EQ(CoinsInPipe(), 14u);  // twice 10 m, every 1.5 m
}

TEST_F(VoduzaRaduRules, ThePipeIsExplainedWhereItFirstComes) {
  for (const int level : {1, 2, 3}) {
    Launch(level);
    GetIntoPlay();
    Someone->Wait(1);
    // Compares two truths: the pipe is nearer than 10 in level 3 and must not be in levels 1 and
    // 2.
    EXPECT_EQ(Pipe()->GetTransform().GetPosition().z < 10, level == 3);
    EXPECT_EQ(static_cast<bool>(FindObject("FeverSign")), level == 3);
  }
}

TEST_F(VoduzaRaduRules, AnOpenPipeTakesNoLostBall) {
  Begin("P4;P4");
  Someone->Wait(0.5f);  // the pipe slides in
  Manager().SetPerfectCounter(5);
  Someone->Frame();
  const auto marble = FindInScenes<VoduzaRaduBallMovementController>()->FindInChildren<Collider>();
  const auto mouth = Pipe()->GetTransform().FindChild("Entry/Mouth")->Find<Collider>();
  // Lays the mouth right over the marble, so they are sure to touch. The loss follows before
  // another frame, so the touch is noticed when the game is already over.
  Pipe()->GetTransform().Translate(marble->GetBounds().Center - mouth->GetBounds().Center);
  Manager().GameOver(false);
  Someone->Wait(0.1f);
  EXPECT_FALSE(Manager().IsFeverMode());
}

TEST_F(VoduzaRaduRules, APipeWithoutSpacingGetsOneCoin) {
  Begin("P4;P4");
  // Steps of zero length would never get to the end of the pipe.
  SetField(*Pipe(), "_distanceBetweenCoins", 0.f);
  Manager().SetPerfectCounter(5);
  EXPECT_EQ(CoinsInPipe(), 1u);
}

TEST_F(VoduzaRaduRules, WithoutAFeverCountThereIsNoFever) {
  Begin("P4;P4", 0);
  PlayLevel(nullptr, 4);
  // Shows that there was a streak to react to; without it, a missing pipe would prove little.
  EXPECT_GE(Manager().GetPerfectCounter(), 3);
  EXPECT_FALSE(Pipe());
}

}  // namespace
