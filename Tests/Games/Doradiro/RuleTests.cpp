/*
 * Checks how lit tiles slow time, and how kills, targets and drones are counted. The fixture's
 * constructor starts a level, so its tests begin in play. LightTiles walks until four tiles are
 * lit and leaves the finger down; lifting it is what starts the slow time, during which the tiles
 * fade one after another. The waits are therefore measured from that lift.
 */
#include "Engine/Content/Pack.h"
#include "Games/Doradiro/DoradiroEntities.h"
#include "Games/Doradiro/DoradiroFloor.h"
#include "Games/Doradiro/DoradiroMainController.h"
#include "Games/Doradiro/DoradiroTime.h"
#include "Tests/Games/Match.h"
#include "ZidFramework/Components/Spawners.h"
#include "ZidFramework/Core/GameStates.h"
#include "ZidFramework/Core/GameplayManager.h"

using namespace engine;

namespace {

struct SlowTime : Match {
  SlowTime() {
    Launch();
    GetIntoPlay();
  }
  void LightTiles() {  // and keeps the finger down
    for (; Lit() < 4; Someone->Frame()) Someone->Push({0.5f, 0.8f});
  }
  static int Lit() { return static_cast<int>(FindInScenes<DoradiroFloorController>()->EnteredTileList.size()); }
  static DoradiroEntityController& Gunner() { return *FindInScenes<DoradiroPlayerController>()->EntityController; }
};

TEST_F(SlowTime, LastsAsLongAsTheLitTilesFade) {
  LightTiles();
  // The count has to be taken before the finger is lifted, because it falls as the tiles fade.
  const float seconds = FindInScenes<DoradiroTileBasedTimeController>()->TimeScaleFadeDuration * Lit();
  Someone->Up();
  // Just before the last tile has faded, time must still be at its slowest; half a second later it
  // runs normally again.
  Someone->Wait(seconds - 0.05f);
  EXPECT_FLOAT_EQ(Time::Scale, FindInScenes<DoradiroTimeController>()->TimeScaleBaseOffset);
  Someone->Wait(0.5f);
  EXPECT_FLOAT_EQ(Time::Scale, 1);
  for (const auto& tile : FindAllInScenes<DoradiroFloorTileController>()) EXPECT_FALSE(tile->IsColored);
}

TEST_F(SlowTime, WaitsInAPause) {
  LightTiles();
  Someone->Up();
  // The slow time is already running when the pause comes, so both the scale and the fading have
  // to stop.
  Someone->Wait(0.05f);
  GameLogic::Instance->ChangeState<GameStatePaused>();
  const int lit = Lit();
  Someone->Wait(2);
  EXPECT_EQ(Time::Scale, 0);
  EXPECT_EQ(Lit(), lit);
}

TEST_F(SlowTime, NeitherALiftedFingerNorAKillHoldsUpTheLoss) {
  LightTiles();
  // The loss has begun but is not yet declared. Neither the lift nor the kill may start another
  // change of the time scale, which would fight with it; the loss must follow after about 0.6 s.
  Gunner().SetCurrentHealth(0);
  const int lit = Lit();
  Someone->Up();
  Someone->Wait(0.1f);
  FindInScenes<DoradiroEnemyController>()->Die();
  Someone->Wait(0.3f);
  EXPECT_EQ(FindInScenes<DoradiroTimeController>()->GetNormalizedTimeScale(), 0);
  EXPECT_EQ(Lit(), lit);
  Someone->Wait(0.2f);
  EXPECT_TRUE(GameplayManager::Instance->IsGameLost());
}

TEST_F(SlowTime, AnEnemyDiesTwiceButCountsOnce) {
  const auto enemy = FindInScenes<DoradiroEnemyController>();
  int deaths = 0, losses = 0;
  enemy->EntityController->OnDie.AddListener([&](Vector3) { ++deaths; });
  enemy->EntityController->OnCurrentHealthLost.AddListener([&](int) { ++losses; });
  enemy->ChangeHealth(-1, {});
  enemy->ChangeHealth(-100, {});
  // Health stops at 0 instead of going down to -100, and only one of the two hits counts as a loss
  // of health.
  EXPECT_EQ(enemy->EntityController->GetCurrentHealth(), 0);
  EXPECT_EQ(losses, 1);
  EXPECT_EQ(deaths, 2);
  // OnDie is raised twice, so whoever counts kills must not count its calls, or the exit would
  // open too early.
  EXPECT_EQ(Gunner().GetCurrentEnemyKilledCount(), 1);
}

TEST_F(SlowTime, TheNearestWhoIsSeenAndAliveIsTheTarget) {
  auto entities = FindAllInScenes<DoradiroEntityController>();
  std::erase_if(entities, [](const auto& one) { return one->IsPlayer; });
  std::ranges::sort(entities, {}, [](const auto& one) { return one->GetPosition().z; });
  // The nearest is made invisible and the next one dies, which leaves the third as the right
  // choice. Sorting by z puts them in order of distance, as they all stand ahead of the gunner.
  for (const auto& entity : entities) entity->IsVisible = entity != entities[0];
  entities[1]->Die();
  const auto picker = Gunner().GetObject().Add<DoradiroTargetingController>();
  picker->MyTransform = Gunner().RootTransform;
  picker->FindClosestTarget(entities);
  EXPECT_TRUE(picker->GetTarget() == entities[2]);
}

TEST_F(SlowTime, AnHourglassStopsOneShot) {
  Copy(FindTemplate("Hourglass"), Vector3(0, 0, 1), Quaternion::Identity);
  // Two equal shots follow each other. The hourglass takes the first, and the second must cost one
  // health, so the protection is used up.
  for (const int lost : {0, 1}) {
    Copy(FindTemplate("FoeOrb"), Vector3(0, 1.3f, 3), Quaternion::Euler(0, 180, 0));
    Someone->Wait(1);
    EXPECT_EQ(Gunner().GetCurrentHealth(), Gunner().GetInitialHealth() - lost);
  }
}

TEST_F(SlowTime, TheShareOfKillsIsRoundedUpAndNoneOpensAtOnce) {
  const auto roster = FindInScenes<DoradiroTargetController>();
  ASSERT_EQ(roster->AllAgents.size(), 5u);
  int openings = 0;
  roster->OnPlayerKilledEnoughEnemies.AddListener([&] { ++openings; });
  // Half of five enemies is 2.5, rounded up to 3. A share of 0 needs no kill, and the exit must
  // then open during setup without waiting for one.
  for (const auto& [share, kills] : {std::pair(0.5f, 3), std::pair(0.f, 0)}) {
    roster->EnemyPercentageKilledThreshold = share;
    // The required count is worked out during setup, so the new share needs a way back through the
    // menu.
    GameplayManager::Instance->GoToMenu();
    Someone->Wait(0.2f);
    GetIntoPlay();
    EXPECT_EQ(roster->RequiredKillCount, kills);
    EXPECT_EQ(openings, kills == 0 ? 1 : 0);
  }
}

// Nobody could hit it there, and the gunner would aim at it for ever.
TEST_F(Match, NoDroneComesInsideACrate) {
  Launch(4);
  GetIntoPlay();
  const auto spawner = FindInScenes<SpawnOutOfScreenController>();
  int drones = 0;
  spawner->OnSpawnPositionReady.AddListener([&](Vector3) { ++drones; });
  const auto countDrones = [&] {
    drones = 0;
    spawner->StartSpawning();
    PlayLevel(nullptr, 3);
    return drones;
  };
  // The first count shows that drones do come here; without it the zero below would prove nothing.
  EXPECT_GT(countDrones(), 0);
  // The crate now covers the whole area where drones could appear, so every place must be refused.
  FindObject("Cover")->GetTransform().SetLocalScale({20, 2, 80});
  EXPECT_EQ(countDrones(), 0);
}

}  // namespace
