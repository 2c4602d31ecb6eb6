/*
 * Checks what the creature may eat, how it evolves, and how it fares against cities and plants.
 * Begin makes it stand still with a given count of eaten bugs, and SendBug puts a bug of chosen
 * strength right before it. PlayLevel without a player then just lets time pass and tells how the
 * level ended, if it did.
 */
#include "Games/VevaVevUdove/VevaVevUdoveCity.h"
#include "Games/VevaVevUdove/VevaVevUdoveCreature.h"
#include "Games/VevaVevUdove/VevaVevUdoveWildlife.h"
#include "Tests/Games/Match.h"
#include "ZidFramework/Core/GameplayManager.h"

using namespace engine;

namespace {

struct VevaVevUdoveRules : Match {
  // A creature that stands at the start.
  void Begin(int count, int level = 1) {
    Launch(level);
    GetIntoPlay();
    Creature = FindInScenes<VevaVevUdove_PlayerGrow>();
    Creature->AmountOfBugsEaten = count;
    // Standing still, it meets nothing but what a test puts in its way.
    Creature->PlayerCtrl->PlayerSpeed = 0;
  }
  Ref<VevaVevUdove_BugController> SendBug(int index, int hp, bool canEat) {
    // A test that sends two bugs needs two indices, as the first may be eaten or busy.
    const auto bug = FindAllInScenes<VevaVevUdove_BugController>()[index];
    bug->BugHP = hp, bug->BugHPgain = 1, bug->CanEat = canEat;
    bug->GetTransform().SetPosition(Creature->GetTransform().GetPosition() + Vector3(0, 0, 0.5f));
    return bug;
  }
  Color Glow(int form) { return Creature->SpiderMaterials[form]->GetColor("_EmissionColor"); }
  Ref<VevaVevUdove_PlayerGrow> Creature;
};

TEST_F(VevaVevUdoveRules, OnlyABugNoStrongerIsEaten) {
  Begin(3);
  // Equal strength is enough: 3 against 3 is eaten and its gain of 1 makes 4. The next bug has 5
  // and wins.
  SendBug(0, 3, true);
  EXPECT_TRUE(PlayLevel(nullptr, 1) == Ending::None);
  EXPECT_EQ(Creature->AmountOfBugsEaten, 4);
  SendBug(1, 5, false);
  EXPECT_TRUE(PlayLevel(nullptr, 0.1f) == Ending::Lost);
}

TEST_F(VevaVevUdoveRules, ACaughtCreatureEatsNoMore) {
  Begin(3);
  // Stronger by one, so it catches the creature, but the loss is not declared at once. The weak
  // bug below arrives in between and must not raise the count.
  SendBug(0, 4, true);
  EXPECT_TRUE(PlayLevel(nullptr, 0.2f) == Ending::None);
  SendBug(1, 0, false);
  EXPECT_TRUE(PlayLevel(nullptr, 0.7f) == Ending::Lost);
  EXPECT_EQ(Creature->AmountOfBugsEaten, 3);
}

TEST_F(VevaVevUdoveRules, AnEnemyWithAShortNameIsNoBug) {
  Begin(3);
  // With strength 9 against 3 it would end the game if it were taken for a bug.
  SendBug(0, 9, false)->GetObject().Name = "B";
  EXPECT_TRUE(PlayLevel(nullptr, 0.5f) == Ending::None);
}

TEST_F(VevaVevUdoveRules, OneEvolutionAtATimeAndItsGlowEndsWithTheLevel) {
  Begin(0);
  Creature->StartRoutine(Creature->Evolve(50));
  Someone->Wait(0.3f);
  // The first evolution is still running after 0.3 seconds, so this one must be turned away and
  // the number stay at 1.
  Creature->StartRoutine(Creature->Evolve(1));
  EXPECT_EQ(Creature->EvolutionNr, 1);
  EXPECT_GT(Glow(0).r, 0.3f);
  // Holds on to the material, to look at it after the level has been taken down.
  const Ref<Material> skin = Creature->SpiderMaterials[0];
  GameplayManager::Instance->Unsetup(true);
  EXPECT_EQ(skin->GetColor("_EmissionColor").r, 0);
}

TEST_F(VevaVevUdoveRules, TheSwarmMustOutnumberTheCity) {
  // A tie is lost: ten spiders do not beat ten stickmen, eleven do.
  for (const auto& [spiders, ending] : {std::pair(0, Ending::Lost), {10, Ending::Lost}, {11, Ending::Won}}) {
    Begin(spiders);
    const auto city = FindInScenes<VevaVevUdove_CityFight>();
    city->StickmenAmount = 10;
    Creature->GetTransform().SetPosition(city->GetTransform().GetPosition());
    EXPECT_TRUE(PlayLevel(nullptr, 4) == ending) << spiders;
  }
}

TEST_F(VevaVevUdoveRules, NumberFourTakesTheThirdCityAsItsSignSays) {
  Begin(0, 3);
  // The phases count from zero and lead to the next form, so index 2 is what makes the fourth.
  EXPECT_GT(Creature->EvolutionPhase[2], FindInScenes<VevaVevUdove_CityFight>()->StickmenAmount);
}

TEST_F(VevaVevUdoveRules, ALargePlantTakesAllThatWasEaten) {
  Begin(0, 2);
  // Just enough for the first evolution, which has time to finish before the plant is met.
  Creature->StartRoutine(Creature->Evolve(Creature->EvolutionPhase[0]));
  Someone->Wait(1.5f);
  // No bug may add to the count or end the level while the plant is tested.
  for (const auto& bug : FindAllInScenes<VevaVevUdove_BugController>()) bug->GetObject().SetActive(false);
  const auto plant = FindObject("Large Snapper")->Find<VevaVevUdove_EnemyPlant>();
  Creature->GetTransform().SetPosition(plant->GetTransform().GetPosition());
  EXPECT_TRUE(PlayLevel(nullptr, 0.6f) == Ending::None);
  EXPECT_EQ(Creature->EvolutionNr, 0);
  EXPECT_EQ(plant->HpText->Text, "45 HP");
}

}  // namespace
