#pragma once

#include "ZidFramework/Meta/Skins.h"

// Skins for games without classes of their own: objects that the player's figure wears, such as hats.

class SkinObjectDataSO : public SkinDataBaseSO {
 public:
  engine::Ref<engine::SceneObject> Template;  // none: nothing is worn
  ASSET(SkinObjectDataSO, SkinDataBaseSO)
};

// Wears a copy of the current skin, as its child.
class SkinObjectWearer : public engine::Component {
 public:
  void Wear(const engine::Ref<engine::SceneObject>& original);

  void OnEnabled() override;

 private:
  engine::Ref<engine::SceneObject> _original;
  engine::Ref<engine::SceneObject> _worn;
  COMPONENT(SkinObjectWearer, engine::Component)
};

// Dresses all wearers, also those that come into the scene later.
class SkinObjectInfoMono : public SkinInfoBaseMono {
 public:
  const engine::Ref<engine::SceneObject>& GetTemplate() const { return _template; }

  void SetCurrentSkinDataToScene(const engine::Ref<SkinDataBaseSO>& skinData, bool isFromDestroy) override;
  void CacheSkinToSkinDataSO(const engine::Ref<SkinDataBaseSO>& skinData) override;

 private:
  engine::Ref<engine::SceneObject> _template;
  COMPONENT(SkinObjectInfoMono, SkinInfoBaseMono)
};
