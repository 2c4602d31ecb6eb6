/*
 * Checks how patients, electrodes, choices and swipes behave at the edges of normal play. Several
 * tests take the level down and set it up again through the core, or call NextStep to skip to the
 * step they need; others add a component of their own to the scene and watch it alone.
 */
#include "Games/RozizeVivuvedez/RozizeVivuvedez_Diagnosis.h"
#include "Games/RozizeVivuvedez/RozizeVivuvedez_Gestures.h"
#include "Games/RozizeVivuvedez/RozizeVivuvedez_Treatments.h"
#include "Tests/Games/Match.h"

using namespace engine;

TEST_F(Match, PatientsComeRoundAgainWithACleanRecord) {
  Launch(4);
  GetIntoPlay();
  const auto core = FindInScenes<RozizeVivuvedez_Core>();
  core->GameplayController->AnimalHealingStepSucess.assign(4, true);
  core->Unsetup(false);
  // With two patients left, level 4 comes round to index (4 - 1) % 2 = 1. The record was filled
  // with true above, so the new one can't be clean by chance.
  core->LvlData.resize(2);
  core->Setup();
  EXPECT_EQ(core->GameplayController->AnimalHealingStepSucess, std::vector<bool>(4, false));
  EXPECT_TRUE(core->GameplayController->AnimalTemplates[0] == core->LvlData[1].AnimalType);
}

TEST_F(Match, EmotionsThatAreTornDownEndNoListening) {
  Launch(2);
  GetIntoPlay();
  Someone->Wait(0.5f);
  FindInScenes<RozizeVivuvedez_GameplayController>()->NextStep();
  Someone->Wait(0.1f);
  const auto listening = FindInScenes<RozizeVivuvedez_ListenAnimal>();
  ASSERT_TRUE(FindInScenes<RozizeVivuvedez_IconEmotion>());
  bool hasEnded = false;
  listening->OnProcedureStart.AddListener({listening.Get(), [&] { hasEnded = true; }});
  // Takes the icons away without a tap on any of them, which must not set off the event.
  Destroy(&listening->IconHolder->GetObject());
  Someone->Wait(0.1f);
  EXPECT_FALSE(hasEnded);
}

TEST_F(Match, ElectrodesLockedToAPatientAreBackOnTheDeskForTheNext) {
  Launch();
  GetIntoPlay();
  Someone->Wait(0.5f);
  const auto core = FindInScenes<RozizeVivuvedez_Core>();
  // A locked electrode is the hard case: the next setup still has to bring it back to StartPos.
  core->Electrode1->LockElectrode();
  core->Unsetup(false);
  core->Setup();
  Someone->Wait(2.5f);
  ASSERT_TRUE(core->Electrode1);
  EXPECT_LT(Distance(core->Electrode1->GetTransform().GetPosition(), core->Electrode1->StartPos), 0.01f);
}

TEST_F(Match, ChoiceButtonsFillTheStripAndNoMore) {
  Launch();
  GetIntoPlay();
  Someone->Wait(0.5f);
  const auto choice = NewObject("Choice")->Add<RozizeVivuvedez_SelectInteractionsButton>();
  choice->Button = FindInScenes<Button>();
  const auto flow = choice->GameplayController = FindInScenes<RozizeVivuvedez_GameplayController>();
  for (int press = 1; press <= 5; ++press) {
    choice->OnInteractionClicked();
    // Three presses fill the strip, the fourth moves on to step 1, and the fifth must not move on
    // again.
    EXPECT_EQ(flow->InteractionStep, press < 4 ? 0 : 1);
  }
}

TEST_F(Match, OnlyTheFirstSwipeMayPassBesideThePatient) {
  Launch();
  GetIntoPlay();
  const auto counter = NewObject("Counter")->Add<RozizeVivuvedez_Swipe>();
  // No object is meant to carry this tag, so both swipes below pass beside the patient: the first
  // counts, the second leaves the count at 1.
  counter->ObjectTag = "Nowhere";
  int swipes = 0;
  counter->OnSwipe.AddListener([&] { ++swipes; });
  Someone->Wait(0.2f);
  for (int i = 0; i < 2; ++i) {
    Someone->Drag({0.3f, 0.6f}, {0.7f, 0.6f});
    Someone->Wait(0.1f);
    EXPECT_EQ(swipes, 1);
  }
}

TEST_F(Match, HastySwipesToAndFroSwingTheWatch) {
  Launch(2);
  GetIntoPlay();
  Someone->Wait(0.5f);
  const auto flow = FindInScenes<RozizeVivuvedez_GameplayController>();
  for (int i = 0; i < 2; ++i) flow->NextStep();
  ASSERT_EQ(flow->CurrentHealingStep, HealingSteps::Hypnose);
  for (int i = 0; i < 16; ++i) {
    // The sign turns each swipe round: 0.3 to 0.7, then 0.7 back to 0.3.
    const float half = i % 2 ? -0.2f : 0.2f;
    Someone->Drag({0.5f - half, 0.5f}, {0.5f + half, 0.5f});
    Someone->Wait(0.4f);
  }
  EXPECT_NE(flow->CurrentHealingStep, HealingSteps::Hypnose);
}
