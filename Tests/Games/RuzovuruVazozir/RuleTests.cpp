/*
 * Checks the rules for boxes, fragments, speed and steering, mostly in a launched level whose
 * rider is reached through Rider. Tests set the rider's or the stack's state directly, then either
 * read the result at once or let the game run on to see it. The rack's layout needs no level and
 * is tested on a single object opened from text.
 */
#include "Games/RuzovuruVazozir/RuzovuruVazozirMainController.h"
#include "Games/RuzovuruVazozir/RuzovuruVazozirPlayerController.h"
#include "Games/RuzovuruVazozir/RuzovuruVazozirStack.h"
#include "Tests/Games/Match.h"
#include "ZidFramework/Core/GameStates.h"

using namespace engine;

namespace {

RuzovuruVazozirPlayerController& Rider() { return *FindInScenes<RuzovuruVazozirMainController>()->PlayerInstance; }

TEST_F(Match, TheFinishWinsOnlyWithAPackage) {
  for (const int boxes : {0, 1}) {
    Launch();
    GetIntoPlay();
    Rider().StackController->ChangeStackItemCount(boxes);
    // A finish this near ends the run soon after the boxes are set.
    Rider().EndZPosition = 5;
    EXPECT_TRUE(PlayLevel(nullptr, 3) == (boxes > 0 ? Ending::Won : Ending::Lost));
  }
}

TEST_F(Match, AWreckDropsEveryBox) {
  Launch();
  GetIntoPlay();
  EXPECT_TRUE(PlayLevel(nullptr) == Ending::Lost);
  EXPECT_TRUE(Rider().CurrentState == RuzovuruVazozirPlayerController::StateType::BarrierStop);
  EXPECT_EQ(Rider().StackController->GetCurrentStackItemCount(), 0);
  EXPECT_EQ(Rider().StackController->DroppedStackItemList.size(), 2u);
}

TEST_F(Match, BumpersTakeSpeedInThreeWays) {
  struct Case {
    float amount;
    bool isShare, isOfCurrent;
    float left;  // of 8, where 10 is the most
  };
  Launch();
  // In turn: half of the current 8 goes, leaving 4; half of the most, 5, goes, leaving 3; 8 - 20
  // stops at 0; 8 + 5 stops at 10.
  for (const Case& bump :
       {Case{-0.5f, true, true, 4}, {-0.5f, true, false, 3}, {-20, false, true, 0}, {5, false, true, 10}}) {
    Rider().CurrentForwardSpeed = 8;
    Rider().ApplySpeedChange(bump.amount, bump.isShare, bump.isOfCurrent);
    EXPECT_FLOAT_EQ(Rider().CurrentForwardSpeed, bump.left);
  }
}

TEST_F(Match, ALooseConeSlowsByCollision) {
  Launch();
  GetIntoPlay();
  Someone->Wait(1);
  FindObject("LooseCone")->GetTransform().SetPosition(Rider().GetTransform().GetPosition() + Vector3(0, 0, 3));
  Let([&] { Someone->WaitUntil([] { return Rider().CurrentForwardSpeed < 8.5f; }); }, 0.5f);
  EXPECT_LT(Rider().CurrentForwardSpeed, 8.5f);
}

TEST_F(Match, TheRacerDoesNotDriftOnAfterAReleaseInAPause) {
  Launch(3);
  GetIntoPlay();
  Someone->Down();
  Someone->MoveTo({0.6f, 0.3f}, 0.2f);
  // Makes sure that the drag had an effect, or the 0 at the end would prove nothing.
  ASSERT_GT(Rider().TargetX, 1);
  GameLogic::Instance->ChangeState<GameStatePaused>();
  Someone->Wait(0.1f);
  Someone->Up();
  Someone->Wait(0.5f);
  EXPECT_EQ(Rider().TargetX, 0);
}

TEST_F(Match, FragmentsMakeABoxOnlyBeyondTheirCount) {
  Launch();
  RuzovuruVazozirPlayerStackController& stack = *Rider().StackController;
  stack.StackFragmentToStackItemCount = 10;
  // Exactly 10 fragments stay as they are; 12 make one box and leave 2; taking 5 from 2 stops at 0
  // and breaks up no box; 20 is beyond the count and makes two boxes at once, leaving none.
  for (const auto& [change, fragments, boxes] : {std::tuple(10, 10, 0), {2, 2, 1}, {-5, 0, 1}, {20, 0, 3}}) {
    stack.ChangeStackFragmentCount(change);
    EXPECT_EQ(stack.CurrentStackFragmentCount, fragments);
    EXPECT_EQ(std::ssize(stack.StackItemList), boxes);
  }
  // Asking for 4 of the 3 boxes takes just those there are.
  stack.ChangeStackItemCount(-4);
  EXPECT_EQ(stack.GetCurrentStackItemCount(), 0);
  EXPECT_EQ(stack.DroppedStackItemList.size(), 3u);
}

TEST_F(Play, BoxesFillTheRackFromTheFrontAndNeverShareAPlace) {
  Open("Rack: { components: { RuzovuruVazozirPlayerStackController: { StackItemRootTransform: . } } }");
  const auto stack = FindInScenes<RuzovuruVazozirPlayerStackController>();
  const auto at = [&](int i) { return stack->GetBottomPositionForBoxAtIndex(i); };
  EXPECT_LT(Distance(at(0), Vector3(-0.425f, 0, 0.425f)), 1e-5f);
  // By default a row holds four boxes 0.25 apart, so index 5 is the second box of the second row;
  // 16 fill a layer, and index 16 starts the next one, 0.3 higher.
  EXPECT_LT(Distance(at(5), Vector3(-0.175f, 0, 0.175f)), 1e-5f);
  EXPECT_LT(Distance(at(16), Vector3(-0.425f, 0.3f, 0.425f)), 1e-5f);
  // Uneven grids would show up a mix-up of rows and columns, and a grid of zero by zero must still
  // give each box its own place.
  for (const Vector2Int grid : {Vector2Int(2, 3), {3, 2}, {1, 4}, {4, 1}, {0, 0}}) {
    stack->BoxCountPerLayer = grid;
    for (int i = 0; i < 12; ++i)
      for (int j = 0; j < i; ++j) EXPECT_GT(Distance(at(i), at(j)), 0.2f) << grid.x << " by " << grid.y;
  }
}

}  // namespace
