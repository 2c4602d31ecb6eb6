/*
 * Shows or hides groups of scene objects by the tags of the CustomTagSource components found in
 * the scenes. Apply does the work. It runs at Setup, a frame after Unsetup, and when the menu
 * state follows no state or GameStatePostOver.
 */
#include "ZidFramework/Components/CustomTags.h"

#include <algorithm>
#include <set>

#include "ZidFramework/Core/GameplayManager.h"

using namespace engine;

DESCRIBE(CustomTagSource, FIELDS(_customTag))

DESCRIBE(CustomTagObjectActiveController::CustomTagObjectData, FIELDS(TagsRequiredList, ObjectList))

void CustomTagObjectActiveController::CustomTagObjectData::SetActive(bool value) const {
  for (const Ref<SceneObject>& object : ObjectList) object->SetActive(value);
}

DESCRIBE(CustomTagObjectActiveController, FIELDS(_tagObjectDataList))

void CustomTagObjectActiveController::OnCreated() {
  GameplayManager::Instance->OnGameStateChanged.AddListener({this, &Self::OnGameStateChanged});
}

void CustomTagObjectActiveController::OnGameStateChanged(Ref<State> lastState, Ref<State> newState) {
  const bool isFromLevel = !lastState || Cast<GameStatePostOver>(lastState);
  if (isFromLevel && Cast<GameStateMenu>(newState)) Apply();
}

void CustomTagObjectActiveController::Unsetup(bool isQuittingGameplay) { StartRoutine(ApplyCRT()); }

Routine CustomTagObjectActiveController::ApplyCRT() {
  co_await NextFrame();  // the level's objects are gone then
  Apply();
}

void CustomTagObjectActiveController::Apply() {
  // Gathered anew at each call, so nothing has to be kept when sources come and go.
  std::set<std::string> tags;
  for (const Ref<CustomTagSource>& source : FindAllInScenes<CustomTagSource>()) tags.insert(source->GetCustomTag());
  // A group with no required tags gets hidden, as any_of is false for an empty list. An object in
  // two groups obeys the later one.
  for (const CustomTagObjectData& data : _tagObjectDataList)
    data.SetActive(std::any_of(data.TagsRequiredList.begin(), data.TagsRequiredList.end(),
                               [&](const std::string& tag) { return tags.contains(tag); }));
}
