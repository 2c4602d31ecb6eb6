#pragma once

#include <map>
#include <vector>

#include "Engine/Math/Color.h"
#include "Engine/Math/Vector.h"
#include "Engine/Scene/SceneObject.h"

namespace engine {
class LineRenderer;
class Material;
class Renderer;
class SpriteRenderer;
class TrailRenderer;
}  // namespace engine

// Small components that change how renderers look: which materials they have, and their colours. Those with
// ExecuteOnEnable act each time they are enabled, too. A renderer's materials are numbered from 0, its slots.

// -------------------------------------------------------------------------------------- the same picture, each shifted

// Gives each renderer its own copy of its material, and shifts each one's texture by another step.
class SetMaterialInstancesRandomPan : public engine::Component {
 public:
  std::vector<engine::Ref<engine::Renderer>> RendererList;
  bool ExecuteOnEnable = true;
  engine::Vector2 OffsetVector{0, 1};  // the whole way, in texture sizes
  int OffsetVectorRange = 16;          // steps on it

  void Execute();

  void OnEnabled() override;
  void OnReset() override;

 private:
  std::vector<engine::Ref<engine::Material>> _materialInstanceList;
  COMPONENT(SetMaterialInstancesRandomPan, engine::Component)
};

// The same, with one copy for all renderers of a record.
class SetMaterialInstancesRandomPanSharedRenderer : public engine::Component {
 public:
  struct RendererData {
    std::vector<engine::Ref<engine::Renderer>> RendererList;
    RECORD(RendererData)
  };
  std::vector<RendererData> RendererList;
  bool ExecuteOnEnable = true;
  engine::Vector2 OffsetVector{0, 1};
  int OffsetVectorRange = 16;

  void Execute();

  void OnEnabled() override;

 private:
  std::vector<engine::Ref<engine::Material>> _materialInstanceList;
  COMPONENT(SetMaterialInstancesRandomPanSharedRenderer, engine::Component)
};

struct RendererSlot {
  engine::Ref<engine::Renderer> Renderer;
  int Index = 0;
  RECORD(RendererSlot)
};

// Puts one new copy of the first slot's material into all slots, shifted anywhere on the way.
class SetMaterialInstancesRandomPanIndexed : public engine::Component {
 public:
  using RendererData = RendererSlot;
  std::vector<RendererData> RendererDataList;
  bool ExecuteOnEnable = true;
  engine::Vector2 OffsetVector{0, 1};
  int OffsetVectorRange = 16;

  void Execute();

  void OnEnabled() override;
  COMPONENT(SetMaterialInstancesRandomPanIndexed, engine::Component)
};

// ----------------------------------------------------------------------------------------------------- other materials

// Gives all renderers the whole list, in its order.
class SetMaterialsToRenderersEffect : public engine::Component {
 public:
  bool ExecuteOnEnable = true;
  std::vector<engine::Ref<engine::Material>> MaterialList;
  std::vector<engine::Ref<engine::Renderer>> RendererList;

  void Execute();

  void OnEnabled() override;
  void OnReset() override;
  COMPONENT(SetMaterialsToRenderersEffect, engine::Component)
};

// Puts a material that is drawn by chance into all slots.
class SetRandomMaterialIndexed : public engine::Component {
 public:
  using RendererData = RendererSlot;
  std::vector<RendererData> RendererDataList;
  std::vector<engine::Ref<engine::Material>> MaterialList;
  bool ExecuteOnEnable = true;

  void Execute();

  void OnEnabled() override;
  COMPONENT(SetRandomMaterialIndexed, engine::Component)
};

// Switches renderers, each between materials of its own.
class ChangeMaterialEffect : public engine::Component {
 public:
  struct MaterialData {
    engine::Ref<engine::Renderer> Renderer;
    std::vector<engine::Ref<engine::Material>> MaterialList;
    RECORD(MaterialData)
  };
  bool SetIndexOnEnable = true;
  int IndexOnEnable = 0;
  std::vector<MaterialData> MaterialDataList;

