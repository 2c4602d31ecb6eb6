/*
 * Tests growth, steering, the enemies' weapons, the boss fight and the unlocking of monsters.
 * Begin launches a level and finds the monster's Growth, which StandAt and most checks work on, so
 * it comes first and again after each change of level. StandAt freezes the monster at a chosen
 * place with a known count, so that a hit, a bite or a slap shows as a plain difference in
 * numbers.
 */
#include "Games/ZovidorIvired/ZovidorIviredArmy.h"
#include "Games/ZovidorIvired/ZovidorIviredFight.h"
#include "Games/ZovidorIvired/ZovidorIviredStreet.h"
#include "Games/ZovidorIvired/ZovidorIviredUnlock.h"
#include "Tests/Games/Match.h"
#include "ZidFramework/Core/GameplayManager.h"

using namespace engine;

namespace {

struct ZovidorIviredRules : Match {
  void Begin(int level = 1) {
    Launch(level);
    GetIntoPlay();
    Growth = FindInScenes<ZovidorIvired_MonsterGrowth>();
  }
  // A monster that stands at that place, with ten eaten and nobody left to eat.
  void StandAt(const Vector3& place) {
    for (const auto& stickman : FindAllInScenes<ZovidorIvired_Stickman>()) stickman->GetObject().SetActive(false);
    // Without speed the monster stays where it is put, and with the stickmen gone nothing but the
    // tested thing can change the ten.
    Growth->PlayerCtrl->PlayerSpeed = 0;
    Growth->AmountOfHumnasEaten = 10;
    Growth->GetTransform().SetPosition(place);
  }
  Ref<ZovidorIvired_MonsterGrowth> Growth;
};

TEST_F(ZovidorIviredRules, AtAThresholdTheFormDependsOnTheDirection) {
  Begin();
  // Forms change at 2 and 4 eaten. Going up, 2 is already form 1 with an empty bar; going down, 2
  // is form 0 with a full one. Between them the bar shows the share: 3 eaten gives (3 - 2) / (4 -
  // 2) = 0.5. In the last form it stays empty and the hit points are shown instead.
  Growth->EvolutionPhase = {2, 4, 9};
  const struct {
    int step, form;
    float fill;
  } moves[] = {{1, 0, 0.5f}, {1, 1, 0}, {1, 1, 0.5f}, {1, 2, 0}, {1, 2, 0}, {-1, 1, 1}, {-1, 1, 0.5f}, {-1, 0, 1}};
  for (const auto& [step, form, fill] : moves) {
    if (step > 0) {
      Growth->GetBigger(1);
    } else {
      Growth->GetSmaller();
    }
    EXPECT_EQ(Growth->EvolutionNr, form) << Growth->AmountOfHumnasEaten;
    EXPECT_FLOAT_EQ(Growth->LvlingSlider->FillAmount, fill);
    EXPECT_EQ(Growth->HpText->IsEnabled(), form == 2);
  }
  // The moves end at 2 eaten, so this leaves 1 and the game goes on; the next leaves 0 and loses
  // it.
  Growth->GetSmaller();
  EXPECT_TRUE(IsInPlay());
  Growth->GetSmaller();
  EXPECT_TRUE(GameplayManager::Instance->IsGameLost());
}

TEST_F(ZovidorIviredRules, AnEnemyWithAShortNameIsOneBiteOfTheBody) {
  Begin();
  StandAt({0, 0, 0});
  // Has nothing but a tag, a collider and a name of one letter. It must add exactly one to the ten
  // and stay active.
  const Ref<SceneObject> enemy = NewObject("T");
  enemy->Tag = "Enemy";
  enemy->GetTransform().SetPosition({0, 1, 0});
  enemy->Add<SphereCollider>();
  Someone->Wait(0.2f);
  EXPECT_EQ(Growth->AmountOfHumnasEaten, 11);
  EXPECT_TRUE(enemy->IsActive());
}

TEST_F(ZovidorIviredRules, TheBossKnowsAMonsterThatStandsAfterItInTheLevel) {
  Begin(2);
  const auto boss = FindInScenes<ZovidorIvired_Boss>();
  boss->GetInFight();
  EXPECT_EQ(Growth->Find<ZovidorIvired_MonsterFight>()->Boss, boss);
}

TEST_F(ZovidorIviredRules, AFingerThatIsDownBeforeControlBeginsMakesNoJump) {
  Begin();
  // The finger goes down far from the middle as soon as play begins and stays still, so the
  // monster must stay at x 0.
  Someone->Hold({0.9f, 0.3f}, 1);
  EXPECT_NEAR(Growth->GetTransform().GetPosition().x, 0, 0.001f);
}

TEST_F(ZovidorIviredRules, TheSideStraightensTheMonsterAndLetsItGoAgain) {
  // Multiplying by side mirrors the positions, so one set of limits serves both edges: the monster
  // stops at 4.2, faces straight ahead there, and can be dragged back to within 3.
  for (const float side : {1.f, -1.f}) {
    Begin();
    Someone->Wait(0.6f);
    Someone->Drag({0.5f, 0.3f}, {0.5f + 0.3f * side, 0.3f});
    Someone->Wait(1.2f);
    EXPECT_NEAR(Growth->GetTransform().GetPosition().x * side, 4.2f, 0.01f);
    EXPECT_NEAR(Growth->GetTransform().GetForward().x, 0, 0.001f);
    Someone->Drag({0.5f, 0.3f}, {0.5f - 0.3f * side, 0.3f});
    Someone->Wait(0.5f);
    EXPECT_LT(Growth->GetTransform().GetPosition().x * side, 3);
  }
}

TEST_F(ZovidorIviredRules, CannonsTanksAndHelicoptersHitAMonsterThatStands) {
  const auto expectHit = [&](const Component& shooter, float distance, float seconds) {
    // The place is given in the shooter's own space, so the monster stands in its line of fire
    // however the shooter is turned.
    StandAt(shooter.GetTransform().ToWorldPoint({0, 0, distance}));
    Someone->Wait(seconds);
    EXPECT_LT(Growth->AmountOfHumnasEaten, 10) << shooter.GetObject().Name;
  };
  Begin(2);
  expectHit(*FindInScenes<ZovidorIvired_Cannon>(), 10, 1);
  Begin(3);
  expectHit(*FindInScenes<ZovidorIvired_Tank>(), 22, 6);
  Begin(4);
  const auto helicopter = FindInScenes<ZovidorIvired_Choppa>();
  // Given its target and started by hand, so the test need not wait for the monster to come by.
  helicopter->Target = &Growth->GetTransform();
  helicopter->StartHeli();
  expectHit(*helicopter, -12, 8);
}

TEST_F(ZovidorIviredRules, AHelicopterThatCrashesWhileTakingOffStaysQuiet) {
  Begin(4);
  StandAt({0, 0, 0});
  const auto helicopter = FindInScenes<ZovidorIvired_Choppa>();
  const auto building = FindInScenes<ZovidorIvired_Building>();
  helicopter->StartHeli();
  // Moves the helicopter's ground position into a building while it takes off, which brings about
  // the crash. The seven seconds that follow leave time for anything still running to fail.
  helicopter->FlorPositionTrans->SetPosition(building->GetTransform().GetPosition());
  Someone->Wait(7);
  EXPECT_FALSE(helicopter->FlorPositionTrans);
  EXPECT_TRUE(building->BuildingFractured->IsActive());
}

TEST_F(ZovidorIviredRules, SlapsGrowWithTheCountAndTheBossDiesBelowZero) {
  Begin();
  const auto boss = FindInScenes<ZovidorIvired_Boss>();
  const auto fight = Growth->Find<ZovidorIvired_MonsterFight>();
  // The base of 40 and the ten eaten make 50 HP. Each slap then takes 5 from the boss, so its 10
  // go to 5 and 0; it still lives at 0 and falls to the third slap. It deals no damage, because a
  // lower count would weaken the slaps.
  Growth->BaseHP = 40, fight->PlayerDmg = 1, boss->BossHP = 10, boss->BossDmg = 0;
  StandAt(boss->GetTransform().GetPosition() - Vector3(0, 0, 4));
  Someone->Wait(1.2f);
  EXPECT_EQ(fight->HPtext->Text, "50 HP");
  for (const char* left : {"5 HP", "0 HP"}) {
    Someone->Tap();
    Someone->Wait(1.2f);
    EXPECT_EQ(boss->HPtext->Text, left);
  }
  EXPECT_TRUE(IsInPlay());
  Someone->Tap();
  EXPECT_TRUE(PlayLevel(nullptr, 1.2f) == Ending::Won);
}

TEST_F(ZovidorIviredRules, UnlockingGoesOnThoughTheWinScreenIsLeftEarly) {
  // Set before the launch, as the name of the monster is expected in this language at the end.
  Locale = "zh-CN";
  Begin(2);
  GameplayManager::Instance->GameWon();
  Someone->Wait(1.4f);
  const auto panel = FindInScenes<ZovidorIvired_MonsterUnlockController>();
  EXPECT_EQ(panel->UnlockPercent->Text, "50%");
  // Leaves the win screen after 1.4 seconds. Each win is worth half a monster, so the second must
  // still reach 100%.
  GetIntoPlay();
  GameplayManager::Instance->GameWon();
  Someone->Wait(4);
  EXPECT_EQ(panel->UnlockPercent->Text, "100%");
  EXPECT_EQ(panel->MonsterName->Text, "薄荷");
}

}  // namespace
