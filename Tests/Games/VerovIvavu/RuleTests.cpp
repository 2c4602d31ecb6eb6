/*
 * Checks the supply of shots, the breaking of targets, the choice of surroundings and the reading
 * of colours. The tests share no state and use Match as it is, so each launches the level it
 * needs.
 */
#include "Games/VerovIvavu/VerovIvavuFiringManager.h"
#include "Tests/Games/Match.h"

using namespace engine;

namespace {

TEST_F(Match, EndlessShotsDoNotRunOut) {
  Launch();
  GetIntoPlay();
  const auto stall = FindInScenes<VerovIvavuFiringManager>();
  ASSERT_TRUE(stall->UseInfiniteBullets && stall->ImmediatelySpawnNewBullet);
  // With a single bullet left, more than three shots prove that the supply is renewed.
  stall->SetCurrentBulletsCount(1);
  EXPECT_TRUE(PlayLevel(&Player::Lose, 3) == Ending::None);
  EXPECT_GT(stall->CurrentBulletIndex, 3);
  EXPECT_TRUE(stall->CanFire);
}

TEST_F(Match, ATargetBreaksOnce) {
  Launch();
  GetIntoPlay();
  int broken = 0;
  VerovIvavuTargetManager::Instance->OnTargetDestroyed.AddListener([&] { ++broken; });
  const auto target = FindInScenes<VerovIvavuTarget>();
  target->CustomDestroy();
  // The second call must find the target already broken and report nothing.
  target->CustomDestroy();
  EXPECT_EQ(broken, 1);
}

TEST_F(Match, SurroundingsComeRoundAgain) {
  Launch(8);
  GetIntoPlay();
  const auto& all = FindInScenes<VerovIvavuEnvironmentSetup>()->EnvironmentList;
  // Of these three just index 1 may be shown: going round a list of three, the eighth level gives
  // 7 mod 3 = 1.
  for (int i = 0; i < 3; ++i) EXPECT_EQ(all.at(i)->IsActive(), i == 1);
}

TEST_F(Match, ASchemeIsReadBackFromTheScene) {
  Launch(2);
  const auto& shown = Cast<ColorDataSO_VerovIvavu>(ColorRuntimeManager::Instance->CurrentColorData)->ColorData;
  // Starts from fresh data, so matching colours can come from the scene alone.
  const auto read = Make<ColorDataSO_VerovIvavu>();
  read->CacheColorsFromScene();
  EXPECT_EQ(read->ColorData.CDSS_Table.DiffuseColor, shown.CDSS_Table.DiffuseColor);
  EXPECT_EQ(read->ColorData.BackgroundGradient.Evaluate(0.3f), shown.BackgroundGradient.Evaluate(0.3f));
}

}  // namespace
