/*
 * Chooses a feature set, lays it over the default one and has the scene follow. The manager keeps
 * the index and the merged list, and each change of index rebuilds the list before the event hands
 * it out. Behaviours derived from the base apply the current list once when they begin to follow,
 * then again at each event. They look for their own FeatureID among the keys and act on its value.
 */
#include "ZidFramework/DeveloperOptions/FeatureSets.h"

#include <map>

#include "Engine/Rendering/Renderer.h"
#include "ZidFramework/Core/FillOwn.h"

using namespace engine;

DESCRIBE(FeatureSetRuntimeManager, FIELDS(FeatureSetDataManager),
         OPERATIONS(Initialize, SetCurrentFeatureSetIndex, SetDefaultFeatureSet, SetNextFeatureSet,
                    SetPreviousFeatureSet))

Ref<FeatureSetRuntimeManager> FeatureSetRuntimeManager::FindInstance() {
  const Ref<FeatureSetRuntimeManager> found = FindInScenes<FeatureSetRuntimeManager>();
  // Somebody may ask before the engine has called OnCreated, so it is run here. The engine's own
  // call then returns at its first line.
  if (found) found->OnCreated();
  return found;
}

void FeatureSetRuntimeManager::OnCreated() {
  // The first manager stays the instance; a later one neither replaces it nor initializes itself.
  if (GetRawInstance()) return;
  Instance = this;
  Initialize();
}

void FeatureSetRuntimeManager::SetCurrentFeatureSetIndex(int index) {
  // With three sets, -1 to 2 are valid, and 3 falls back to -1.
  if (index < -1 || index >= CountSets()) {
    LogError("There is no feature set ", index, ": the default one stands in");
    index = -1;
  }
  _index = index;
  UpdateCurrentFeatureList();
  OnFeatureSetChanged.Invoke(CurrentFeatureList);
}

void FeatureSetRuntimeManager::UpdateCurrentFeatureList() {
  const std::vector<StringPair>& defaults = FeatureSetDataManager->DefaultFeatureSet.KeyValueList;
  // The default set is copied as it stands; repeated keys are dropped only in the merge below.
  if (_index < 0) {
    CurrentFeatureList = defaults;
    return;
  }
  // Defaults A=1, B=2 under a set B=3, C=4 give A=1, B=3, C=4: an override keeps the default's
  // place, and new keys go to the end.
  CurrentFeatureList.clear();
  std::map<std::string, std::size_t> positions;
  // The size before the push is the new pair's position. If a key is repeated, the first pair
  // wins.
  for (const StringPair& pair : defaults)
    if (positions.emplace(pair.Key, CurrentFeatureList.size()).second) CurrentFeatureList.push_back(pair);
  for (const StringPair& pair : FeatureSetDataManager->FeatureSetDataList[_index].KeyValueList) {
    if (positions.contains(pair.Key)) {
      CurrentFeatureList[positions[pair.Key]] = pair;
    } else {
      CurrentFeatureList.push_back(pair);
    }
  }
}

DESCRIBE(FeatureSetBehaviourBase, FIELDS(SetupMode))

void FeatureSetBehaviourBase::Follow() {
  // The current list is applied by hand, since the event that announced it may be long past.
  // Subscribing afterwards avoids a double call if asking for Instance initializes the manager.
  OnFeatureSetChanged(FeatureSetRuntimeManager::Instance->CurrentFeatureList);
  FeatureSetRuntimeManager::Instance->OnFeatureSetChanged.AddListener({this, &Self::OnFeatureSetChanged});
}

void FeatureSetBehaviourBase::OnFirstFrame() {
  if (SetupMode == SetupType::Start) Follow();
}

void FeatureSetBehaviourBase::OnEnabled() {
  if (SetupMode == SetupType::EnableDisable) Follow();
}

void FeatureSetBehaviourBase::OnDisabled() {
  const Ref<FeatureSetRuntimeManager> manager = FeatureSetRuntimeManager::GetRawInstance();
  if (SetupMode == SetupType::EnableDisable && manager)
    manager->OnFeatureSetChanged.RemoveListener({this, &Self::OnFeatureSetChanged});
}

DESCRIBE(MaterialChangeFeatureSetBehaviour, FIELDS(FeatureID, FeatureDataSetList))

std::size_t MaterialChangeFeatureSetBehaviour::FindPosition(const Ref<Material>& material) const {
  for (const MaterialChangeFeatureDataSet& set : FeatureDataSetList) {
    const auto& materials = set.FeatureData.MaterialList;
    const auto found = std::ranges::find(materials, material);
    // Without the check for a material, a renderer that wears none would match an empty entry in a
    // list.
    if (material && found != materials.end()) return static_cast<std::size_t>(found - materials.begin());
  }
  return SIZE_MAX;
}

void MaterialChangeFeatureSetBehaviour::OnFeatureSetChanged(const std::vector<StringPair>& featureSet) {
  for (const StringPair& pair : featureSet) {
    const auto chosen = std::ranges::find(FeatureDataSetList, pair.Value, &MaterialChangeFeatureDataSet::FeatureValue);
    if (pair.Key != FeatureID || chosen == FeatureDataSetList.end()) continue;
    const auto& materials = chosen->FeatureData.MaterialList;
    // Places come from what is worn now, so any variant can follow any other. With lists {a, b}
    // and {c}, choosing the second turns a into c, while b stays because 1 isn't below the size 1.
    // The same test turns away SIZE_MAX.
    for (const Ref<Renderer>& renderer : FindAllInScenes<Renderer>())
      if (const std::size_t position = FindPosition(renderer->GetSharedMaterial()); position < materials.size())
        renderer->SetSharedMaterial(materials[position]);
  }
}

DESCRIBE(SceneObjectFeatureSetBehaviour, FIELDS(FeatureID, FeatureDataSetList))

void SceneObjectFeatureSetBehaviour::OnFeatureSetChanged(const std::vector<StringPair>& featureSet) {
  const auto setActive = [](const std::vector<Ref<SceneObject>>& objects, bool isActive) {
    for (const Ref<SceneObject>& object : objects)
      if (object) object->SetActive(isActive);
  };
  for (const StringPair& pair : featureSet) {
    if (pair.Key != FeatureID) continue;
    // Sets are applied in list order, so for an object named in several the last one decides. A
    // value that no set has applies them all the other way round.
    for (const SceneObjectFeatureDataSet& set : FeatureDataSetList) {
      setActive(set.FeatureData.SceneObjectsToActivateList, set.FeatureValue == pair.Value);
      setActive(set.FeatureData.SceneObjectsToDeactivateList, set.FeatureValue != pair.Value);
    }
  }
}

DESCRIBE(FeatureSetRuntimeManagerTestBridge,
         FIELDS(FeatureSetRuntimeManager, DefaultFeatureSetKey, PreviousFeatureSetKey, NextFeatureSetKey))

void FeatureSetRuntimeManagerTestBridge::OnReset() { FillOwn(*this, FeatureSetRuntimeManager); }

DESCRIBE(FeatureSetData, FIELDS(FeatureID, KeyValueList))
DESCRIBE(FeatureSetDataManager, FIELDS(DefaultFeatureSet, FeatureSetDataList))
DESCRIBE(MaterialChangeFeatureData, FIELDS(MaterialList))
DESCRIBE(MaterialChangeFeatureDataSet, FIELDS(FeatureValue, FeatureData))
DESCRIBE(SceneObjectFeatureData, FIELDS(SceneObjectsToActivateList, SceneObjectsToDeactivateList))
DESCRIBE(SceneObjectFeatureDataSet, FIELDS(FeatureValue, FeatureData))
