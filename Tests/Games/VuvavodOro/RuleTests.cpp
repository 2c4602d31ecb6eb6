/*
 * Checks the creature's hiding, the guards that hunt it, and the blasts, bars and tentacles that
 * react to where it stands. The tests mostly place the creature directly instead of walking it,
 * then wait a little so that triggers and guards can respond. Hiding is done by a tap, by
 * ShiftPosition or by SetHidden, depending on how much of the way into hiding a test is about.
 */
#include "Games/VuvavodOro/VuvavodOroLevelPieces.h"
#include "Games/VuvavodOro/VuvavodOroViews.h"
#include "Tests/Games/Match.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/GameplayManager.h"

using namespace engine;

namespace {

struct VuvavodOroRules : Match {
  using Guard = VuvavodOroEnemy;

  void Begin(int level) {
    Launch(level);
    GetIntoPlay();
    Creature = FindInScenes<VuvavodOroPlayerController>();
  }
  void PutAt(const Vector3& point) {
    Creature->GetTransform().SetPosition(point);
    // The pause gives physics time to notice the new place; without it, lists such as
    // EnemiesInRange would still reflect the old one.
    Someone->Wait(0.1f);
  }
  void TapAndWait(float seconds) {
    Someone->Tap();
    Someone->Wait(seconds);
  }
  static Ref<Guard> GuardAt(const Vector3& point) { return NearestOf(FindAllInScenes<Guard>(), point); }

