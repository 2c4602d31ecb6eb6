#include "ZidFramework/Core/GameplayManager.h"

using namespace engine;

// Switches its object off when the level is won or lost, so that a hint doesn't stand in the way of the result.
class HideWhenLevelEnds : public Component {
 public:
  void OnFirstFrame() override {
    if (GameplayManager::Instance) GameplayManager::Instance->OnGameStop.AddListener({this, &HideWhenLevelEnds::Hide});
  }

 private:
  void Hide() { GetObject().SetActive(false); }
  COMPONENT(HideWhenLevelEnds, Component)
};

DESCRIBE(HideWhenLevelEnds)
