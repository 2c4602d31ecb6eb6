#pragma once

// What changes from level to level: an entry of a list, an object that is shown, or a part of the scene.

#include <vector>

#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/ThisLevel.h"

// Each of so many entries serves so many levels, and after the last comes the first again. -1 if there is none.
int IndexForThisLevel(std::size_t count, int levelsEach = 1);

// Such as a material. None if the list is empty.
template <class T>
engine::Ref<T> EntryForThisLevel(const std::vector<engine::Ref<T>>& list, int levelsEach = 1) {
  return list.empty() ? nullptr : list[IndexForThisLevel(list.size(), levelsEach)];
}

// Shows another object of its list for each group of levels: a scenery, a theme.
class LevelBasedEnableObject : public GameplayBehaviourBase {
 public:
  int EachLevelCount = 1;                                   // levels in a group, 1 or more
  engine::Ref<engine::SceneObject> MenuEnabledSceneObject;  // shown while no level is played
  std::vector<engine::Ref<engine::SceneObject>> SceneObjectList;

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override;

 private:
  engine::Ref<engine::SceneObject> _enabledObject;
  COMPONENT(LevelBasedEnableObject, GameplayBehaviourBase)
};

// The same for the surroundings of a table: they are turned by chance, and the menu shows one of them too.
class EnvironmentSetup : public GameplayBehaviourBase {
 public:
  int DefaultEnvironmentIndex = 0;
  float DefaultEnvironmentRotationY = 0;  // degrees
  std::vector<engine::Ref<engine::SceneObject>> EnvironmentList;

  void SetSingleEnvironmentActive(int index, bool useCustomRotation, float customRotation);

  void Setup() override { SetSingleEnvironmentActive(IndexForThisLevel(EnvironmentList.size()), false, 0); }
  void Unsetup(bool isQuittingGameplay) override;
  void OnEnabled() override { ShowDefault(); }

 private:
  void ShowDefault() { SetSingleEnvironmentActive(DefaultEnvironmentIndex, true, DefaultEnvironmentRotationY); }
  COMPONENT(EnvironmentSetup, GameplayBehaviourBase)
};

// For what belongs to certain levels, wherever they stand in the list, and that their records can't say: another way to
// steer, a setting, a sign. The first variant that names the level's asset takes part in this behaviour's place.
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
