#include "ZidFramework/Meta/Skins.h"

#include "ZidFramework/Meta/MetaHelpers.h"

void SkinDataBaseSO::CacheValuesFromScene() {
  if (SkinRuntimeManager::Instance) SkinRuntimeManager::Instance->CacheSkinToSkinDataSO(this);
}
void SkinDataBaseSO::SetValuesToScene() {
  if (SkinRuntimeManager::Instance) SkinRuntimeManager::Instance->SetSkinDataInstant(this);
}

DESCRIBE(SkinDataBaseSO, FIELDS(ID), OPERATIONS(CacheValuesFromScene, SetValuesToScene))
DESCRIBE(SkinInfoBaseMono)

engine::Ref<SkinDataBaseSO> SkinDataManagerSO::GetSkinDataForID(const std::string& id) const {
  SkinDataBaseSO* skin = FindByID(SkinDataList, id);
  if (!skin) engine::LogError("SkinDataManagerSO - no skin found for ID = \"", id, "\"");
  return skin;
}

DESCRIBE(SkinDataManagerSO, FIELDS(SkinDataList))

void SkinRuntimeManager::SetSkinID(const std::string& id) {
  if (const auto skin = SkinDataManager->GetSkinDataForID(id)) SetSkinDataInstant(skin);
}

void SkinRuntimeManager::SetSkinDataInstant(const engine::Ref<SkinDataBaseSO>& skinData) {
  SkinInfo->SetCurrentSkinDataToScene(skinData, false);
}

void SkinRuntimeManager::CacheSkinToSkinDataSO(const engine::Ref<SkinDataBaseSO>& skinData) {
  SkinInfo->CacheSkinToSkinDataSO(skinData);
}

void SkinRuntimeManager::OnDestroyed() {
  if (DefaultSkinData && SkinInfo) SkinInfo->SetCurrentSkinDataToScene(DefaultSkinData, true);
}

DESCRIBE(SkinRuntimeManager, FIELDS(SkinInfo, SkinDataManager, DefaultSkinData),
         OPERATIONS(SetSkinID, SetSkinDataInstant))
