/*
 * Finds the player's cohort index and applies the behaviours listed for it. The cohort manager
 * sets its index and then raises an event; the testing manager either reads the index or waits for
 * that event, so their first frames may come in either order. Overrides are applied in
 * GetFinalCohortIndex, which both paths use.
 */
#include "Publishing/Bridges/Cohorts.h"

#include <algorithm>

#include "Engine/Platform/Log.h"
#include "Engine/Rendering/Renderer.h"
#include "Publishing/Bridges/SkipButton.h"

using namespace engine;

DESCRIBE(KestraneZandolCohortManager,
         FIELDS(ShouldOverrideCohortIndex, OverrideCohortIndexValue, OverrideSavedCohortIndexValue, SpecialCohortNames),
         OPERATIONS(ShowZandolCohortDebugMenu))
DESCRIBE(CustomABTestingBehaviourBase, OPERATIONS(SetupOnStart))
DESCRIBE(ABTestObjectsOnOff, FIELDS(ObjectsToActivate, ObjectsToDeactivate))
DESCRIBE(ABTestRenderersOnOff, FIELDS(RenderersToTurnOff))
DESCRIBE(CustomABTestingBehaviourAdsDisplayConditions,
         FIELDS(DelayInSecondsBeforeFirstInterstitialAd, DelayInSecondsBetweenInterstitialAds,
                MaxGamesBetweenInterstitialAds))
DESCRIBE(SetupableDataPerCohort, FIELDS(Name, CustomAbTestingBehaviourList))

void KestraneZandolCohortManager::OnFirstFrame() {
  const std::string name;  // the publisher's SDK would know it
  CohortIndex = 0;
  if (!name.empty()) {
    const auto found = std::find(SpecialCohortNames.begin(), SpecialCohortNames.end(), name);
    if (found != SpecialCohortNames.end()) {
      // The position in SpecialCohortNames is the index, so reordering the names moves players to
      // other cohort data.
      CohortIndex = static_cast<int>(found - SpecialCohortNames.begin());
    } else {
      LogError("KES - KestraneCohortManager - Invalid Cohort Name \"", name, "\", setting cohort index to 0");
    }
  }
  // Logs the index before overrides, while the event carries the final one; the two can differ.
  LogWarning("KES - KestraneZandolCohortManager - Cohort Index = ", CohortIndex);
  OnCohortIndexSet.Invoke(GetFinalCohortIndex());
}

int KestraneZandolCohortManager::GetFinalCohortIndex() {
  // A saved override of 1 wins over everything. With -1 there and the switch on,
  // OverrideCohortIndexValue is returned, even if CohortIndex holds something else.
  if (OverrideSavedCohortIndexValue >= 0) return OverrideSavedCohortIndexValue;
  if (ShouldOverrideCohortIndex) return OverrideCohortIndexValue;
  if (CohortIndex == -1) {
    LogError("KES - KestraneCohortManager - CohortIndex not yet set, setting to 0");
    CohortIndex = 0;
  }
  return CohortIndex;
}

void ABTestObjectsOnOff::SetupOnStart() {
  for (const Ref<SceneObject>& object : ObjectsToActivate) object->SetActive(true);
  // Runs second, so an object in both lists ends up inactive.
  for (const Ref<SceneObject>& object : ObjectsToDeactivate) object->SetActive(false);
}

void ABTestRenderersOnOff::SetupOnStart() {
  for (const Ref<Renderer>& renderer : RenderersToTurnOff) renderer->SetEnabled(false);
}

void CustomABTestingBehaviourAdsDisplayConditions::SetupOnStart() {
  Log(LogLevel::Warning,
      Join("SetInterstitialAdsDisplayConditions to (", DelayInSecondsBeforeFirstInterstitialAd, ",",
           DelayInSecondsBetweenInterstitialAds, ",", MaxGamesBetweenInterstitialAds, ")"),
      this);
}

namespace Kestrane {

void ABTestingManager::OnReset() {
  // Adds a first entry only to an empty list, leaving existing cohort data alone.
  if (SetupableDataPerCohortList.empty()) SetupableDataPerCohortList.emplace_back().Name = "Control";
}

void ABTestingManager::OnFirstFrame() {
  KestraneZandolCohortManager& cohorts = *KestraneZandolCohortManager::Instance;
  // Any value but -1 means the event has already been raised or is about to be, so the index is
  // read directly.
  if (cohorts.CohortIndex != -1) {
    SetupCohort(cohorts.GetFinalCohortIndex());
  } else {
    cohorts.OnCohortIndexSet.AddListener({this, &Self::SetupCohort});
  }
}

void ABTestingManager::SetupCohort(int cohortIndex) {
  LogWarning("KES - Setup Starting Cohort Data");
  const int count = static_cast<int>(SetupableDataPerCohortList.size());
  // Overrides are not checked against the list before this point. Index 5 with three entries is
  // logged and becomes 0.
  if (cohortIndex < 0 || cohortIndex >= count) {
    LogError("Invalid data index ", cohortIndex, " count ", count);
    cohortIndex = 0;
  }
  // Still needed after the fallback to 0, since an empty list has no entry 0 either.
  if (count > 0)
    for (const auto& behaviour : SetupableDataPerCohortList[cohortIndex].CustomAbTestingBehaviourList)
      behaviour->SetupOnStart();
  // Comes after the cohort's behaviours because one of them may have switched the button's object
  // on or off.
  GameplayRVPlacementManager* skipButton = GameplayRVPlacementManager::Instance.Get();
  if (skipButton && skipButton->GetObject().IsActive()) skipButton->Setup();
}

}  // namespace Kestrane
DESCRIBE(Kestrane::ABTestingManager, FIELDS(SetupableDataPerCohortList))
