#pragma once

#include "Engine/Math/Gradient.h"
#include "Engine/Rendering/Texture.h"
#include "ZidFramework/Core/Singleton.h"

// The gradients that designers keep for colour schemes, with the tools that order them and make a picture of them.
class CustomGradientData : public engine::DataAsset {
 public:
  std::vector<engine::Gradient> Gradients;
  int TextureWidth = 512;  // pixels, 2 or more
  int TextureHeightPerGradient = 32;
  int TexturePaddingBetweenGradients = 8;
  bool ExportColorsRightFromTextures = false;  // a square for each of the first eight colour keys

  void ReverseGradientsToLowerHue();
  void ReverseGradientsToHigherHue();
  void SortGradientsByLowestHue();
  void SortGradientsByHighestHue();
  void PreviewGradients();
  engine::Ref<engine::Texture> BakeTexture() const;  // the first gradient at the bottom; none without any
  void SaveGradientsAsTexture() const;               // as Exports/<its name>.png
  ASSET(CustomGradientData, engine::DataAsset)
};

// Found in the pack by the name of its class.
class CustomGradientPreviewData : public engine::DataAsset {
 public:
  engine::Ref<engine::SceneObject> GradientPreviewTemplate;  // with a line renderer
  engine::Vector2 Spacing{1.5f, 1.5f};

  static engine::Ref<CustomGradientPreviewData> GetInstance();
  ASSET(CustomGradientPreviewData, engine::DataAsset)
};

// Lays gradients out on a grid around the world's origin, and sets the camera to see them all.
class CustomGradientLRDisplay : public engine::Component {
 public:
  inline static Singleton<CustomGradientLRDisplay> Instance;
  static engine::Ref<CustomGradientLRDisplay> FindInstance();

  void PreviewGradientsInScene(const std::vector<engine::Gradient>& gradients);
  void ClearPreview();
  void OnDestroyed() override;
  COMPONENT(CustomGradientLRDisplay, engine::Component)
};

class TextureExporterMono : public engine::Component {
 public:
  engine::Gradient Gradient;
  int Width = 512;
  int Height = 1;
  bool UseMip = false;
  engine::TextureWrap WrapMode = engine::TextureWrap::Clamp;

  void Export() const;  // as Exports/<its object's name>.png
  COMPONENT(TextureExporterMono, engine::Component)
};