  void ChangeMaterialToSlotIndex(int index);  // in the materials' lists

  void OnEnabled() override;
  COMPONENT(ChangeMaterialEffect, engine::Component)
};

class MaterialChangeByBoolEffect : public engine::Component {
 public:
  engine::Ref<engine::Material> MaterialForTrue;
  engine::Ref<engine::Material> MaterialForFalse;
  std::vector<engine::Ref<engine::Renderer>> RendererList;

  void Execute(bool value);
  COMPONENT(MaterialChangeByBoolEffect, engine::Component)
};

class MaterialChangeByIndexEffect : public engine::Component {
 public:
  std::vector<engine::Ref<engine::Material>> MaterialList;
  std::vector<engine::Ref<engine::Renderer>> RendererList;

  void Execute(int index);
  COMPONENT(MaterialChangeByIndexEffect, engine::Component)
};

// Shows materials in turn while enabled; the renderers get their own ones back afterwards.
class MaterialChangeTimedController : public engine::Component {
 public:
  struct Data {
    std::vector<engine::Ref<engine::Renderer>> RendererList;
    std::vector<engine::Ref<engine::Material>> MaterialList;
    int CurrentIndex = 0;  // of the material that was shown last; it begins with the next one
    std::vector<engine::Ref<engine::Material>> _initialMaterialList;
    RECORD(Data)
  };
  std::vector<Data> DataList;
  float SwitchDelay = 0.5f;  // seconds
  bool CanUpdate = true;

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  engine::Routine SwitchCRT();
  COMPONENT(MaterialChangeTimedController, engine::Component)
};

// Lends copies of materials and takes them back, so that no more are made than are used at a time.
class MaterialPoolController : public engine::Component {
 public:
  std::vector<engine::Ref<engine::Material>> MaterialList;  // those it knows from the start

  engine::Ref<engine::Material> GetFreeMaterial(const engine::Ref<engine::Material>& original);
  void ReturnUsedMaterial(const engine::Ref<engine::Material>& original, const engine::Ref<engine::Material>& used);

  void OnEnabled() override;
  void OnDestroyed() override;

 private:
  struct MaterialPoolData {
    engine::Ref<engine::Material> OriginalMaterial;
    std::vector<engine::Ref<engine::Material>> FreeMaterialList;
  };
  std::map<unsigned, MaterialPoolData> _materialToPooledMaterialDict;  // by the asset's number
  COMPONENT(MaterialPoolController, engine::Component)
};

// ------------------------------------------------------------------------------------------------------------- colours

class SetLineRendererColor : public engine::Component {
 public:
  engine::Color Color = engine::Color::White;
  engine::Ref<engine::LineRenderer> LineRenderer;

  void SetColor() { SetColor(Color); }
  void SetColor(const engine::Color& color);

  void OnReset() override;
  COMPONENT(SetLineRendererColor, engine::Component)
};

class SetTrailColor : public engine::Component {
 public:
  engine::Ref<engine::TrailRenderer> Trail;

  void SetColorFade(const engine::Color& color);  // it fades out towards its end
  void SetColor(const engine::Color& startColor, const engine::Color& endColor);
  COMPONENT(SetTrailColor, engine::Component)
};

class SetSpriteRendererAlphaEffect : public engine::Component {
 public:
  engine::Ref<engine::SpriteRenderer> SpriteRenderer;
  engine::Vector2 AlphaRange{0, 1};  // for the factors 0 and 1

  void SetFactor(float factor);
  void SetFactorInverse(float factor) { SetFactor(1 - factor); }

  void OnReset() override;
  COMPONENT(SetSpriteRendererAlphaEffect, engine::Component)
};

// For the tool that orders renderers; does nothing in the game.
class SetRendererSortingOrder : public engine::Component {
 public:
  engine::Ref<engine::Renderer> Renderer;

  void OnReset() override;
  COMPONENT(SetRendererSortingOrder, engine::Component)
};
