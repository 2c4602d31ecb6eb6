/*
 * Picks what a level shows or runs, and takes it back when the level ends. Two behaviours choose
 * from a list by the level's index, going round when the list runs out; LevelVariants goes by the
 * level's asset instead. Setup remembers the choice, and the later calls act on what was
 * remembered.
 */
#include "ZidFramework/Play/ByLevel.h"

#include "Engine/Math/Random.h"

using namespace engine;

DESCRIBE(LevelBasedEnableObject, FIELDS(EachLevelCount, MenuEnabledSceneObject, SceneObjectList))
DESCRIBE(EnvironmentSetup, FIELDS(DefaultEnvironmentIndex, DefaultEnvironmentRotationY, EnvironmentList))
DESCRIBE(LevelVariants::Variant, FIELDS(Levels, OnSetup, Shown, Templates, Behaviours))
DESCRIBE(LevelVariants, FIELDS(Variants))

namespace {

void ShowOnlyOneOf(const std::vector<Ref<SceneObject>>& list, const Ref<SceneObject>& shown) {
  for (const Ref<SceneObject>& object : list)
    if (object) object->SetActive(object == shown);
}

}  // namespace

int IndexForThisLevel(std::size_t count, int levelsEach) {
  // With 3 entries for 2 levels each, index 7 gives 7 / 2 = 3, and 3 % 3 = 0, the first entry
  // again. The limits keep a negative index and a group size of 0 out of the sum.
  return count == 0 ? -1 : std::max(ThisLevel::GetIndex(), 0) / std::max(levelsEach, 1) % static_cast<int>(count);
}

void LevelBasedEnableObject::Setup() {
  if (MenuEnabledSceneObject) MenuEnabledSceneObject->SetActive(false);
  _enabledObject = EntryForThisLevel(SceneObjectList, EachLevelCount);
  ShowOnlyOneOf(SceneObjectList, _enabledObject);
}

void LevelBasedEnableObject::Unsetup(bool isQuittingGameplay) {
  if (_enabledObject) _enabledObject->SetActive(false);
  if (MenuEnabledSceneObject) MenuEnabledSceneObject->SetActive(true);
}

void EnvironmentSetup::SetSingleEnvironmentActive(int index, bool useCustomRotation, float customRotation) {
  // An index outside the list, such as the -1 for an empty one, hides every environment.
  const Ref<SceneObject> shown = index >= 0 && index < std::ssize(EnvironmentList) ? EnvironmentList[index] : nullptr;
  if (shown) shown->GetTransform().SetEuler({0, useCustomRotation ? customRotation : Random::Range(0.f, 360.f), 0});
  ShowOnlyOneOf(EnvironmentList, shown);
}

void EnvironmentSetup::Unsetup(bool isQuittingGameplay) {
  // Between levels the last environment stays in view until the next Setup.
  if (isQuittingGameplay) ShowDefault();
}

void LevelVariants::Setup() {
  const auto variant = std::ranges::find_if(Variants, [](const Variant& candidate) {
    return std::ranges::count(candidate.Levels, LevelManager::Instance->LevelDataSOSource) > 0;
  });
  // The list of behaviours is then still empty, so Pause, Resume and Stop reach nobody.
  if (variant == Variants.end()) return;
  variant->OnSetup.Invoke();
  for (const Ref<SceneObject>& object : variant->Shown) ThisLevel::Show(object);
  for (const Ref<SceneObject>& original : variant->Templates) ThisLevel::Spawn(original);
  _behaviours = variant->Behaviours;
  CallEach(_behaviours, &GameplayBehaviourBase::Setup);
}

void LevelVariants::Unsetup(bool isQuittingGameplay) {
  // Emptied as it is handed over, so a second Unsetup calls nothing.
  CallEach(std::exchange(_behaviours, {}), &GameplayBehaviourBase::Unsetup, isQuittingGameplay);
}
