/*
 * Holds the settings of one project and the demands of each publisher as data assets. A
 * PublisherSceneDataSO states which scenes, SDKs and define symbols a publisher's builds need, and
 * PublisherSceneDataManagerSO gathers these in a list searched by PublisherID. ProjectDataSO
 * carries an ID of the same form beside the product's names, versions and keys.
 */
#pragma once

#include <string>
#include <vector>

#include "Engine/Content/Asset.h"
#include "Engine/Rendering/Texture.h"
#include "ZidFramework/Core/Singleton.h"

// What the tools that prepare a build read; the game itself doesn't.

class ProjectDataSO : public engine::DataAsset {
 public:
  std::string PublisherID = "Kestrane";
  engine::Ref<engine::Texture> Icon;
  std::string ProductName;
  std::string SharedVersionAndroidIos = "1.0";
  std::string iOSIdentifier;
  std::string AndroidIdentifier;
  // Text, while the Android counterpart below is an int: Android compares version codes as
  // integers, and an update needs a higher one than the installed build.
  std::string iOSBuildNumber = "0";
  int AndroidBundleVersionCode = 1;
  std::string AndroidKeystorePass;  // these three: set by each project, never here
  std::string AndroidKeyAliasName;
  std::string AndroidKeyAliasPass;
  std::string ZandolSettingsAssetPath = "Assets/Resources/Moltrip/Settings.asset";
  std::string FacebookSettingsAssetResourcesPath = "FacebookSettings";
  std::string GameAnalyticsIosGameKey;
  std::string GameAnalyticsIosSecretKey;
  std::string GameAnalyticsAndroidGameKey;
  std::string GameAnalyticsAndroidSecretKey;
  std::string FacebookAppID;
  std::string TenjinApiKey;
  std::string AppsFlyerDevKey;
  std::string AppsFlyerAppID;
  std::string FlurryApiKey;
  ASSET(ProjectDataSO, engine::DataAsset)
};

// What a publisher's builds need.
class PublisherSceneDataSO : public engine::DataAsset {
 public:
  // The key of the manager's lookup. It should be unique in the list, since a later entry with the
  // same ID is never returned.
  std::string PublisherID;
  int RequiredSceneCount = 1;
  // By default a publisher needs the scripts for FB and GA and nothing else; an asset that differs
  // has to say so.
  bool RequiresFB = true;
  bool RequiresGA = true;
  bool RequiresGABridge = false;
  bool RequiresAppsFlyer = false;
  bool RequiresFlurry = false;
  bool RequiresAdjust = false;
  std::vector<std::string> RequiredSceneNameBeforeGameplayList;
  std::vector<std::string> RequiredScriptingDefineSymbolList;

  void CheckScene() {}
  ASSET(PublisherSceneDataSO, engine::DataAsset)
};

// This and the three types below add no fields and change no defaults. They differ from the base
// in their type alone, so their values come from the assets.
class PublisherSceneDataSO_Nesk : public PublisherSceneDataSO {
  ASSET(PublisherSceneDataSO_Nesk, PublisherSceneDataSO)
};
class PublisherSceneDataSO_Kestrane : public PublisherSceneDataSO {
  ASSET(PublisherSceneDataSO_Kestrane, PublisherSceneDataSO)
};
class PublisherSceneDataSO_Tavu : public PublisherSceneDataSO {
  ASSET(PublisherSceneDataSO_Tavu, PublisherSceneDataSO)
};
class PublisherSceneDataSO_Xelbi : public PublisherSceneDataSO {
  ASSET(PublisherSceneDataSO_Xelbi, PublisherSceneDataSO)
};

class PublisherSceneDataManagerSO : public engine::DataAsset {
 public:
  inline static Singleton<PublisherSceneDataManagerSO> Instance;  // the pack's asset of that name, if it has one
  static engine::Ref<PublisherSceneDataManagerSO> FindInstance();

  std::vector<engine::Ref<PublisherSceneDataSO>> PublisherSceneDataSOList;

  std::vector<std::string> GetPublisherIDList() const;
  engine::Ref<PublisherSceneDataSO> GetPublisherSceneDataSOForID(const std::string& id) const;
  ASSET(PublisherSceneDataManagerSO, engine::DataAsset)
};
