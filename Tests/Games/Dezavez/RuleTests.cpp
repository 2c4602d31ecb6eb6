/*
 * Checks the pirate duel, above all that nothing started in a level goes on after it is taken
 * down: the camera's flight, the swing, the enemy's answer and the winning flight. Those tests
 * stop or reset the level in the middle of such a sequence, wait past its end and look for its
 * effect. The others cover what a shot can hit, one shot to a turn, and revival.
 */
#include "Games/Dezavez/PiratesCannonMinigameController.h"
#include "Publishing/Sdk/ChannelSdk.h"
#include "Tests/Games/Match.h"
#include "ZidFramework/Core/GameplayManager.h"

using namespace engine;

namespace {

class DezavezRules : public Match {
 protected:
  DezavezRules() {
    Launch();
    GetIntoPlay();
  }
  static PiratesCannonMinigameController& Duel() { return *FindInScenes<PiratesCannonMinigameController>(); }
  static void TakeLevelDown() { GameplayManager::Instance->Unsetup(true); }
};

TEST_F(DezavezRules, TheCamerasFlightEndsWithTheLevel) {
  TakeLevelDown();
  Someone->Wait(3);
  // Health stays 0 until the duel is entered, so other tests wait for it to rise as the sign of
  // the start.
  EXPECT_EQ(Duel().PlayerHealth, 0) << "the duel was entered";
}

TEST_F(DezavezRules, TheSwingEndsWithTheLevel) {
  const Quaternion rest = Duel().LinstockTransform->GetLocalRotation();
  Someone->WaitUntil([] { return Duel().PlayerHealth > 0; });
  Someone->Wait(0.2f);
  TakeLevelDown();
  Someone->Wait(1);
  EXPECT_FALSE(Duel().AimReticleCanvas->IsEnabled());
  EXPECT_TRUE(Duel().LinstockTransform->GetLocalRotation() == rest);
}

TEST_F(DezavezRules, AShotBeforeTheSwingsMiddleIsTheOnlyOneOfItsTurn) {
  Someone->WaitUntil([] { return Duel().PlayerHealth > 0; });
  // The tap falls while the swing is still running. If the swing went on to open the aim, the
  // reticle would be on after the wait and the turn would have a second shot.
  Someone->Tap();
  Someone->Wait(1);
  EXPECT_FALSE(Duel().AimReticleCanvas->IsEnabled());
}

TEST_F(DezavezRules, AShotAtAPirateHitsTheShip) {
  Someone->WaitUntil([] { return Duel().AimReticleCanvas->IsEnabled(); });
  const Vector3 eye = Duel().AimCamera->GetTransform().GetPosition();
  for (const auto& pirate : FindInScenes<PiratesEnemyShip>()->FindAllInChildren<PiratesEnemyCharacter>()) {
    const Vector3 chest = pirate->GetTransform().GetPosition() + Vector3::Up * 1.2f;
    EXPECT_TRUE(Physics::Raycast({eye, chest - eye}, Duel().ReticleDistance, Duel().CastMask));
  }
}

TEST_F(DezavezRules, APirateWhoWentOverboardStopsNoShot) {
  Someone->WaitUntil([] { return Duel().AimReticleCanvas->IsEnabled(); });
  const Vector3 head = FindObject("Gunner")->GetTransform().GetPosition() + Vector3::Up * 1.7f;
  // Shows that the gunner is in the way beforehand, without which the empty result at the end
  // would mean nothing.
  EXPECT_FALSE(Physics::OverlapSphere(head, 0.1f, Duel().CastMask).empty());
  PiratesEnemyShip& ship = *FindInScenes<PiratesEnemyShip>();
  ship.ReportHit(head, Vector3::Forward, ship.Sails[0].AttachedCollider, 0);
  EXPECT_TRUE(Physics::OverlapSphere(head, 0.1f, Duel().CastMask).empty());
}

TEST_F(DezavezRules, ARevivalHealsOnlyThePlayer) {
  Someone->Wait(2);
  // With one point left, the enemy's first hit brings the pause that offers a revival.
  Duel().PlayerHealth = 1;
  PlayLevel(&Player::Win, 14);
  ASSERT_TRUE(IsGamePaused());
  const PiratesEnemyShip& enemy = *FindInScenes<PiratesEnemyShip>();
  Duel().rebirthManger->WatchAdsToRebirth();
  // One and a half videos: the first is over and the second still runs, so the player must not be
  // revived yet.
  Someone->Wait(1.5f * ChannelSdk::Instance->Answers->AdSeconds);
  EXPECT_EQ(Duel().PlayerHealth, 0) << "a revival takes two videos";
  Someone->Wait(12);
  EXPECT_TRUE(IsInPlay());
  EXPECT_EQ(Duel().PlayerHealth, Duel().PlayerMaxHealth);
  // The enemy keeps the damage of the one shot that landed before the pause.
  EXPECT_EQ(enemy.Health, enemy.MaxHealth - Duel().PlayerDamage);
  EXPECT_TRUE(Duel().AimReticleCanvas->IsEnabled());
  EXPECT_FALSE(Duel().rebirthManger->GetObject().IsActiveSelf()) << "it would cover the next pause";
}

TEST_F(DezavezRules, TheWinningFlightEndsWithTheLevel) {
  Someone->Wait(2);
  Duel().DoComplete();
  GameplayManager::Instance->DoResetLevelKeepScore();
  GetIntoPlay();
  // Nobody plays here, so an ending within this time could only come from the old flight.
  EXPECT_TRUE(PlayLevel(nullptr, 3) == Ending::None);
}

TEST_F(DezavezRules, TheEnemysAnswerEndsWithTheLevel) {
  Someone->Wait(2);
  Someone->Tap();
  Let([&] { Someone->WaitUntil([] { return !FindInScenes<PiratesCannonBall>(); }); }, 10);
  // The player's ball is gone but the answer has not hit yet, so the level is taken down between
  // the two.
  ASSERT_EQ(Duel().PlayerHealth, Duel().PlayerMaxHealth);
  TakeLevelDown();
  Someone->Wait(10);
  EXPECT_EQ(Duel().PlayerHealth, Duel().PlayerMaxHealth);
}

}  // namespace
