/*
 * Registers the fields of the build data assets and answers lookups by publisher ID. FindInstance
 * fetches the manager asset by name; its list then yields either the IDs for a choice or the one
 * entry that matches an ID. Both walk the list in its stored order and follow its entries without
 * a check, so an entry must not be left null.
 */
#include "Publishing/Bridges/PublisherData.h"

#include "Engine/Content/Pack.h"
#include "Engine/Platform/Log.h"

using namespace engine;

DESCRIBE(ProjectDataSO,
         FIELDS(PublisherID, Icon, ProductName, SharedVersionAndroidIos, iOSIdentifier, AndroidIdentifier,
                iOSBuildNumber, AndroidBundleVersionCode, AndroidKeystorePass, AndroidKeyAliasName, AndroidKeyAliasPass,
                ZandolSettingsAssetPath, FacebookSettingsAssetResourcesPath, GameAnalyticsIosGameKey,
                GameAnalyticsIosSecretKey, GameAnalyticsAndroidGameKey, GameAnalyticsAndroidSecretKey, FacebookAppID,
                TenjinApiKey, AppsFlyerDevKey, AppsFlyerAppID, FlurryApiKey))
DESCRIBE(PublisherSceneDataSO,
         FIELDS(PublisherID, RequiredSceneCount, RequiresFB, RequiresGA, RequiresGABridge, RequiresAppsFlyer,
                RequiresFlurry, RequiresAdjust, RequiredSceneNameBeforeGameplayList, RequiredScriptingDefineSymbolList))
DESCRIBE(PublisherSceneDataSO_Nesk)
DESCRIBE(PublisherSceneDataSO_Kestrane)
DESCRIBE(PublisherSceneDataSO_Tavu)
DESCRIBE(PublisherSceneDataSO_Xelbi)
DESCRIBE(PublisherSceneDataManagerSO, FIELDS(PublisherSceneDataSOList))

Ref<PublisherSceneDataManagerSO> PublisherSceneDataManagerSO::FindInstance() {
  return FindAsset<PublisherSceneDataManagerSO>("PublisherSceneDataManagerSO");
}

std::vector<std::string> PublisherSceneDataManagerSO::GetPublisherIDList() const {
  std::vector<std::string> ids;
  // Keeps the list's order and any duplicates, so position n here is entry n of the list.
  for (const auto& data : PublisherSceneDataSOList) ids.push_back(data->PublisherID);
  return ids;
}

Ref<PublisherSceneDataSO> PublisherSceneDataManagerSO::GetPublisherSceneDataSOForID(const std::string& id) const {
  // The comparison is exact, case included: "tavu" doesn't find "Tavu". With duplicate IDs the
  // earliest entry wins.
  for (const auto& data : PublisherSceneDataSOList)
    if (data->PublisherID == id) return data;
  // An unknown ID is logged and gives null, so callers have to check the result before using it.
  Log(LogLevel::Error, Join("PublisherSceneDataSO with id \"", id, "\" not found"), this);
  return nullptr;
}
