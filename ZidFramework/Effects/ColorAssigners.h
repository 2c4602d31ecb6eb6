#pragma once

#include <string>

#include "Engine/Interface/Graphic.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Engine/Rendering/LineRenderer.h"
#include "Engine/Rendering/SpriteRenderer.h"
#include "ZidFramework/Effects/GenericColorData.h"

namespace Kestrane::HypercasualFramework::ColorData {

// Keeps one thing that is seen in step with the value of its ID in the current scheme. A scheme without the ID leaves
// it as it is.
class ColorDataAssignBaseMono : public engine::Component {
 public:
  std::string ID;
  engine::Ref<SceneColorInfoGenericMono> sceneColorInfo;  // none: the colour manager's

  void SetSceneColorInfo(const engine::Ref<SceneColorInfoGenericMono>& sci) { sceneColorInfo = sci; }
  virtual void RefreshColors() = 0;
  // The other way, for authoring: what is seen becomes the value. Needs the dictionaries.
  virtual void Cache(ColorDataGenericSerializable& cdg) = 0;

  void OnEnabled() override;
  void OnDisabled() override;

 protected:
  // The record of its ID; none before the first scheme, or where the scheme lacks it.
  template <class T>
  const T* FindRecord(IDDict<T> ColorDataGenericSerializable::*dict) const;
  template <class T>
  T& FindOrAddRecord(IDList<T>& list, IDDict<T>& dict) const;
  COMPONENT(ColorDataAssignBaseMono, engine::Component)
};

class ColorDataAssignColorBase : public ColorDataAssignBaseMono {
 public:
  virtual void SetColor(const engine::Color& c) = 0;
  virtual engine::Color GetColor() const = 0;
  void RefreshColors() override;
  void Cache(ColorDataGenericSerializable& cdg) override;
  COMPONENT(ColorDataAssignColorBase, ColorDataAssignBaseMono)
};

class ColorDataAssignGradientBase : public ColorDataAssignBaseMono {
 public:
  virtual void SetGradient(const engine::Gradient& g) = 0;
  virtual engine::Gradient GetGradient() const = 0;
  void RefreshColors() override;
  void Cache(ColorDataGenericSerializable& cdg) override;
  COMPONENT(ColorDataAssignGradientBase, ColorDataAssignBaseMono)
};

class ColorDataAssignSpriteBase : public ColorDataAssignBaseMono {
 public:
  virtual engine::Ref<engine::Sprite> GetSprite() const = 0;
  virtual void SetSprite(const engine::Ref<engine::Sprite>& s) = 0;
  void RefreshColors() override;
  void Cache(ColorDataGenericSerializable& cdg) override;
  COMPONENT(ColorDataAssignSpriteBase, ColorDataAssignBaseMono)
};

// ----------------------------------------------------------------------------------------- one for each kind of target

// The target is on the same object, unless the author names another. Member is the one of it that is set.
template <class Base, class T>
class AssignTo : public Base {
 public:
  engine::Ref<T> Target;
  void OnReset() override {
    if (!Target) Target = this->template Find<T>();
  }
};
template <class T, auto Member>
class AssignColorTo : public AssignTo<ColorDataAssignColorBase, T> {
 public:
  void SetColor(const engine::Color& c) override { (*this->Target).*Member = c; }
  engine::Color GetColor() const override { return (*this->Target).*Member; }
};
template <class T, auto Member>
class AssignGradientTo : public AssignTo<ColorDataAssignGradientBase, T> {
 public:
  void SetGradient(const engine::Gradient& g) override { (*this->Target).*Member = g; }
  engine::Gradient GetGradient() const override { return (*this->Target).*Member; }
};
template <class T, auto Member>
class AssignSpriteTo : public AssignTo<ColorDataAssignSpriteBase, T> {
 public:
  engine::Ref<engine::Sprite> GetSprite() const override { return (*this->Target).*Member; }
  void SetSprite(const engine::Ref<engine::Sprite>& s) override { (*this->Target).*Member = s; }
};

class ColorDataAssignColorToParticleSystemStartColor
    : public AssignTo<ColorDataAssignColorBase, engine::ParticleSystem> {
 public:
  void SetColor(const engine::Color& c) override;
  engine::Color GetColor() const override;
  COMPONENT(ColorDataAssignColorToParticleSystemStartColor, ColorDataAssignColorBase)
};
class ColorDataAssignColorToSpriteRenderer
    : public AssignColorTo<engine::SpriteRenderer, &engine::SpriteRenderer::Color> {
  COMPONENT(ColorDataAssignColorToSpriteRenderer, ColorDataAssignColorBase)
};
// A shadow or an outline.
class ColorDataAssignColorToUIEffect : public AssignColorTo<engine::GraphicEffect, &engine::GraphicEffect::Color> {
  COMPONENT(ColorDataAssignColorToUIEffect, ColorDataAssignColorBase)
};
class ColorDataAssignColorToUIGraphic : public AssignColorTo<engine::Graphic, &engine::Graphic::Color> {
  COMPONENT(ColorDataAssignColorToUIGraphic, ColorDataAssignColorBase)
};
class ColorDataAssignGradientToLineRenderer
    : public AssignGradientTo<engine::LineRenderer, &engine::LineRenderer::Colors> {
  COMPONENT(ColorDataAssignGradientToLineRenderer, ColorDataAssignGradientBase)
};
class ColorDataAssignGradientToTrailRenderer
    : public AssignGradientTo<engine::TrailRenderer, &engine::TrailRenderer::Colors> {
  COMPONENT(ColorDataAssignGradientToTrailRenderer, ColorDataAssignGradientBase)
};
class ColorDataAssignSpriteToSpriteRenderer
    : public AssignSpriteTo<engine::SpriteRenderer, &engine::SpriteRenderer::Sprite> {
  COMPONENT(ColorDataAssignSpriteToSpriteRenderer, ColorDataAssignSpriteBase)
};
class ColorDataAssignSpriteToUIImage : public AssignSpriteTo<engine::Image, &engine::Image::Sprite> {
  COMPONENT(ColorDataAssignSpriteToUIImage, ColorDataAssignSpriteBase)
};

// A material that many renderers may share.
class ColorDataAssignStandardShaderAlbedoEmissive : public ColorDataAssignBaseMono {
 public:
  engine::Ref<engine::Material> Material;
  void RefreshColors() override;
  void Cache(ColorDataGenericSerializable& cdg) override;
  void OnReset() override;
  COMPONENT(ColorDataAssignStandardShaderAlbedoEmissive, ColorDataAssignBaseMono)
};

}  // namespace Kestrane::HypercasualFramework::ColorData