  // The same spot as the Blast stop in the player's route for this level.
  static constexpr Vector3 kByTheBarrel{-1, 0, 21.9f};  // of level 2
  Ref<VuvavodOroPlayerController> Creature;
};

TEST_F(VuvavodOroRules, TheBlastSkipsGuardsThatAreGoneAndTheWreckIsNoHidingPlace) {
  Begin(2);
  PutAt(kByTheBarrel);
  // A copy, so it still has its four entries for two guards after the blast and can show that each
  // reference has gone empty.
  const auto guards = FindInScenes<VuvavodOroExplosionRadius>()->EnemiesInRange;
  ASSERT_EQ(guards.size(), 4u);  // two colliders each
  // One guard dies before the blast, which must then skip him instead of stumbling over his
  // entries.
  guards[0]->Die();
  TapAndWait(1.7f);
  for (const auto& guard : guards) EXPECT_FALSE(guard);
  EXPECT_FALSE(Creature->IsHidden());
  EXPECT_LT(Distance(Creature->GetTransform().GetPosition(), kByTheBarrel), 0.05f);
  ASSERT_TRUE(FindInScenes<VuvavodOroExplosionRadius>());
  // A tap at the wreck must not hide the creature again.
  TapAndWait(0.1f);
  EXPECT_FALSE(Creature->IsHidden());
}

TEST_F(VuvavodOroRules, ComingOutStopsTheCountdown) {
  Begin(2);
  PutAt(kByTheBarrel);
  TapAndWait(0.8f);
  EXPECT_TRUE(Creature->IsHidden());
  // The second tap comes before the blast, and 3 seconds are more than the countdown needs; all
  // four entries must still be there.
  TapAndWait(3);
  EXPECT_EQ(FindInScenes<VuvavodOroExplosionRadius>()->EnemiesInRange.size(), 4u);
}

TEST_F(VuvavodOroRules, AMeltedCreatureCreepsInAndStandsUpThere) {
  Begin(2);
  PutAt(kByTheBarrel);
  // Melts the creature before the tap, so that it goes into hiding from the melted shape.
  Creature->ShiftPosition(true, true);
  Someone->Wait(0.3f);
  TapAndWait(0.3f);
  EXPECT_TRUE(Creature->IsHidden());
  EXPECT_GT(Distance(Creature->GetTransform().GetPosition(), kByTheBarrel), 1);
  EXPECT_EQ(Creature->GetTransform().FindChild("Upright")->GetLocalScale().x, 1);
}

TEST_F(VuvavodOroRules, WhoStandsUpUnderAGuardIsCaughtOrGulpsHimByTheSideHeCameWith) {
  for (const bool isFront : {true, false}) {
    Begin(1);
    const Ref<Guard> guard = GuardAt({});
    // The side is set on the first approach, 0.7 in front or 1 behind; the creature then moves,
    // still hidden, right under the guard.
    const Vector3 ahead = guard->GetTransform().GetForward() * (isFront ? 0.7f : -1);
    Creature->SetHidden(true);
    PutAt(guard->GetTransform().GetPosition() + ahead);
    PutAt(guard->GetTransform().GetPosition());
    EXPECT_TRUE(IsInPlay());
    Creature->SetHidden(false);
    Someone->Wait(0.6f);
    EXPECT_EQ(GameplayManager::Instance->IsGameLost(), isFront);
    // The guard outlives only the approach from the front; from behind he is gulped and the
    // reference goes empty.
    EXPECT_EQ(!!guard, isFront);
  }
}

TEST_F(VuvavodOroRules, AGuardChasesUntilTheCreatureHidesAndThenGoesBack) {
  Begin(1);
  const Ref<Guard> guard = GuardAt({});
  const Vector3 post = guard->GetTransform().GetPosition();
  PutAt(post + Vector3(0, 0, 3));
  EXPECT_EQ(guard->GetCurrentState(), Guard::StateType::Chasing);
  Creature->ShiftPosition(true, true);
  // Checked without a wait: the chase has to end in the very call that hides the creature.
  EXPECT_EQ(guard->GetCurrentState(), Guard::StateType::LookingAround);
  Someone->Wait(5);
  EXPECT_EQ(guard->GetCurrentState(), Guard::StateType::Patrolling);
  EXPECT_LT(Distance(guard->GetTransform().GetPosition(), post), 0.02f);
}

TEST_F(VuvavodOroRules, BarsAreOpenWhileTheCreatureIsHidden) {
  Begin(3);
  PutAt({2.6f, 0, 15.8f});
  const auto bars = FindInScenes<VuvavodOroObstacle>()->GetTransform().FindChild("Grille")->Find<Collider>();
  EXPECT_TRUE(bars->IsEnabled());
  Creature->SetHidden(true);
  EXPECT_FALSE(bars->IsEnabled());
  // The creature is still hidden here but far away, so the bars depend on its place as well as on
  // hiding.
  PutAt({});
  EXPECT_TRUE(bars->IsEnabled());
}

TEST_F(VuvavodOroRules, ATentacleStretchesToACrateAndShrinksBack) {
  Begin(1);
  const Ref<Transform> arm = Creature->GetTransform().FindChild("Tentacles/Left/Arm");
  const Vector3 crate = FindObject("Near Crate")->GetTransform().GetPosition();
  PutAt(crate + Vector3(2.2f, 0, 0));
  // The tip lies 0.8 along the arm's own z axis, so stretching the arm moves this point towards
  // the crate.
  const Vector3 tip = arm->ToWorldPoint({0, 0, 0.8f});
  EXPECT_NEAR(tip.x, crate.x + 0.65f, 0.02f);
  PutAt({});
  Someone->Wait(0.5f);
  EXPECT_EQ(arm->GetLocalScale().z, 1);
}

TEST_F(VuvavodOroRules, LateAdsAndTheRetryButtonWaitInRealTime) {
  Begin(1);
  // Game time stands still from here on, so anything that appears below was timed in real seconds.
  Time::Scale = 0;
  Creature->retryBtn->SetActive(false);
  Creature->StartRoutine(Creature->ShowTryBtn(1));
  NewObject("Ads")->Add<VuvavodOroShowAds>();
  Someone->Wait(0.8f);
  // At 0.8 seconds the button's 1 second isn't over; at 1.6 it is, but the banner is still to come
  // and has to be there by 2.4.
  EXPECT_FALSE(Creature->retryBtn->IsActiveSelf());
  Someone->Wait(0.8f);
  EXPECT_TRUE(Creature->retryBtn->IsActiveSelf());
  EXPECT_FALSE(Logged.Has("show the banner"));
  Someone->Wait(0.8f);
  EXPECT_TRUE(Logged.Has("show the banner"));
}

TEST_F(VuvavodOroRules, DeathIsFinalEvenInTheMiddleOfAShift) {
  Begin(1);
  // Death comes while the shift is under way, and the shift's end may not set another state.
  Creature->ShiftPosition(false, true);
  Creature->Die();
  Someone->Wait(1);
  EXPECT_EQ(Creature->GetCurrentState(), VuvavodOroPlayerController::StateType::Dead);
  EXPECT_FALSE(Player::FindTouchable("RetryBtn"));
}

TEST_F(VuvavodOroRules, LookUpsThatFindNothingAreLogged) {
  Someone->MeantErrors = {"No retry button", "finds no creature"};
  Begin(1);
  // With its name changed, the button can't be found when the level is set up again.
  Creature->retryBtn->Name = "Renamed";
  GameplayManager::Instance->GoToSetup();
  // Looked up again after the setup, before the changed tag hides the creature from searches by
  // tag.
  Creature = FindObjectWithTag("Player")->Find<VuvavodOroPlayerController>();
  Creature->GetObject().Tag = "Nobody";
  Someone->Wait(1);
  EXPECT_FALSE(Creature->retryBtn);
  EXPECT_TRUE(Logged.Has("No retry button") && Logged.Has("finds no creature"));
}

TEST_F(VuvavodOroRules, EveryThirdOfTheFirstTwelveWinsIsReported) {
  for (const auto& [level, event] : {std::pair(4, ""), {15, ""}, {3, "event_1"}, {12, "event_4"}}) {
    Begin(level);
    Creature->Win();
    // Level 3 reports event_1 and level 12 event_4, the level divided by 3. Where nothing is due,
    // the bare prefix is searched for, so a report with any number would fail. Those levels come
    // first, when no report has been made yet.
    EXPECT_EQ(Logged.Has(*event ? event : "event_"), *event != 0) << level;
  }
}

}  // namespace
