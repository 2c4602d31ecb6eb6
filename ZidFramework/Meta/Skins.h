#pragma once

#include <string>
#include <vector>

#include "Engine/Content/Asset.h"
#include "Engine/Scene/Component.h"
#include "ZidFramework/Core/Singleton.h"

// A look of the player's character or thing. A game derives its own, with what its SkinInfoBaseMono needs to show it.
class SkinDataBaseSO : public engine::DataAsset {
 public:
  std::string ID;

  // For authoring, in a scene with a skin manager.
  void CacheValuesFromScene();
  void SetValuesToScene();
  ASSET(SkinDataBaseSO, engine::DataAsset)
};

// How a game puts a skin on.
class SkinInfoBaseMono : public engine::Component {
 public:
  // From destroy: the scene is being left, and gets its usual look back.
  virtual void SetCurrentSkinDataToScene(const engine::Ref<SkinDataBaseSO>& skinData, bool isFromDestroy) = 0;
  virtual void CacheSkinToSkinDataSO(const engine::Ref<SkinDataBaseSO>& skinData) = 0;  // the other way round
  COMPONENT(SkinInfoBaseMono, engine::Component)
};

class SkinDataManagerSO : public engine::DataAsset {
 public:
  std::vector<engine::Ref<SkinDataBaseSO>> SkinDataList;

  engine::Ref<SkinDataBaseSO> GetSkinDataForID(const std::string& id) const;  // a missing one is logged
  ASSET(SkinDataManagerSO, engine::DataAsset)
};

// Puts skins on by their ID.
class SkinRuntimeManager : public engine::Component {
 public:
  inline static Singleton<SkinRuntimeManager> Instance;

  engine::Ref<SkinInfoBaseMono> SkinInfo;
  engine::Ref<SkinDataManagerSO> SkinDataManager;
  engine::Ref<SkinDataBaseSO> DefaultSkinData;  // put back when the scene is left; may be none

  void SetSkinID(const std::string& id);
  void SetSkinDataInstant(const engine::Ref<SkinDataBaseSO>& skinData);
  void CacheSkinToSkinDataSO(const engine::Ref<SkinDataBaseSO>& skinData);

  void OnDestroyed() override;
  COMPONENT(SkinRuntimeManager, engine::Component)
};
