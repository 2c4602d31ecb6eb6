#pragma once

#include <vector>

#include "ZidFramework/Core/GameplayBehaviours.h"

// Shows one of several surroundings: the next in each level, turned by chance, and a fixed one in the menu.
class EnvironmentSwitcher : public GameplayBehaviourBase {
 public:
  int DefaultEnvironmentIndex = 0;
  float DefaultEnvironmentRotationY = 0;  // degrees
  std::vector<engine::Ref<engine::SceneObject>> EnvironmentList;

  void SetSingleEnvironmentActive(int index, bool useCustomRotation, float customRotation);

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override;
  void OnEnabled() override { ShowDefault(); }

 private:
  void ShowDefault() { SetSingleEnvironmentActive(DefaultEnvironmentIndex, true, DefaultEnvironmentRotationY); }
  COMPONENT(EnvironmentSwitcher, GameplayBehaviourBase)
};
