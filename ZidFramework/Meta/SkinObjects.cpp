#include "ZidFramework/Meta/SkinObjects.h"

#include "Engine/Scene/Scene.h"

DESCRIBE(SkinObjectDataSO, FIELDS(Template))

void SkinObjectWearer::OnEnabled() {
  if (const auto skins = engine::FindInScenes<SkinObjectInfoMono>()) Wear(skins->GetTemplate());
}

void SkinObjectWearer::Wear(const engine::Ref<engine::SceneObject>& original) {
  if (original == _original) return;
  _original = original;
  if (_worn) engine::Destroy(_worn);
  _worn = original ? engine::Copy(original, &GetTransform()) : nullptr;
}

DESCRIBE(SkinObjectWearer)

void SkinObjectInfoMono::SetCurrentSkinDataToScene(const engine::Ref<SkinDataBaseSO>& skinData, bool isFromDestroy) {
  const auto* skin = dynamic_cast<const SkinObjectDataSO*>(skinData.Get());
  if (isFromDestroy || !skin) return;
  _template = skin->Template;
  for (const auto& wearer : engine::FindAllInScenes<SkinObjectWearer>()) wearer->Wear(_template);
}

void SkinObjectInfoMono::CacheSkinToSkinDataSO(const engine::Ref<SkinDataBaseSO>& skinData) {
  if (auto* skin = dynamic_cast<SkinObjectDataSO*>(skinData.Get())) skin->Template = _template;
}

DESCRIBE(SkinObjectInfoMono)
