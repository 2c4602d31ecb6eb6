/*
 * Runs the sausage along its track and checks how it grows, is cut, slips, wins and is paid. Begin
 * launches a new level and returns its player, so a test can add segments or end the run directly.
 * PlayLevel then lets time pass with or without somebody steering, and the outcome is read from
 * the ending, the scene or the currency.
 */
#include "Engine/Animation/Animator.h"
#include "Games/DoduridEdu/DoduridEduLevel.h"
#include "Games/DoduridEdu/DoduridEduPlayerController.h"
#include "Games/DoduridEdu/DoduridEduSausage.h"
#include "Games/DoduridEdu/DoduridEduScoreBoardController.h"
#include "Tests/Games/Match.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Meta/Currency.h"

using namespace engine;

namespace {

struct SausageRun : Match {
  DoduridEduPlayerController& Begin() {
    Launch();
    GetIntoPlay();
    return *FindInScenes<DoduridEduPlayerController>();
  }
};

TEST_F(SausageRun, AVeryLongSausageIsCutWhereTheBladeIs) {
  DoduridEduPlayerController& sausage = Begin();
  while (sausage.GetSegmentCount() < 80) sausage.AddSegment();
  // The cut comes at the height of a far segment, 0.9 + 0.36 * 71 = 26.46, and leaves 70 of the
  // 80. A cut at the ground leaves nothing and loses.
  sausage.CutPosition({0, 0.9f + 0.36f * 71, 0});
  EXPECT_EQ(sausage.GetSegmentCount(), 70);
  EXPECT_TRUE(IsInPlay());
  sausage.CutPosition(Vector3::Zero);
  EXPECT_TRUE(GameplayManager::Instance->IsGameLost());
}

TEST_F(SausageRun, WhoSlipsIsSeenToTheTip) {
  // The camera has to show the head of a short sausage and of one with eight more segments, and
  // above the button rather than behind it.
  for (const int more : {0, 8}) {
    DoduridEduPlayerController& sausage = Begin();
    for (int i = 0; i < more; ++i) sausage.AddSegment();
    PlayLevel(nullptr, 0.5f);
    sausage.Slip();
    Someone->Wait(5);
    const Vector3 head = FindObject("Head")->GetTransform().GetPosition();
    EXPECT_TRUE(Player::IsInView(head)) << more;
    EXPECT_GT(Player::OnScreen(head).y, Player::OnScreen(*FindObject("Again")).y) << more;
  }
}

TEST_F(SausageRun, ASliceCountsOnceHoweverManySegmentsTouchIt) {
  DoduridEduPlayerController& sausage = Begin();
  const int before = sausage.GetSegmentCount();
  // The slice lies straight ahead, where several stacked segments run into it within a few frames.
  Copy(FindInScenes<DoduridEduPartPickup>(), Vector3(0, 0, 3), Quaternion::Identity);
  PlayLevel(nullptr, 0.7f);
  EXPECT_EQ(sausage.GetSegmentCount(), before + 1);
}

TEST_F(SausageRun, IsWonWhenEveryPieceMissesTheBoard) {
  Begin().StopAndWin();
  // The win waits for pieces that might still land: nothing is decided after 2 s, but it must be
  // within the next one.
  EXPECT_TRUE(PlayLevel(nullptr, 2) == Ending::None);
  EXPECT_TRUE(PlayLevel(nullptr, 1) == Ending::Won);
  EXPECT_EQ(CurrencyController::Instance->GetCurrentCurrency(), 0);
}

TEST_F(SausageRun, OnlyEachFarthestPlatePays) {
  Begin().SetCanMove(false);
  const auto board = FindInScenes<DoduridEduScoreBoardController>();
  // Only a piece that gets farther than those before pays. -4 falls short of the board, 5 pays 5,
  // 3.1 nothing, 8 pays 15, 6 nothing, and 99 lies beyond the end and pays the last plate's 200.
  for (const float beyond : {-4.f, 5.f, 3.1f, 8.f, 6.f, 99.f})
    board->Land(board->GetTransform().GetPosition().z + beyond);
  ASSERT_TRUE(PlayLevel(nullptr, 4) == Ending::Won);
  EXPECT_EQ(CurrencyController::Instance->GetCurrentCurrency(), 5 + 15 + 200);
}

TEST_F(SausageRun, TheRowAtTheSideStandsOnTheLeftAndOutlastsTheTrack) {
  Begin();
  const auto level = FindInScenes<DoduridEduLevelController>();
  std::vector<float> row;
  // Taking the absolute value also collects objects on the right, so that one standing there fails
  // the check on x.
  for (const auto& object : level->InstanceList)
    if (const Vector3 at = object->GetTransform().GetPosition(); std::abs(at.x) == level->SideX) {
      EXPECT_LT(at.x, 0);
      row.push_back(at.z);
    }
  EXPECT_EQ(level->GetLevelSize(), 34 * 4 + 6);
  EXPECT_EQ(std::ranges::min(row), -10);
  // The track is 142 long and the row ends at 180, so it still fills the view behind the finish.
  EXPECT_EQ(std::ranges::max(row), 140 + 3 * 10 + 10);
}

TEST_F(SausageRun, TheLegsStopWhenTheRunIsOver) {
  // Each pair holds a way to play and the animation that must follow it; the legs have to be
  // running before the end for the change to mean anything.
  for (const auto& [way, state] : {std::pair(&Player::Win, "Dance"), {&Player::Lose, "Stand"}}) {
    Begin();
    const auto legs = FindObject("Legs")->Find<Animator>();
    PlayLevel(nullptr, 0.5f);
    EXPECT_TRUE(legs->IsPlaying("Run"));
    PlayLevel(way);
    Someone->Wait(0.5f);
    EXPECT_TRUE(legs->IsPlaying(state)) << state;
  }
}

TEST_F(SausageRun, AStripSpeedsItUpASpringStretchesItAndOilTopplesIt) {
  // Each piece is tried in a level launched anew, so that the speed or stretch from one does not
  // carry over to the next.
  const auto meet = [&](const char* piece, int level) -> DoduridEduPlayerController& {
    Launch(level);
    GetIntoPlay();
    Copy(FindObject(piece), Vector3(0, 0, 3), Quaternion::Identity);
    PlayLevel(nullptr, 0.9f);
    return *FindInScenes<DoduridEduPlayerController>();
  };
  EXPECT_EQ(meet("SprintStrip", 1).Speed, 13);
  EXPECT_NEAR(meet("Spring", 1).Find<DoduridEduSausageBendController>()->HeightGainPerPart, 0.55f, 0.03f);
  const Transform& slipped = meet("Oil", 2).GetTransform();
  Someone->Wait(1.5f);
  EXPECT_TRUE(GameplayManager::Instance->IsGameLost());
  // An upward direction below 0.7 means a tilt of more than about 45 degrees.
  EXPECT_LT(slipped.GetUp().y, 0.7f);
}

}  // namespace
