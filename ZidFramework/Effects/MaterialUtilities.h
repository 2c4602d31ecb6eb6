#pragma once

#include <vector>

#include "Engine/Rendering/Material.h"
#include "Engine/Scene/SceneObject.h"

namespace engine {
class Renderer;
}

namespace StandardShaderUtilityZid {

enum class BlendMode {
  Opaque,
  Cutout,       // holes where the texture is thin
  Fade,         // all of it, also its gloss
  Transparent,  // glass, which keeps its gloss
};
void ChangeRenderMode(engine::Material& standardShaderMaterial, BlendMode blendMode);

}  // namespace StandardShaderUtilityZid

// Makes things with the same materials look different: gives some of them a copy of their own that shows another part
// of its texture.
class RandomMaterialsInstance : public engine::Component {
 public:
  engine::Ref<engine::Renderer> Renderer;
  std::vector<int> MaterialIndexList{0};  // slots
  bool ExecuteOnEnable = true;
  engine::Vector2 OffsetVector{0, 1};  // how far the texture moves at most
  engine::Vector2 BaseOffsetVector;
  engine::Vector2Int OffsetVectorRange{4, 1};  // in so many steps, 1 or more

  void Execute();

  void OnEnabled() override;
  void OnDestroyed() override;
  void OnReset() override;

 private:
  bool HasSlot(int slot) const;

  std::vector<engine::Ref<engine::Material>> _materialInstanceList;
  COMPONENT(RandomMaterialsInstance, engine::Component)
};
