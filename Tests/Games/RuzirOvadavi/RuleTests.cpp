/*
 * Runs real levels through the Match fixture and checks how deaths, pauses, slow motion, traps and
 * the tutorial leave the game. A test starts with Begin, which launches a level and gets into
 * play, then acts on the scene's objects directly or has Someone tap and wait. Deaths are observed
 * through the shared OnDummyDied event.
 */
#include "Games/RuzirOvadavi/RuzirOvadaviEffects.h"
#include "Games/RuzirOvadavi/RuzirOvadaviMainController.h"
#include "Tests/Games/Match.h"
#include "ZidFramework/Core/GameplayManager.h"

using namespace engine;

namespace {

class RuzirOvadavi : public Match {
 protected:
  void Begin(int level) {
    Launch(level);
    GetIntoPlay();
  }
  static auto Dummies() { return *RuzirOvadaviDummyController::Dummies; }
};

TEST_F(RuzirOvadavi, DeathsAfterTheLevelAreNotCounted) {
  Begin(1);
  GameplayManager::Instance->Unsetup(true);
  const auto label = FindInScenes<RuzirOvadaviGameplayUi>()->RemainingText;
  label->Text = "as it was";
  RuzirOvadaviDummyController::OnDummyDied->Invoke();
  EXPECT_EQ(label->Text, "as it was");
}

TEST_F(RuzirOvadavi, SlowMotionLeavesAPauseAlone) {
  Begin(1);
  FindInScenes<RuzirOvadaviSlowdownEffect>()->Trigger();
  Someone->Wait(0.2f);
  EXPECT_LT(Time::Scale, 1);
  Someone->TapButton("Pause");
  // An effect that went on setting the scale during these 3 seconds would leave something other
  // than 0.
  Someone->Wait(3);
  EXPECT_EQ(Time::Scale, 0);
  Someone->TapButton("Resume");
  Someone->Wait(1);
  EXPECT_EQ(Time::Scale, 1);
}

TEST_F(RuzirOvadavi, ATrapThatTakesItsTimeWaitsForTheEndOfAPause) {
  Begin(1);
  const auto trap = FindInScenes<RuzirOvadaviTrap>();
  // With both ends equal the delay is 0.5 s, far less than the pause of 3 s, so a timer that ran
  // on through the pause would spring the trap before Resume.
  trap->DelayRange = {0.5f, 0.5f};
  bool isSprung = false;
  trap->OnSprung.AddListener([&] { isSprung = true; });
  trap->Trigger();
  Someone->TapButton("Pause");
  Someone->Wait(3);
  EXPECT_FALSE(isSprung);
  Someone->TapButton("Resume");
  Someone->Wait(1);
  EXPECT_TRUE(isSprung);
}

TEST_F(RuzirOvadavi, TheTutorialEndsWithItsLevel) {
  Begin(1);
  Someone->Wait(6);
  const auto canvas = FindInScenes<RuzirOvadaviTutorialController>()->Canvas;
  ASSERT_TRUE(canvas->IsEnabled() && Time::Scale == 0);
  GameplayManager::Instance->Unsetup(true);
  EXPECT_FALSE(canvas->IsEnabled());
  EXPECT_EQ(Time::Scale, 1);
}

TEST_F(RuzirOvadavi, NoArrowStandsBeforeWhoGotThrough) {
  Begin(3);
  ASSERT_TRUE(PlayLevel(nullptr) == Ending::Lost);
  Someone->Wait(1);
  EXPECT_FALSE(FindInScenes<RuzirOvadaviIndicatorArrow>());
}

TEST_F(RuzirOvadavi, EachDummyDiesOnceHoweverManyCollidersAndTrapsThereAre) {
  Begin(2);
  Someone->Wait(0.1f);
  const auto floor = FindInScenes<RuzirOvadaviElectricFloor>();
  const auto hole = FindInScenes<RuzirOvadaviHoleRound>();
  // With all layers in the masks and a size of 500, both traps reach every dummy, whatever layer
  // its colliders are on.
  floor->FallCastMask = hole->FallCastMask = LayerMask::All();
  floor->Size = Vector3::One * 500;
  hole->Radius = 500;
  // Taken before the first trigger, since the dummies are dead afterwards.
  const std::size_t count = Dummies().size();
  std::size_t deaths = 0;
  RuzirOvadaviDummyController::OnDummyDied->AddListener({floor.Get(), [&] { ++deaths; }});
  floor->Trigger();
  EXPECT_EQ(deaths, count);
  hole->Trigger();
  EXPECT_EQ(deaths, count);
}

TEST_F(RuzirOvadavi, EachKindOfTrapKills) {
  std::map<std::string, int> kills;
  for (const int level : {2, 3}) {
    Begin(level);
    const auto game = FindInScenes<RuzirOvadaviMainController>();
    // A death is booked under the name of the first trap in the current zone, so the map gets one
    // key for each trap name that killed.
    const auto count = [&] { ++kills[game->GetCurrentZone()->GetTraps().front()->GetObject().Name]; };
    RuzirOvadaviDummyController::OnDummyDied->AddListener({game.Get(), count});
    PlayLevel(&Player::Win);
  }
  EXPECT_EQ(kills.size(), 7u) << testing::PrintToString(kills);
}

}  // namespace
