/*
 * Finds a skin by its ID and hands it to the game's SkinInfo, which does the actual dressing. The
 * same way runs backwards for authoring, when a skin asset takes its values from the scene.
 */
#include "ZidFramework/Meta/Skins.h"

#include "ZidFramework/Core/Lists.h"

using namespace engine;

DESCRIBE(SkinDataBaseSO, FIELDS(ID), OPERATIONS(CacheValuesFromScene, SetValuesToScene))

void SkinDataBaseSO::CacheValuesFromScene() {
  // Without a manager in the scene, this and SetValuesToScene do nothing.
  if (SkinRuntimeManager::Instance) SkinRuntimeManager::Instance->CacheSkinToSkinDataSO(this);
}
void SkinDataBaseSO::SetValuesToScene() {
  if (SkinRuntimeManager::Instance) SkinRuntimeManager::Instance->SetSkinDataInstant(this);
}

DESCRIBE(SkinInfoBaseMono)

DESCRIBE(SkinDataManagerSO, FIELDS(SkinDataList))

Ref<SkinDataBaseSO> SkinDataManagerSO::GetSkinDataForID(const std::string& id) const {
  SkinDataBaseSO* skin = FindByID(SkinDataList, id);
  if (!skin) LogError("SkinDataManagerSO - no skin found for ID = \"", id, "\"");
  return skin;
}

DESCRIBE(SkinRuntimeManager, FIELDS(SkinInfo, SkinDataManager, DefaultSkinData),
         OPERATIONS(SetSkinID, SetSkinDataInstant))

void SkinRuntimeManager::SetSkinID(const std::string& id) {
  // An unknown ID leaves the present skin on; the lookup has logged it.
  if (const auto skin = SkinDataManager->GetSkinDataForID(id)) SetSkinDataInstant(skin);
}

void SkinRuntimeManager::SetSkinDataInstant(const Ref<SkinDataBaseSO>& skinData) {
  SkinInfo->SetCurrentSkinDataToScene(skinData, false);
}

void SkinRuntimeManager::CacheSkinToSkinDataSO(const Ref<SkinDataBaseSO>& skinData) {
  SkinInfo->CacheSkinToSkinDataSO(skinData);
}

void SkinRuntimeManager::OnDestroyed() {
  // The true tells SkinInfo that the scene is going, so that it can treat this differently from a
  // normal change.
  if (DefaultSkinData && SkinInfo) SkinInfo->SetCurrentSkinDataToScene(DefaultSkinData, true);
}
