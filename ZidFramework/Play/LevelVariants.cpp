/*
 * Setup finds the level's variant, then fires its event, shows and spawns its objects, and sets up
 * its behaviours last. Those are kept in one list, through which later calls are passed on until
 * Unsetup.
 */
#include "ZidFramework/Play/LevelVariants.h"

#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(LevelVariants::Variant, FIELDS(Levels, OnSetup, Shown, Templates, Behaviours))
DESCRIBE(LevelVariants, FIELDS(Variants))

void LevelVariants::Setup() {
  const auto variant = std::ranges::find_if(Variants, [](const Variant& candidate) {
    return std::ranges::count(candidate.Levels, LevelManager::Instance->LevelDataSOSource) > 0;
  });
  if (variant == Variants.end()) return;
  variant->OnSetup.Invoke();
  for (const Ref<SceneObject>& object : variant->Shown) ThisLevel::Show(object);
  for (const Ref<SceneObject>& original : variant->Templates) ThisLevel::Spawn(original);
  _behaviours = variant->Behaviours;
  CallEach(_behaviours, &GameplayBehaviourBase::Setup);
}

void LevelVariants::Unsetup(bool isQuittingGameplay) {
  // The list is emptied before the calls go out, so a second Unsetup reaches nobody.
  CallEach(std::exchange(_behaviours, {}), &GameplayBehaviourBase::Unsetup, isQuittingGameplay);
}
