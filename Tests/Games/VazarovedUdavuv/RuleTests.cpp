/*
 * Checks how a battle ends, how the slingshot aims and shoots, how modifiers multiply fighters and
 * when health runs out. SetUp brings every test into play first. Shots are made with the finger
 * from the grab point of the slingshot, while deaths are caused directly through the health of the
 * units.
 */
#include "Games/VazarovedUdavuv/VazarovedUdavuvMainController.h"
#include "Tests/Games/Match.h"
#include "ZidFramework/Core/GameplayManager.h"

using namespace engine;

namespace {

class VazarovedUdavuv : public Match {
 protected:
  void SetUp() override {
    Match::SetUp();
    Launch();
    GetIntoPlay();
  }
  static VazarovedUdavuvMainController& Main() { return *FindInScenes<VazarovedUdavuvMainController>(); }
  static void KillPlayerUnits() {
    for (const auto& health : FindAllInScenes<VazarovedUdavuvHealthEntity>())
      if (health->Faction == 0) health->TakeDamage(100);
  }
};

TEST_F(VazarovedUdavuv, DeathsAfterAWinLeaveTheRetryButtonAlone) {
  // The castle falls first, so the game is already won when the deaths follow. Taken as a loss,
  // they would hide the retry button for a while.
  FindInScenes<VazarovedUdavuvEnemyCastle>()->Health->TakeDamage(100);
  KillPlayerUnits();
  EXPECT_TRUE(GameplayManager::Instance->IsGameWon());
  EXPECT_TRUE(Main().retryBtn->IsActiveSelf());
}

TEST_F(VazarovedUdavuv, ALossHidesTheRetryButtonForTwoSeconds) {
  KillPlayerUnits();
  // The two waits lie on either side of the two seconds: 1.8, then 2.2 in all.
  Someone->Wait(1.8f);
  EXPECT_FALSE(Main().retryBtn->IsActiveSelf());
  Someone->Wait(0.4f);
  EXPECT_TRUE(Main().retryBtn->IsActive());
}

TEST_F(VazarovedUdavuv, WithoutColoursTheGroundKeepsItsOwn) {
  // Takes the level down so that GoToSetup sets it up once more, this time with an empty list of
  // colours.
  GameplayManager::Instance->Unsetup(true);
  const Color own = Main().TargetRenderer->GetSharedMaterial()->GetColor();
  Main().Colors.clear();
  GameplayManager::Instance->GoToSetup();
  Someone->Wait(0.2f);
  EXPECT_EQ(Main().TargetRenderer->GetSharedMaterial()->GetColor(), own);
}

TEST_F(VazarovedUdavuv, AnArcThatNeverReachesTheGroundEndsAtItsTop) {
  std::array<Vector3, 4> points;
  // Rising at 9.81 under gravity of 9.81, it reaches its top after one second, 4.9 above the start
  // and so still at about -4.1, below the ground. At 2 per second forward that is z 2.
  VazarovedUdavuvFlyingCharacterController::GetSimulatedFlightPositions(points, {0, -9, 0}, {0, 9.81f, 2});
  EXPECT_NEAR(points.back().z, 2, 0.01f);
}

TEST_F(VazarovedUdavuv, AFighterLandsOnTheMarker) {
  const auto& view = *FindInScenes<VazarovedUdavuvLauncherViewController>();
  const Vector2 seat = Player::OnScreen(view.Launcher->SlingshotGrabPoint->GetPosition());
  // Pulls a little sideways as well, so that the marker is tested in both directions.
  Someone->Drag(seat, seat - Vector2(0.02f, 0.09f));
  Someone->Wait(0.1f);
  const auto carrier = FindInScenes<VazarovedUdavuvFlyingCharacterController>();
  ASSERT_TRUE(carrier);
  Vector3 landing;
  // Takes the place at the very moment of the stop, not where the carrier is when the wait is
  // over.
  carrier->OnStop.AddListener([&](bool) { landing = carrier->GetTransform().GetPosition(); });
  Someone->Wait(3);
  EXPECT_GT(landing.z, 4);
  EXPECT_LT(Distance(landing, view.TargetRender->GetTransform().GetPosition()), 0.8f);  // it slides a little
}

TEST_F(VazarovedUdavuv, OfAnAimThatIsBrokenOffNothingIsSeen) {
  const auto& view = *FindInScenes<VazarovedUdavuvLauncherViewController>();
  const Vector2 seat = Player::OnScreen(view.Launcher->SlingshotGrabPoint->GetPosition());
  Someone->Down(seat);
  Someone->Frame();
  Someone->MoveTo(seat - Vector2(0, 0.09f), 0.2f);
  ASSERT_TRUE(view.RangeRenderer->IsEnabled());
  // Ends the touch without the release that would shoot, so the range must vanish and the launcher
  // stay ready.
  Input::ReleaseAll();
  Someone->Wait(0.1f);
  EXPECT_FALSE(view.RangeRenderer->IsEnabled());
  EXPECT_TRUE(view.Launcher->IsDraggable);  // and nobody flew
}

TEST_F(VazarovedUdavuv, APullThatBeginsTooEarlyAimsAsSoonAsTheNextKnightSits) {
  const auto& view = *FindInScenes<VazarovedUdavuvLauncherViewController>();
  const Vector2 seat = Player::OnScreen(view.Launcher->SlingshotGrabPoint->GetPosition());
  // This first shot empties the sling, which makes the next pull too early.
  Someone->Drag(seat, seat - Vector2(0, 0.09f), 0.2f);
  ASSERT_FALSE(view.Launcher->IsDraggable);
  Someone->Down(seat);
  Someone->Frame();
  Someone->MoveTo(seat - Vector2(0, 0.09f), 0.2f);
  ASSERT_FALSE(view.RangeRenderer->IsEnabled());
  // The finger stays down and still from here on. The aim must come from the pull already made,
  // within a frame of the launcher being ready.
  Someone->WaitUntil([&] { return view.Launcher->IsDraggable; });
  Someone->Frame();
  EXPECT_GT(view.Launcher->GetAimRange(), 3);
  Someone->Up();
  Someone->Frame();
  EXPECT_FALSE(view.Launcher->IsDraggable);  // he flies
}

TEST_F(VazarovedUdavuv, AModifierMakesCopiesOfTheSameSide) {
  Someone->WaitUntil([] { return !!FindInScenes<VazarovedUdavuvSpawnModifier>(); });
  Someone->Wait(0.5f);
  const auto modifier = FindInScenes<VazarovedUdavuvSpawnModifier>();
  // A fixed factor makes the count below certain: the fighter set down on the modifier becomes
  // three.
  modifier->Multiplier = 3;
  const int before = Main().ActorController->GetPlayerCount();
  Main().ActorController->SpawnActorAt(modifier->GetTransform(), 0);
  Someone->Frame();
  EXPECT_EQ(Main().ActorController->GetPlayerCount(), before + 3);
  // The modifier is used up, and a reference to what is destroyed counts as empty.
  EXPECT_FALSE(modifier);

  int reported = 0;
  Main().ActorController->OnActorDie.AddListener([&] { ++reported; });
  KillPlayerUnits();
  // The units from before and the one that was spawned report, its two copies do not.
  EXPECT_EQ(reported, before + 1);  // copies report no death
}

TEST_F(VazarovedUdavuv, HealthLastsAtZeroAndEndsBelowIt) {
  const auto health = NewObject("Unit")->Add<VazarovedUdavuvHealthEntity>();
  int deaths = 0;
  health->OnDie.AddListener([&] { ++deaths; });
  // Brings health to exactly zero, which is survived. One point more takes it below.
  health->TakeDamage(health->MaxHealth);
  EXPECT_EQ(deaths, 0);
  health->TakeDamage(1);
  EXPECT_EQ(deaths, 1);
}

}  // namespace
