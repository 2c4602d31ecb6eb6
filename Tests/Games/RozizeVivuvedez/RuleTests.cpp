#include "Games/RozizeVivuvedez/RozizeVivuvedez_Steps.h"
#include "Tests/Games/Match.h"

using namespace engine;

TEST_F(Match, PatientsComeRoundAgainWithACleanRecord) {
  Launch(4);
  GetIntoPlay();
  const auto core = FindInScenes<RozizeVivuvedez_Core>();
  core->GameplayController->AnimalHealingStepSucess.assign(4, true);
  core->Unsetup(false);
  core->LvlData.resize(2);
  core->Setup();
  EXPECT_EQ(core->GameplayController->AnimalHealingStepSucess, std::vector<bool>(4, false));
  EXPECT_TRUE(core->GameplayController->AnimalTemplates[0] == core->LvlData[1].AnimalType);
}
