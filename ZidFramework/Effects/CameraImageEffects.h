#pragma once

#include "Engine/Rendering/Camera.h"
#include "Engine/Rendering/Material.h"

// On a camera's object: changes its picture once it is drawn, by a shader. Without one the picture passes unchanged.
class CameraImageEffect : public engine::Component {
 public:
  engine::Ref<engine::Material> Material;  // made from the shader when it is first needed

  void OnReset() override;
  void OnImageEffect(engine::RenderTexture& source, engine::RenderTexture& target) override;

 protected:
  explicit CameraImageEffect(const char* shaderName = nullptr) : _shaderName(shaderName) {}
  bool Prepare();  // false without a shader
  virtual void SetUp(engine::RenderTexture& source) {}

  engine::Ref<engine::Camera> _camera;

 private:
  engine::Ref<engine::Shader> _shader;  // none: the one of this name, if there is a name
  const char* _shaderName;
  COMPONENT(CameraImageEffect, engine::Component)
};

// Takes colour out of the picture.
class PostProcessGrayscale : public CameraImageEffect {
 public:
  PostProcessGrayscale() : CameraImageEffect("Hidden/PostProcessGrayscale") {}

  void SetSaturation(float value);  // 1 is full colour, 0 shades of grey
  COMPONENT(PostProcessGrayscale, CameraImageEffect)
};

// One whose shader knows the place in the world that each point of the picture shows.
class PlacedImageEffect : public CameraImageEffect {
 public:
  using CameraImageEffect::CameraImageEffect;
  void SetUp(engine::RenderTexture& source) override;

  void OnEnabled() override;
  COMPONENT(PlacedImageEffect, CameraImageEffect)
};

// Light that water throws on the ground. Its shader is chosen in the scene: "Caustics" is a stock one.
class PostProcessCaustics : public PlacedImageEffect {
 public:
  PostProcessCaustics() = default;

 protected:
  void SetUp(engine::RenderTexture& source) override;
  COMPONENT(PostProcessCaustics, PlacedImageEffect)
};

// Fog with a texture, whose colour changes with the distance.
class PostProcessTextureFog : public PlacedImageEffect {
 public:
  engine::Ref<engine::Texture> FogTex;
  engine::Color FogStartColor = engine::Color::White;
  engine::Color FogEndColor = engine::Color::White;
  float FogStartDistance = 100;  // units
  float FogEndDistance = 300;
  float FogLerpFactor = 1;            // how much of it there is
  float FogSampleDistance = 300;      // units that the texture covers,
  float FogSampleDistanceFactor = 1;  // times this

  PostProcessTextureFog() : PlacedImageEffect("Hidden/PostProcessTextureFog") {}

 protected:
  void SetUp(engine::RenderTexture& source) override;
  COMPONENT(PostProcessTextureFog, PlacedImageEffect)
};

// As seen through a visor. May keep a copy of the picture without it.
class PostProcessVisor : public PlacedImageEffect {
 public:
  PostProcessVisor() : PlacedImageEffect("Hidden/PostProcessVisor") {}

 protected:
  void SetUp(engine::RenderTexture& source) override;

 private:
  bool _copyOriginalToRenderTexture = false;
  engine::Ref<engine::RenderTexture> _copyOriginalRenderTexture;
  COMPONENT(PostProcessVisor, PlacedImageEffect)
};
