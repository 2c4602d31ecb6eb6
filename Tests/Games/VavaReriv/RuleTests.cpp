/*
 * Checks steering, turning around at edges, building ladders, the trail of humans, and enemies, in
 * a launched tower. Begin sets the number of enemies and restarts the level, and tests then place
 * runners and humans by hand. Level, Tower, Me and Trail look their objects up at each call, which
 * matters because a restart or a defeat replaces the player. Most checks wait for the game to run
 * on, while the slot checks feed the trail directly.
 */
#include "Engine/Animation/Animator.h"
#include "Engine/Physics/Physics.h"
#include "Games/VavaReriv/VavaRerivEnemies.h"
#include "Games/VavaReriv/VavaRerivHumans.h"
#include "Games/VavaReriv/VavaRerivLadders.h"
#include "Games/VavaReriv/VavaRerivMainController.h"
#include "Tests/Games/Match.h"
#include "ZidFramework/Components/AnimatorComponents.h"
#include "ZidFramework/Core/GameplayManager.h"

using namespace engine;

namespace {

class VavaRerivRules : public Match {
 protected:
  using State = VavaRerivEntityController::StateType;

  void Begin(int enemies) {
    Launch();
    GetIntoPlay();
    // The number is set first and the level restarted after it, so that the new attempt is set up
    // with it.
    FindInScenes<VavaRerivEnemyMainController>()->EnemyNum = enemies;
    Restart();
  }
  void Restart() {
    GameplayManager::Instance->DoResetLevelKeepScore();
    Someone->WaitUntil(IsInPlay);
  }
  static VavaRerivLevelController& Level() { return *VavaRerivLevelController::Instance; }
  static VavaRerivLevelTemplateData& Tower() { return *Level().LevelTemplateData; }
  static VavaRerivPlayerController& Me() { return *FindInScenes<VavaRerivPlayerController>(); }
  static VavaRerivPlayerTrailController& Trail() { return *Me().TrailController; }
  static void PutBefore(VavaRerivEntityController& runner, const VavaRerivLadderBuildArea& spot, int humans) {
    // Three units short of the spot and facing it, the runner gets there by himself. The humans
    // are added to those he already has.
    runner.GetTransform().SetPosition(spot.GetTransform().GetPosition() - Vector3::Forward * 3);
    runner.MoveDirection = Vector3::Forward;
    runner.TrailController->ChangeStackItemCount(humans, false);
  }
};

TEST_F(VavaRerivRules, ATouchThatBeginsAfterATurnAroundSteers) {
  Begin(0);
  // Nobody steers, so he runs on until he is turned around and his input goes off. The touch
  // begins only then.
  Someone->WaitUntil([] { return !Me().InputEnabled; });
  // The second part goes from 0 to 0.04 and back, so the stick is never quite still, unlike in the
  // next test.
  for (int i = 0; i < 60; ++i, Someone->Frame()) Someone->Push({1, 0.01f * (i % 5)});
  EXPECT_GT(Me().MoveDirection.x, 0.9f);
}

TEST_F(VavaRerivRules, AHeldStickSteersAgainSoonAfterATurnAround) {
  Begin(0);
  Tower().Unsetup();
  PutBefore(Me(), *Tower().BuildAreas[0][0], 0);
  // The stick is already held when he is turned around, and stays held after it.
  Someone->WaitUntil([this] {
    Someone->Push({0, 1});
    return !Me().InputEnabled;
  });
  for (int i = 0; i < 30; ++i, Someone->Frame()) Someone->Push({1, 0});
  EXPECT_GT(Me().MoveDirection.x, 0.9f);
}

TEST_F(VavaRerivRules, AHeldStickLeadsBackFromBeyondTheEdge) {
  Begin(0);
  const auto push = [this](int frames) {
    for (int i = 0; i < frames; ++i, Someone->Frame()) Someone->Push({0, 1});
  };
  push(6);
  // Just beyond the edge near z = -17, with no speed, so only the held stick can bring him back
  // above -16.
  Me().MainRigidbody->SetPosition({0, 0, -17.1f});
  Me().MainRigidbody->SetVelocity({});
  Me().MoveDirection = Vector3::Right;
  Me().TurnAround();  // nor is there a floor the other way
  push(60);
  EXPECT_GT(Me().GetTransform().GetPosition().z, -16);
}

TEST_F(VavaRerivRules, APileWaitsForMoreAndFallsBackOntoItsOwnFloor) {
  Begin(0);
  Tower().Unsetup();
  const auto spot = Tower().BuildAreas[0][0];
  PutBefore(Me(), *spot, 3);
  Someone->Wait(1.2f);
  EXPECT_EQ(spot->HumanStack->GetCount(), 3);
  EXPECT_FALSE(spot->AreaOccupied);
  // Three are too few for a ladder, so he leaves them there and is sent back.
  EXPECT_LT(Me().MoveDirection.z, 0);
  EXPECT_FALSE(Me().InputEnabled);

  PutBefore(Me(), *spot, 4);
  Someone->Wait(5);
  // Of the 3 + 4 = 7 humans, 5 make the ladder and 2 go up with him. The 5 then lie loose on floor
  // 0 again, not on the floor he has reached.
  EXPECT_EQ(Me().CurrentFloor, 1);
  EXPECT_EQ(Trail().GetCurrentStackItemCount(), 2);
  EXPECT_EQ(Tower().Pickups[0].size(), 5u);
  EXPECT_TRUE(Tower().Pickups[1].empty());
}

TEST_F(VavaRerivRules, HumansInFlightGoWithTheLevel) {
  Begin(0);
  const std::size_t atFirst = Tower().Pickups[0].size(), inAll = FindAllInScenes<VavaRerivPickupHuman>().size();
  Trail().ChangeStackItemCount(5, false);
  // The restart follows at once, while the five are still in flight. Any that landed later would
  // raise the counts below.
  Trail().DropAll();
  Restart();
  // Otherwise the player could pick up humans during the wait and change the count.
  Trail().CanPickup = false;
  Someone->Wait(1.5f);
  EXPECT_EQ(Tower().Pickups[0].size(), atFirst);
  EXPECT_EQ(FindAllInScenes<VavaRerivPickupHuman>().size(), inAll);
}

TEST_F(VavaRerivRules, HumansWithoutASlotStandAtTheRunner) {
  Begin(0);
  const auto runner = FindInScenes<VavaRerivMainController>()->PlayerTemplate;
  // Set on the template, so that the player made by the restart begins with two humans.
  runner->Find<VavaRerivPlayerTrailController>()->InitialStackItemCount = 2;
  Restart();
  ASSERT_EQ(Trail().StackItemList.size(), 2u);
  // Right after the start there is no way behind the runner to line up along, so the second human
  // stands where he does. A second later the slots are a full spacing apart.
  EXPECT_LT(Distance(Trail().StackItemTransformList[1]->GetPosition(), Me().GetTransform().GetPosition()), 0.3f);
  Someone->Wait(1);
  EXPECT_NEAR(Distance(Trail().GetSlotPosition(0), Trail().GetSlotPosition(1)), Trail().HumanBackSpacing, 0.2f);
}

TEST_F(VavaRerivRules, SlotsStayOnTheRecordedWay) {
  Begin(0);
  Someone->Wait(1);
  for (int i = 1; i <= 400; ++i) Trail().UpdateTrailPositions({0, 0, 10.f * i});  // leaps pull them to its start
  EXPECT_EQ(Trail().GetSlotPosition(0).z, 4000);
  Me().CurrentStateType = State::ClimbingLadder;
  for (int i = 1; i <= 800; ++i) Trail().UpdateTrailPositions({0, 0.001f * i, 0});  // a crawl pushes them to its end
  // The 800 steps end at 0.8, and 0.501 is the step of i = 501, the first of the last 300. The
  // slot stops at that oldest point instead of going beyond the record.
  EXPECT_NEAR(Trail().GetSlotPosition(4).y, 0.501f, 0.0001f);
}

TEST_F(VavaRerivRules, ACurveAtTheEdgeTurnsThePlayerAroundAndHeStaysUp) {
  Begin(0);
  Me().MainRigidbody->SetPosition({0, 0, -16.999f});
  Me().MainRigidbody->SetVelocity({0, 0, -Me().Speed});
  // Almost along the edge, with only a slight drift over it, so the turn must come from the drift
  // and still reverse the whole direction.
  Me().MoveDirection = Vector3(1, 0, -0.1f).Normalized();
  Someone->Wait(1);
  EXPECT_FALSE(Me().InputEnabled);
  EXPECT_LT(Me().MoveDirection.x, 0);
  EXPECT_NEAR(Me().GetTransform().GetPosition().y, 0, 0.1f);
}

TEST_F(VavaRerivRules, NewHumansComeOnTheFloorTheyAreFor) {
  Begin(0);
  for (int i = 0; i < 300; ++i) {
    const Vector3 point = Level().SamplePositionOnFloor(1);
    ASSERT_NEAR(point.y, Tower().PlatformHeights[1], 0.3f);
    // The right height is not enough: there must also be floor under the point, not a gap.
    ASSERT_TRUE(Physics::Raycast({point + Vector3::Up * 0.5f, Vector3::Down}, 1, Me().FloorLayerMask));
  }
}

// The tower is cut down to one floor and its top, while the player goes on taking humans below.
TEST_F(VavaRerivRules, AnEnemyOnTheTopOfALowTowerRunsForTheGoal) {
  Begin(1);
  const auto enemy = FindInScenes<VavaRerivEnemyController>();
  Tower().LevelNum = 1;
  Tower().Pickups.resize(1);
  Tower().BuildAreas.resize(1);
  Tower().GoalPosition = {0, Tower().PlatformHeights[1], 25};
  // Stopped and set up again, so that the enemy starts out in the tower as cut down above.
  enemy->Stop();
  enemy->Setup();
  Me().SetEnabled(false);
  Let([&] { Someone->WaitUntil([&] { return enemy->CurrentFloor == 1; }); }, 90);
  ASSERT_EQ(enemy->CurrentFloor, 1);
  // He hears of a pickup while on floor 1, for which the lists cut to one entry hold nothing, and
  // must still run on to the goal at z = 25.
  enemy->OnHumanPickup({});
  Someone->Wait(4);
  EXPECT_NEAR(enemy->GetTransform().GetPosition().z, 25, 1);
}

TEST_F(VavaRerivRules, ATrailPutsThePlayerOutAndTheFingerFindsHimGone) {
  Begin(1);
  const auto enemy = FindInScenes<VavaRerivEnemyController>();
  Someone->Wait(0.5f);
  const auto human = enemy->TrailController->ChangeStackItemCount(2, false);
  // Put right onto a human of the enemy's trail, which is what puts him out.
  Me().GetTransform().SetPosition(human->GetTransform().GetPosition());
  Someone->Wait(0.2f);
  ASSERT_TRUE(GameplayManager::Instance->IsGameLost());
  EXPECT_FALSE(FindInScenes<VavaRerivPlayerController>());
  // The release comes when there is no player left to receive it.
  FindInScenes<VavaRerivMainController>()->OnJoystickReleased();
  Restart();
  EXPECT_EQ(Me().CurrentFloor, 0);
}

TEST_F(VavaRerivRules, AHumanDroppedOverAnEdgeComesBackOntoItsFloor) {
  Begin(0);
  Tower().Unsetup();
  // A player standing still doesn't run into the human before it is counted.
  Me().StopMovement();
  const auto human = Trail().ChangeStackItemCount(1, false);
  human->GetTransform().SetPosition({0, Tower().PlatformHeights[1], 5});
  Trail().ChangeStackItemCount(-1, false)->Drop(Trail().PickupItemTemplate, 1);
  Someone->Wait(3);
  ASSERT_EQ(Tower().Pickups[1].size(), 1u);
  const Vector3 place = Tower().Pickups[1][0]->GetTransform().GetPosition();
  EXPECT_TRUE(Physics::Raycast({place + Vector3::Up * 0.5f, Vector3::Down}, 1, Me().FloorLayerMask));
}

TEST_F(VavaRerivRules, SlowMotionHasASpeedOfItsOwn) {
  Begin(0);
  Me().UnscaledSpeed = 2;
  Time::Scale = 0.5f;
  Someone->Wait(0.3f);
  // At half time scale the speed measured is still the 2 set above, not 1.
  EXPECT_NEAR(Me().MainRigidbody->GetVelocity().z, 2, 0.2f);
}

TEST_F(VavaRerivRules, TheWinnerCheers) {
  Begin(0);
  GameplayManager::Instance->GameWon();
  Someone->Wait(0.5f);
  EXPECT_TRUE(Me().AnimationController->Animator->IsPlaying("Victory"));
}

}  // namespace
