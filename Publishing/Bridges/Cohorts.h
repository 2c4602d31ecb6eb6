#pragma once

#include <string>
#include <vector>

#include "Engine/Scene/SceneObject.h"
#include "ZidFramework/Core/SafeEvent.h"
#include "ZidFramework/Core/Singleton.h"

namespace engine {
class Renderer;
}

// Knows which group of players this one belongs to. The publisher's SDK, which would name the group, is not part of
// this build.
class KestraneZandolCohortManager : public engine::Component {
 public:
  inline static Singleton<KestraneZandolCohortManager> Instance;

  bool ShouldOverrideCohortIndex = false;
  int OverrideCohortIndexValue = 0;
  int OverrideSavedCohortIndexValue = -1;  // 0 or more goes before everything else
  int CohortIndex = -1;                    // -1: not yet known
  SafeEvent<int> OnCohortIndexSet;
  std::vector<std::string> SpecialCohortNames;

  int GetFinalCohortIndex();
  void ShowZandolCohortDebugMenu() {}

  void OnFirstFrame() override;
  COMPONENT(KestraneZandolCohortManager, engine::Component)
};

// What is different for a cohort.
class CustomABTestingBehaviourBase : public engine::Component {
 public:
  virtual void SetupOnStart() {}
  COMPONENT(CustomABTestingBehaviourBase, engine::Component)
};

class ABTestObjectsOnOff : public CustomABTestingBehaviourBase {
 public:
  std::vector<engine::Ref<engine::SceneObject>> ObjectsToActivate;
  std::vector<engine::Ref<engine::SceneObject>> ObjectsToDeactivate;

  void SetupOnStart() override;
  COMPONENT(ABTestObjectsOnOff, CustomABTestingBehaviourBase)
};

class ABTestRenderersOnOff : public CustomABTestingBehaviourBase {
 public:
  std::vector<engine::Ref<engine::Renderer>> RenderersToTurnOff;

  void SetupOnStart() override;
  COMPONENT(ABTestRenderersOnOff, CustomABTestingBehaviourBase)
};

class CustomABTestingBehaviourAdsDisplayConditions : public CustomABTestingBehaviourBase {
 public:
  int DelayInSecondsBeforeFirstInterstitialAd = 60;
  int DelayInSecondsBetweenInterstitialAds = 30;
  int MaxGamesBetweenInterstitialAds = 5;

  void SetupOnStart() override;
  COMPONENT(CustomABTestingBehaviourAdsDisplayConditions, CustomABTestingBehaviourBase)
};

struct SetupableDataPerCohort {
  std::string Name = "Empty";
  std::vector<engine::Ref<CustomABTestingBehaviourBase>> CustomAbTestingBehaviourList;
  RECORD(SetupableDataPerCohort)
};

namespace Kestrane {

// Sets the game up for the player's cohort, and then the skip button.
class ABTestingManager : public engine::Component {
 public:
  inline static Singleton<ABTestingManager> Instance;
  std::vector<SetupableDataPerCohort> SetupableDataPerCohortList;  // by cohort index

  void OnReset() override;
  void OnFirstFrame() override;

 private:
  void SetupCohort(int cohortIndex);
  COMPONENT(ABTestingManager, engine::Component)
};

}  // namespace Kestrane
