/*
 * Puts a copy of the current skin's template on the wearers: a new skin is pushed to those in the
 * scenes, and a wearer enabled later fetches it itself.
 */
#include "ZidFramework/Meta/SkinObjects.h"

#include "Engine/Scene/Scene.h"

using namespace engine;

DESCRIBE(SkinObjectDataSO, FIELDS(Template))

DESCRIBE(SkinObjectWearer)

void SkinObjectWearer::OnEnabled() {
  if (const auto skins = FindInScenes<SkinObjectInfoMono>()) Wear(skins->GetTemplate());
}

void SkinObjectWearer::Wear(const Ref<SceneObject>& original) {
  // Without this, being enabled again would destroy the copy and make an equal one.
  if (original == _original) return;
  _original = original;
  if (_worn) Destroy(_worn);
  _worn = original ? Copy(original, &GetTransform()) : nullptr;
}

DESCRIBE(SkinObjectInfoMono)

void SkinObjectInfoMono::SetCurrentSkinDataToScene(const Ref<SkinDataBaseSO>& skinData, bool isFromDestroy) {
  const auto* skin = dynamic_cast<const SkinObjectDataSO*>(skinData.Get());
  // When the scene is being left, or the skin is of another class, the wearers keep what they
  // have.
  if (isFromDestroy || !skin) return;
  _template = skin->Template;
  for (const auto& wearer : FindAllInScenes<SkinObjectWearer>()) wearer->Wear(_template);
}

void SkinObjectInfoMono::CacheSkinToSkinDataSO(const Ref<SkinDataBaseSO>& skinData) {
  if (auto* skin = dynamic_cast<SkinObjectDataSO*>(skinData.Get())) skin->Template = _template;
}
