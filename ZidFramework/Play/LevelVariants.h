#pragma once

#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/Levels.h"

// Lets some levels of a scene differ in what their records can't say: another way to steer, a setting, a sign. It
// stands in the behaviour list; the first variant that names the level's asset takes part in its place.
class LevelVariants : public GameplayBehaviourBase {
 public:
  struct Variant {
    std::vector<engine::Ref<LevelDataBaseSO>> Levels;
    engine::SceneEvent OnSetup;
    std::vector<engine::Ref<engine::SceneObject>> Shown;      // active for as long as the level stands
    std::vector<engine::Ref<engine::SceneObject>> Templates;  // copied for the level
    std::vector<engine::Ref<GameplayBehaviourBase>> Behaviours;
    RECORD(Variant)
  };
  std::vector<Variant> Variants;

  void Setup() override;
  void Pause() override { CallEach(_behaviours, &GameplayBehaviourBase::Pause); }
  void Resume() override { CallEach(_behaviours, &GameplayBehaviourBase::Resume); }
  void Stop() override { CallEach(_behaviours, &GameplayBehaviourBase::Stop); }
  void Unsetup(bool isQuittingGameplay) override;

 private:
  std::vector<engine::Ref<GameplayBehaviourBase>> _behaviours;  // of this level
  COMPONENT(LevelVariants, GameplayBehaviourBase)
};
