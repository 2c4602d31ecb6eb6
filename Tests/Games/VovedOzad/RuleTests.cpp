/*
 * Checks three rules in a launched game: glasses from one round are fit for the next, balls over
 * par cost bonus, and a colour scheme can be read back from the scene.
 */
#include "Games/VovedOzad/VovedOzadGlasses.h"
#include "Games/VovedOzad/VovedOzadLooks.h"
#include "Tests/Games/Match.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/Score.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

namespace {

TEST_F(Match, GlassesFromThePoolAreAsNew) {
  Launch();
  GetIntoPlay();
  // A copy, so the loop after the second start checks the very glasses of the first round,
  // whatever the manager's own list holds by then.
  const auto first = VovedOzadGlassManager::Instance->GlassInstances;
  ASSERT_TRUE(PlayLevel(&Player::Win) == Ending::Won);
  EXPECT_GE(ScoreManager::Instance->CurrentScore, std::ssize(first));
  GetIntoPlay();
  for (const auto& glass : first) {
    EXPECT_TRUE(glass->IsRunning() && glass->Find<Collider>()->IsEnabled() && glass->MyRigidbody->UseGravity);
    EXPECT_LT(glass->MyRigidbody->GetVelocity().Length(), 1);
  }
  EXPECT_EQ(Time::Scale, 1);
}

TEST_F(Match, EachBallBeyondParLowersTheBonus) {
  // One ball under par earns 20, two over earn 10 and five over earn nothing. The count is set by
  // hand, so no shot has to be fired.
  for (const auto& [beyondPar, bonus] : {std::pair(-1, 20), {2, 10}, {5, 0}}) {
    Launch();
    GetIntoPlay();
    VovedOzadCannonManager::Instance->UsedBallCountThisLevel =
        ThisLevel::GetData<LevelDataSerializable_VovedOzad>().IdealBallCount + beyondPar;
    GameplayManager::Instance->GameWon();
    EXPECT_EQ(ScoreManager::Instance->DisplayScore, bonus);
  }
}

TEST_F(Match, ASchemeIsReadBackFromTheScene) {
  Launch(2);
  const auto& shown = Cast<ColorDataSO_VovedOzad>(ColorRuntimeManager::Instance->CurrentColorData)->ColorData;
  const auto read = Make<ColorDataSO_VovedOzad>();
  read->CacheColorsFromScene();
  EXPECT_EQ(read->ColorData.CDSS_Glass.DiffuseColor, shown.CDSS_Glass.DiffuseColor);
  EXPECT_EQ(read->ColorData.FloorTrackColor, shown.FloorTrackColor);
  EXPECT_EQ(read->ColorData.UIColor, shown.UIColor);
}

}  // namespace
