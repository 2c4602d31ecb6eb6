/*
 * Checks scoring, the intro, the pause after a goal, bumps, lost balls, bots and the pieces of the
 * court in running levels. Begin launches a level and waits to a chosen moment, and the tests then
 * raise events or move objects to get the situation they need. Several cut a level short with
 * Restart and wait on, to see that nothing still running from the old level reaches into the new
 * one.
 */
#include "Engine/Rendering/Camera.h"
#include "Games/Rezararuza/RezararuzaAi.h"
#include "Games/Rezararuza/RezararuzaMainController.h"
#include "Tests/Games/Match.h"
#include "ZidFramework/Core/GameplayManager.h"

using namespace engine;

namespace {

class Rezararuza : public Match {
 protected:
  void Begin(int level, float seconds) {
    Launch(level);
    GetIntoPlay();
    Someone->Wait(seconds);
  }
  // Ends the level and goes on to the next setup but not into play, so whatever happens afterwards
  // without a tap comes from the setup or is left over from the old level.
  static void Restart() {
    GameplayManager::Instance->GameOver();
    GameplayManager::Instance->GoToSetup();
  }
  // Searches again on each call, so it also finds the right controller after a Restart.
  static RezararuzaMainController& Main() { return *FindInScenes<RezararuzaMainController>(); }
  static RezararuzaCharacter& Hero() { return *Main().LevelController->GetPlayerInstance(); }
};

TEST_F(Rezararuza, OnlyATeamAheadOfAllOthersWins) {
  // Lists the scoring teams in order and the expected leader. No goals and a tie of 1 : 1 : 1 give
  // -1, while 1 : 1 : 2 gives team 2.
  const std::pair<std::vector<int>, int> cases[] = {{{}, -1}, {{0, 0, 1}, 0}, {{0, 1, 2}, -1}, {{0, 1, 2, 2}, 2}};
  Begin(1, 0);
  RezararuzaScoringController& scoring = *Main().ScoringController;
  for (const auto& [goals, best] : cases) {
    // Starts the count again, or the goals of the previous case would be added.
    scoring.Initialize(3, 9);
    for (const int team : goals) scoring.IncreaseTeamScore(team);
    EXPECT_EQ(scoring.GetCurrentBestTeam(), best);
  }
}

TEST_F(Rezararuza, TheIntroEndsWithItsLevel) {
  Begin(1, 1.6f);
  // Makes sure the intro has got as far as the marker, since otherwise its absence later would
  // prove nothing.
  ASSERT_TRUE(FindObject("YouMarker"));
  Restart();
  Someone->Wait(0.1f);
  EXPECT_FALSE(FindObject("YouMarker"));
  // Leaves time for a forgotten intro to go on and give the camera a target.
  Someone->Wait(1);
  EXPECT_FALSE(Main().CameraFollow->GetTarget());
}

TEST_F(Rezararuza, LeavingTheIntroPutsTheCameraBack) {
  Begin(1, 2.5f);
  const Transform& camera = Camera::GetMain()->GetTransform();
  const Vector3 place = camera.GetLocalPosition();
  Restart();
  Someone->Wait(0.1f);
  // The setup must really have moved the camera, or the comparison after Unsetup would pass
  // without anything being put back.
  ASSERT_GT(Distance(camera.GetLocalPosition(), place), 1);
  GameplayManager::Instance->Unsetup(true);
  EXPECT_LT(Distance(camera.GetLocalPosition(), place), 0.01f);
}

TEST_F(Rezararuza, ThePauseAfterAGoalEndsWithItsLevel) {
  Begin(1, 2.5f);
  // Raises the event directly, which starts the pause without a throw.
  Main().LevelController->OnBallScored.Invoke(0);
  Restart();
  Someone->Wait(0.1f);
  // This is the new level's ball. If the old pause ran on, its end would fall into the wait below
  // and could replace the ball, leaving this reference empty.
  const auto ball = FindInScenes<RezararuzaBallController>();
  Someone->Wait(Main().AfterScorePauseTime + 0.1f);
  EXPECT_TRUE(ball);
}

TEST_F(Rezararuza, TwoBumpsLeaveTheDragAsItWas) {
  Begin(1, 0.1f);
  const float drag = Hero().Movement->Drag;
  const auto rival = Main().LevelController->GetTeam(1).Members[0]->Interaction;
  for (int bump = 0; bump < 2; ++bump) {
    // The second bump comes 0.2 seconds after the first, while the drag is still changed. If it
    // took that for the usual drag, the hero would keep it for good.
    rival->Bump(Hero());
    Someone->Wait(0.2f);
    EXPECT_EQ(Hero().Movement->Drag, rival->BumpDrag);
  }
  Someone->Wait(rival->BumpDuration);
  EXPECT_EQ(Hero().Movement->Drag, drag);
  EXPECT_TRUE(Hero().Interaction->CanPickupBall);
}

TEST_F(Rezararuza, TheLastBallThatFallsOffIsReplaced) {
  Begin(1, 0.1f);
  const auto ball = FindInScenes<RezararuzaBallController>();
  // Puts the ball below the court, where it counts as fallen off. The old reference must become
  // empty and another ball be in play.
  ball->GetTransform().SetPosition({0, -5, 0});
  Someone->Wait(1);
  EXPECT_FALSE(ball);
  EXPECT_TRUE(Main().LevelController->IsAnyBallInPlay());
}

TEST_F(Rezararuza, BotsRunForTheBallOfANewRound) {
  Begin(1, 2.2f);
  const auto rival = Main().LevelController->GetTeam(1).Members[0];
  // Takes the ball away before the goal is reported, so the one found after the pause is new.
  Main().LevelController->RemoveBall(FindInScenes<RezararuzaBallController>());
  Main().LevelController->OnBallScored.Invoke(0);
  // Leaves the bots only 0.05 seconds to turn to the new ball.
  Someone->Wait(Main().AfterScorePauseTime + 0.05f);
  const Vector3 ball = FindInScenes<RezararuzaBallController>()->GetTransform().GetPosition();
  EXPECT_LT(Distance(rival->Find<RezararuzaCharacterAi>()->Agent->GetDestination(), ball), 3);
}

TEST_F(Rezararuza, NobodyBouncesOnOnceItIsDecided) {
  Begin(1, 0.1f);
  Main().ScoringController->OnTeamWin.Invoke(0);
  // Sets the hero right on the trampoline. A bounce would lift it above 1 within the 0.3 seconds.
  Hero().RespawnAt(Main().LevelController->GetHoop()->Trampoline->GetTransform());
  Someone->Wait(0.3f);
  EXPECT_LT(Hero().Movement->GetPosition().y, 1);
}

TEST_F(Rezararuza, AFollowerPicksNothingUpAfterLightningEither) {
  Begin(3, 0.1f);
  const auto board = FindInScenes<RezararuzaLightningBoard>();
  const auto follower = Main().LevelController->GetTeam(0).Members[1];
  // An interval of 0 brings the lightning at once, and 100 further down keeps a second stroke from
  // falling into the recovery.
  board->SwitchOnEverySeconds = 0;
  follower->RespawnAt(board->GetTransform());
  Someone->Wait(0.1f);
  ASSERT_EQ(follower->Movement->MaxSpeedModifier, 0);
  board->SwitchOnEverySeconds = 100;
  Someone->Wait(board->EffectDuration + 0.1f);
  EXPECT_EQ(follower->Movement->MaxSpeedModifier, 1);
  // The end of the effect must give back the speed but not the right to pick up, which a follower
  // doesn't have.
  EXPECT_FALSE(follower->Interaction->CanPickupBall);
}

}  // namespace
