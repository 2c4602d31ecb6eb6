#include "ZidFramework/Components/CustomTags.h"

#include <algorithm>
#include <set>

#include "ZidFramework/Core/GameplayManager.h"

using engine::Ref;

DESCRIBE(CustomTagSource, FIELDS(_customTag))

void CustomTagObjectActiveController::CustomTagObjectData::SetActive(bool value) const {
  for (const Ref<engine::SceneObject>& object : ObjectList) object->SetActive(value);
}

void CustomTagObjectActiveController::OnCreated() {
  GameplayManager::Instance->OnGameStateChanged.AddListener(
      {this, &CustomTagObjectActiveController::OnGameStateChanged});
}

void CustomTagObjectActiveController::OnGameStateChanged(Ref<State> lastState, Ref<State> newState) {
  const bool isFromLevel = !lastState || engine::Cast<GameStatePostOver>(lastState);
  if (isFromLevel && engine::Cast<GameStateMenu>(newState)) Apply();
}

void CustomTagObjectActiveController::Unsetup(bool isQuittingGameplay) { StartRoutine(ApplyCRT()); }

engine::Routine CustomTagObjectActiveController::ApplyCRT() {
  co_await engine::NextFrame();  // the level's objects are gone then
  Apply();
}

void CustomTagObjectActiveController::Apply() {
  std::set<std::string> tags;
  for (const Ref<CustomTagSource>& source : engine::FindAllInScenes<CustomTagSource>())
    tags.insert(source->GetCustomTag());
  for (const CustomTagObjectData& data : _tagObjectDataList)
    data.SetActive(std::any_of(data.TagsRequiredList.begin(), data.TagsRequiredList.end(),
                               [&](const std::string& tag) { return tags.contains(tag); }));
}

DESCRIBE(CustomTagObjectActiveController::CustomTagObjectData, FIELDS(TagsRequiredList, ObjectList))
DESCRIBE(CustomTagObjectActiveController, FIELDS(_tagObjectDataList))
