/*
 * Shows the entry of a list whose index is asked for, turned about the vertical, and switches the
 * others off. Setup chooses by level index; enabling and quitting gameplay bring back the default.
 */
#include "ZidFramework/Play/EnvironmentSwitcher.h"

#include "Engine/Math/Random.h"
#include "ZidFramework/Core/ThisLevel.h"

DESCRIBE(EnvironmentSwitcher, FIELDS(DefaultEnvironmentIndex, DefaultEnvironmentRotationY, EnvironmentList))

void EnvironmentSwitcher::SetSingleEnvironmentActive(int index, bool useCustomRotation, float customRotation) {
  for (int i = 0; i < std::ssize(EnvironmentList); ++i) {
    const auto& environment = EnvironmentList[i];
    // An empty slot still counts, so an index that lands on it shows nothing.
    if (!environment) continue;
    if (i == index) {
      const float degrees = useCustomRotation ? customRotation : engine::Random::Range(0.f, 360.f);
      environment->GetTransform().SetRotation(engine::Quaternion::Euler(0, degrees, 0));
    }
    environment->SetActive(i == index);
  }
}

void EnvironmentSwitcher::Setup() {
  if (EnvironmentList.empty()) return;
  // With 3 entries, level index 7 shows entry 1. The check above keeps the divisor from being 0.
  SetSingleEnvironmentActive(ThisLevel::GetIndex() % static_cast<int>(EnvironmentList.size()), false, 0);
}

void EnvironmentSwitcher::Unsetup(bool isQuittingGameplay) {
  if (isQuittingGameplay) ShowDefault();
}
