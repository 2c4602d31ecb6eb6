/*
 * Tests the parser of the level text, the rings in which thieves line up, and the rules of
 * stealing, joining and dying. Parser and rings are tried on bare objects; the rules run in a real
 * game, for most of them on a track that Begin writes from a short text. Played by nobody, the
 * crowd runs straight down the middle, so the text alone decides what it meets.
 */
#include "Engine/Interface/Graphic.h"
#include "Games/ZovodOda/ZovodOdaCrowd.h"
#include "Games/ZovodOda/ZovodOdaLevel.h"
#include "Games/ZovodOda/ZovodOdaThiefController.h"
#include "Games/ZovodOda/ZovodOdaViews.h"
#include "Tests/Games/Match.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;
using enum ZovodOdaLevelDataSerializable::TrackObjectType;

namespace {

struct ZovodOdaRules : Match {
  // The first level, written anew: one lane of 30 m.
  void Begin(int thieves, const std::string& text) {
    Launch();
    GetIntoPlay();
    // The level's data can be reached once it is launched, so it is left for the menu, changed in
    // place and set up again. The conversion must follow the new text and precede the setup, or
    // the old track would be built.
    GameplayManager::Instance->GoToMenu();
    Someone->Wait(0.2f);
    auto& level = ThisLevel::GetData<ZovodOdaLevelDataSerializable>();
    level.BeginningNumberOfThieves = thieves;
    level.LevelDataAreaString = text;
    level.LevelLength = 30;
    level.ConvertString();
    GameplayManager::Instance->GoToSetup();
    GetIntoPlay();
  }
  static Ref<ZovodOdaPlayerController> Crowd() { return FindInScenes<ZovodOdaPlayerController>(); }
  static float Fill() { return FindObject("Load")->Find<Image>()->FillAmount; }
};

TEST_F(Play, LevelTextIsReadAndBadCellsAreSkipped) {
  ZovodOdaLevelDataSerializable level;
  level.LevelWidth = 8;
  level.LevelLength = 60;
  // The first line gives four pickups, among them the unknown X, which is kept as UNDEFINED. The
  // six cells of the second line are empty or lack a number and give none.
  level.LevelDataAreaString = "_;T7;2C0;O1;X3;_\n;T;C;C2;3C;3\n";
  level.ConvertStringsToData();
  ASSERT_EQ(level.PickupList.size(), 4u);
  EXPECT_EQ(level.PickupList[0].Index, 7);
  EXPECT_LT(Distance(level.PickupList[0].Position, Vector3(-20, 0, 100)), 0.001f);
  EXPECT_EQ(level.PickupList[1].ObjectType, CHOICE);
  EXPECT_EQ(level.PickupList[1].Index, 2);
  EXPECT_EQ(level.PickupList[1].AdditionalIndex, 0);
  EXPECT_EQ(level.PickupList[2].ObjectType, OBSTACLE);
  EXPECT_EQ(level.PickupList[3].ObjectType, UNDEFINED);
  EXPECT_TRUE(Logged.Has("Can't find obstacle with shortcut X please check your text area string."));
  // One error for the X and six for the rest.
  EXPECT_EQ(Logged.Count(LogLevel::Error), 1 + 6);
}

TEST(ZovodOdaRings, AFullRingLeadsToTheNext) {
  ZovodOdaRings rings;
  EXPECT_LT(Distance(rings.TakeSlot(2, 90), Vector3(0, 0, 2)), 0.001f);
  EXPECT_LT(Distance(rings.TakeSlot(2, 90), Vector3(2, 0, 0)), 0.001f);
  // The angles 90, 90 and 180 fill the circle, so the next slot starts a ring at 2 + 2 = 4, again
  // straight ahead.
  rings.TakeSlot(2, 180);
  EXPECT_LT(Distance(rings.TakeSlot(2, 90), Vector3(0, 0, 4)), 0.001f);
}

// Straight through the middle both are touched at once; each weighs 5.
TEST_F(ZovodOdaRules, OneOfAChoiceIsStolenAndAThiefCarriesOne) {
  // Five thieves can lift one piece of weight 5 but not both, so the carried weight shows that
  // just one was taken.
  Begin(5, "_;1C1");
  EXPECT_TRUE(PlayLevel(nullptr) == Ending::Won);
  EXPECT_EQ(Crowd()->GetCarriedWeight(), 5);
  EXPECT_EQ(Fill(), 1);

  // One thief too few for either piece, which costs the whole crowd.
  Begin(4, "_;1C1");
  EXPECT_TRUE(PlayLevel(nullptr) == Ending::Lost);
  EXPECT_EQ(Crowd()->GetThiefCount(), 0);
  EXPECT_EQ(Fill(), 0);
}

TEST_F(ZovodOdaRules, ThievesJoinAndTrapsKillThem) {
  Begin(3, "_;T4;O1");
  // Long enough for the four to join the three, but too short to reach the trap behind them.
  PlayLevel(nullptr, 2.2f);
  EXPECT_EQ(Crowd()->GetThiefCount(), 7);
  PlayLevel(nullptr);
  EXPECT_LT(Crowd()->GetThiefCount(), 7);
}

TEST_F(ZovodOdaRules, AThiefDiesOnce) {
  Begin(3, "_");
  int changes = 0;
  Crowd()->OnThiefNumberChanged.AddListener([&](int) { ++changes; });
  const Ref<ZovodOdaThiefController> thief = FindInScenes<ZovodOdaThiefController>();
  thief->Die();
  thief->Die();
  EXPECT_EQ(changes, 1);
  // The listener refers to a local variable and must be gone before the test returns.
  Crowd()->OnThiefNumberChanged.RemoveAllListeners();
}

TEST_F(ZovodOdaRules, DragsBetweenTwoPhysicsStepsAddUp) {
  Launch();
  GetIntoPlay();
  const auto crowd = FindInScenes<ZovodOdaPlayerController>();
  // Both calls come before the next physics step, so a move that replaced the last one would end
  // at 1 instead of 2.
  crowd->MovePlayers(1);
  crowd->MovePlayers(1);
  Someone->Wait(0.1f);
  EXPECT_NEAR(crowd->GetTransform().GetPosition().x, 2, 0.01f);
}

}  // namespace
