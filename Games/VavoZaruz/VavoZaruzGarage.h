#pragma once

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Widgets.h"
#include "Engine/Rendering/Renderer.h"
#include "Engine/Rendering/Texture.h"
#include "ZidFramework/Core/Singleton.h"

// The menu's play button: the first press leads to the choice of a car, later ones to the race.
class VavoZaruzGameStateMenuHandler : public engine::Component {
 public:
  engine::Ref<engine::Canvas> MenuCanvas;
  engine::Ref<engine::SceneObject> CarSelectionButtonObject;
  bool DidUseSelectionScreen = false;

  void Play();
  void CheckEnableCarSelectionButton() { CarSelectionButtonObject->SetActive(DidUseSelectionScreen); }
  COMPONENT(VavoZaruzGameStateMenuHandler, engine::Component)
};

// Two cars to choose from; the race begins with the choice.
class VavoZaruzCarSelectionScreen : public engine::Component {
 public:
  inline static Singleton<VavoZaruzCarSelectionScreen> Instance;

  engine::Ref<engine::SceneObject> RootObject;
  engine::Ref<engine::Button> LeftButton, RightButton;
  std::vector<engine::Ref<engine::Material>> LeftMaterial, RightMaterial;  // one for each group of renderers

  void SetScreenActive(bool value);
  void TurnOnScreen() { SetScreenActive(true); }
  void TurnOffScreen() { SetScreenActive(false); }
  void LeftSelected() { Select(0, LeftMaterial); }
  void RightSelected() { Select(1, RightMaterial); }
  void OnFirstFrame() override;

 private:
  void Select(int choice, const std::vector<engine::Ref<engine::Material>>& materials);
  COMPONENT(VavoZaruzCarSelectionScreen, engine::Component)
};

// Renderers that share a material.
struct VavoZaruzRendererData {
  std::vector<engine::Ref<engine::Renderer>> MeshRendererList;
  RECORD(VavoZaruzRendererData)
};

// The look of the player's car.
class VavoZaruzPlayerCarManager : public engine::Component {
 public:
  inline static Singleton<VavoZaruzPlayerCarManager> Instance;

  std::vector<VavoZaruzRendererData> CarMeshRenderer;
  std::vector<engine::Ref<engine::SceneObject>> CarChoiceObjectList;

  void SetCarChoice(int meshIndex);
  void SetCarMaterials(const std::vector<engine::Ref<engine::Material>>& materials);
  COMPONENT(VavoZaruzPlayerCarManager, engine::Component)
};

// One paint.
struct CarVisualDataMaterialProperties {
  engine::Ref<engine::Texture> Texture;
  RECORD(CarVisualDataMaterialProperties)
};

// A model for rivals, with the paints that it comes in.
class VavoZaruzCarVisualDataSO : public engine::DataAsset {
 public:
  engine::Ref<engine::SceneObject> CarTemplate;
  bool UseCarProperties = false;
  std::vector<CarVisualDataMaterialProperties> CarPropertiesList;
  ASSET(VavoZaruzCarVisualDataSO, engine::DataAsset)
};

// Deals out models and paints: no pair comes twice before all were seen.
class VavoZaruzCarVisualManager : public engine::Component {
 public:
  inline static Singleton<VavoZaruzCarVisualManager> Instance;

  std::vector<engine::Ref<VavoZaruzCarVisualDataSO>> CarVisualDataList;

  void GenerateData(int count, std::vector<int>& visualIndices, std::vector<int>& propertyIndices) const;
  COMPONENT(VavoZaruzCarVisualManager, engine::Component)
};

// Builds one rival's look.
class VavoZaruzCarVisualDataRuntime : public engine::Component {
 public:
  engine::Ref<engine::Transform> MyTransform;  // where the model goes
  engine::Ref<engine::SceneObject> Instance;
  engine::Ref<engine::Material> MaterialInstance;

  void Setup(int visualDataIndex, int propertiesIndex);
  void OnDestroyed() override;
  COMPONENT(VavoZaruzCarVisualDataRuntime, engine::Component)
};
