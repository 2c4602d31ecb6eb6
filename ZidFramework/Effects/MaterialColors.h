#pragma once

#include <span>

#include "Engine/Rendering/Material.h"

// How a material looks, kept in colour schemes and skins: one record for each family of shaders. ApplyToMaterial writes
// it into a material, CacheFromMaterial takes it from one that was coloured by hand.

struct ColorDataStandardShader {
  engine::Color DiffuseColor = engine::Color::White;
  float Glossiness = 1;      // 0 to 1
  bool UseEmissive = false;  // off: the material keeps the colour, but doesn't glow
  engine::Color EmissiveColor = engine::Color::Black;

  void ApplyToMaterial(engine::Material& m) const;
  void CacheFromMaterial(const engine::Material& m);
  ColorDataStandardShader Copy() const { return *this; }
  RECORD(ColorDataStandardShader)
};

struct ColorDataStandardShaderAlbedoEmissive {
  engine::Color DiffuseColor = engine::Color::Black;
  engine::Color EmissiveColor = engine::Color::Black;

  void ApplyToMaterial(engine::Material& m) const;
  void CacheFromMaterial(const engine::Material& m);
  RECORD(ColorDataStandardShaderAlbedoEmissive)
};

struct ColorDataSurfaceSpecularRim {
  engine::Color DiffuseColor = engine::Color::White;
  float RimFactor = 1;
  engine::Color RimColor = engine::Color::Black;

  void ApplyToMaterial(engine::Material& m) const;
  void CacheFromMaterial(const engine::Material& m);
  ColorDataSurfaceSpecularRim Copy() const { return *this; }
  RECORD(ColorDataSurfaceSpecularRim)
};

struct ColorDataSurfaceSpecularRimTexturesTiling {
  engine::Ref<engine::Texture> AlbedoTexture;
  engine::Vector2 AlbedoTiling;
  engine::Color DiffuseColor = engine::Color::White;
  float Glossiness = 1;  // 0 to 1, as Metallic
  float Metallic = 0;
  engine::Color SpecularColor = engine::Color::Black;
  engine::Color EmissiveColor = engine::Color::Black;
  engine::Ref<engine::Texture> EmissiveTexture;
  engine::Vector2 EmissiveTiling;

  void ApplyToMaterial(engine::Material& m) const;
  void CacheFromMaterial(const engine::Material& m);
  RECORD(ColorDataSurfaceSpecularRimTexturesTiling)
};

// Hue, saturation and value are 0 to 1. Colours keep their alpha.
namespace ColorUtilityZid {

float HueDifferenceToColor(const engine::Color& c, const engine::Color& other);  // -1 to 1, the other's less that of c
float Saturation(const engine::Color& c);
engine::Color SetHSVValue(const engine::Color& c, float value);
engine::Color SetHSVSaturation(const engine::Color& c, float value);
engine::Color ShiftHueBy(const engine::Color& c, float deltaHue);
void SetColorAlpha(std::span<engine::Color> colors, float a);
void SetColorValue(std::span<engine::Color> colors, float v);
void SetColorSaturation(std::span<engine::Color> colors, float s);  // greys stay grey

}  // namespace ColorUtilityZid
