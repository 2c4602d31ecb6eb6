/*
 * Checks how balls, panes and endings depend on each other in the glass shooting game. The tests
 * launch a level, usually play half a second so that the cannon has a ball, then set the counters
 * by hand and call the shot or the trigger directly. PlayLevel then tells whether an ending came
 * within the given time.
 */
#include "Games/ZazizEveva/ZazizEvevaPieces.h"
#include "Tests/Games/Match.h"
#include "ZidFramework/Core/GameplayManager.h"

using namespace engine;

namespace {

// Looks up the ball that is loaded at this moment, so after a shot it needs a newly loaded one
// before it may be called again.
Collider& LoadedBall() { return *ZazizEvevaFiringController::Instance->BulletBallRB->Find<Collider>(); }

TEST_F(Match, EveryLevelIsWonWithItsLastPane) {
  for (const int level : {1, 2, 3}) {
    Launch(level);
    GetIntoPlay();
    // The counter must start at the number of panes in the scene, or the win would come too early
    // or not at all.
    EXPECT_EQ(ZazizEvevaCore::Instance->GlassLeft, std::ssize(FindAllInScenes<ZazizEvevaGlassShatter>())) << level;
  }
}

TEST_F(Match, ABoxLoadsANewBallWhileThePoolIsEmpty) {
  Launch();
  GetIntoPlay();
  PlayLevel(nullptr, 0.5f);
  ZazizEvevaCore::Instance->BallsNumber = 1;
  Collider& last = LoadedBall();
  ZazizEvevaFiringController::Instance->Shoot();
  ASSERT_FALSE(ZazizEvevaFiringController::Instance->BulletBallRB);
  // The shot takes the count from 1 to 0 and leaves the cannon empty. The box brings it to 4 and
  // must also load a ball, because no further shot would do it.
  FindInScenes<ZazizEvevaGetBalls>()->OnTriggerEnter(last);
  EXPECT_EQ(ZazizEvevaCore::Instance->BallsNumber, 4);
  ASSERT_TRUE(ZazizEvevaFiringController::Instance->BulletBallRB);
  EXPECT_NE(&LoadedBall(), &last);
}

TEST_F(Match, TheDelayedWinOutlivesItsPaneButNotItsLevel) {
  for (const bool isLeft : {false, true}) {
    Launch();
    GetIntoPlay();
    PlayLevel(nullptr, 0.5f);
    ZazizEvevaCore::Instance->GlassLeft = 1;
    const auto pane = FindInScenes<ZazizEvevaGlassShatter>();
    // The pane is gone after 0.1 seconds, before the win is due, so the wait can't hang on the
    // pane. A reset in between must cancel it.
    pane->SecondsToDestroy = 0.1f;
    pane->OnTriggerEnter(LoadedBall());
    if (isLeft) GameplayManager::Instance->DoResetLevelKeepScore();
    GetIntoPlay();
    EXPECT_TRUE(PlayLevel(nullptr, 1) == (isLeft ? Ending::None : Ending::Won));
  }
}

TEST_F(Match, ABridgeFallsWithItsLastPane) {
  Launch(2);
  GetIntoPlay();
  PlayLevel(nullptr, 0.5f);
  const auto bridge = FindInScenes<ZazizEvevaObstacleBridge>();
  for (const auto& pane : bridge->GlassList) {
    EXPECT_TRUE(bridge->TriggerCollider->IsEnabled());
    // Each pane gets two hits, and the bridge must still stand before the next pane's turn.
    for (int ball = 0; ball < 2; ++ball) pane->OnTriggerEnter(LoadedBall());
  }
  EXPECT_FALSE(bridge->TriggerCollider->IsEnabled() || bridge->BridgeRigidBody->IsKinematic);
}

TEST_F(Match, APressWhileTheCannonLoadsAimsAsSoonAsItIsLoaded) {
  Launch();
  GetIntoPlay();
  for (int shots = 0; shots < 2; ++shots) {  // before the first ball, too
    Someone->Down();
    Someone->Frame();
    Someone->Wait(0.35f);
    Someone->MoveTo({0.7f, 0.3f}, 0.4f);
    EXPECT_GT(ZazizEvevaFiringController::Instance->AimingPlatform->GetEuler().y, 5);
    // A ball is taken off at the release and not at the press: 12 while first aiming, 11 the
    // second time, 10 after both throws.
    EXPECT_EQ(ZazizEvevaCore::Instance->BallsNumber, 12 - shots);
    Someone->Up();
    Someone->Wait(0.05f);
  }
  Someone->Down();
  Someone->Wait(0.5f);
  Input::ReleaseAll();
  Someone->Wait(0.1f);
  EXPECT_EQ(ZazizEvevaCore::Instance->BallsNumber, 10);  // a call throws nothing
}

TEST_F(Match, TheLastBallLosesOnlyWhenItHasLanded) {
  Launch(2);
  GetIntoPlay();
  PlayLevel(nullptr, 0.5f);
  ZazizEvevaCore::Instance->BallsNumber = 1;
  ZazizEvevaFiringController::Instance->Shoot();
  // With no balls left, the level still waits half a second into the flight; the loss comes within
  // the next three.
  EXPECT_TRUE(PlayLevel(nullptr, 0.5f) == Ending::None);
  EXPECT_TRUE(PlayLevel(nullptr, 3) == Ending::Lost);
}

}  // namespace
