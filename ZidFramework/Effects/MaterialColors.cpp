/*
 * Moves looks between records and materials, and changes colours by hue, saturation and value. For
 * each record type one generic function pairs property names with fields; ApplyToMaterial runs it
 * with a Writer and CacheFromMaterial with a Reader, so the two directions can't drift apart. The
 * standard shader's emission is handled beside its function, because it also hangs on a keyword.
 * The colour helpers go to HSV and back, and put the alpha in again by hand.
 */
#include "ZidFramework/Effects/MaterialColors.h"

using namespace engine;

namespace {

// Each record says once which of its fields is which property; these carry the values one way or the other.
struct Writer {
  Material& material;
  void operator()(Property name, const Color& value) const { material.SetColor(name, value); }
  void operator()(Property name, float value) const { material.SetFloat(name, value); }
  void operator()(Property name, const Ref<Texture>& texture, const Vector2& tiling) const {
    material.SetTexture(name, texture);
    material.SetTextureScale(name, tiling);
  }
};
// Takes its fields by plain reference and fills them, so it works only with a record that isn't
// const. Writer takes const ones, which is what ApplyToMaterial has.
struct Reader {
  const Material& material;
  void operator()(Property name, Color& value) const { value = material.GetColor(name); }
  void operator()(Property name, float& value) const { value = material.GetFloat(name); }
  void operator()(Property name, Ref<Texture>& texture, Vector2& tiling) const {
    texture = material.GetTexture(name);
    tiling = material.GetTextureScale(name);
  }
};

// The record is deduced as const when written to a material and as changeable when read from one;
// one function thus serves both. A property added here is carried both ways.
constexpr auto kStandard = [](auto& record, const auto& carry) {
  carry("_Color", record.DiffuseColor);
  carry("_Glossiness", record.Glossiness);
};
constexpr auto kAlbedoEmissive = [](auto& record, const auto& carry) {
  carry("_Color", record.DiffuseColor);
  carry("_EmissionColor", record.EmissiveColor);
};
constexpr auto kRim = [](auto& record, const auto& carry) {
  carry("_Color", record.DiffuseColor);
  carry("_rimFactor", record.RimFactor);
  carry("_rimColor", record.RimColor);
};
// These names belong to this family's shaders: the glow is "_EmissiveColor" here, but
// "_EmissionColor" in the two above. Textures aren't checked, so an empty one is handed on as
// well.
constexpr auto kRimTextures = [](auto& record, const auto& carry) {
  carry("_Color", record.DiffuseColor);
  carry("_Glossiness", record.Glossiness);
  carry("_Metallic", record.Metallic);
  carry("_SpecularColor", record.SpecularColor);
  carry("_EmissiveColor", record.EmissiveColor);
  carry("_MainTex", record.AlbedoTexture, record.AlbedoTiling);
  carry("_EmissiveTex", record.EmissiveTexture, record.EmissiveTiling);
};

}  // namespace

DESCRIBE(ColorDataStandardShader, FIELDS(DiffuseColor, Glossiness, UseEmissive, EmissiveColor))

void ColorDataStandardShader::ApplyToMaterial(Material& m) const {
  kStandard(*this, Writer{m});
  m.SetKeyword("_EMISSION", UseEmissive);
  // Written only while it glows. A record that is off leaves a material's red emission red, and
  // merely switches the keyword off.
  if (UseEmissive) m.SetColor("_EmissionColor", EmissiveColor);
}
void ColorDataStandardShader::CacheFromMaterial(const Material& m) {
  kStandard(*this, Reader{m});
  // Read even when the keyword is off, so the colour is there if UseEmissive is switched on later.
  EmissiveColor = m.GetColor("_EmissionColor");
  UseEmissive = m.HasKeyword("_EMISSION");
}

DESCRIBE(ColorDataStandardShaderAlbedoEmissive, FIELDS(DiffuseColor, EmissiveColor))

void ColorDataStandardShaderAlbedoEmissive::ApplyToMaterial(Material& m) const { kAlbedoEmissive(*this, Writer{m}); }
void ColorDataStandardShaderAlbedoEmissive::CacheFromMaterial(const Material& m) { kAlbedoEmissive(*this, Reader{m}); }

DESCRIBE(ColorDataSurfaceSpecularRim, FIELDS(DiffuseColor, RimFactor, RimColor))

void ColorDataSurfaceSpecularRim::ApplyToMaterial(Material& m) const { kRim(*this, Writer{m}); }
void ColorDataSurfaceSpecularRim::CacheFromMaterial(const Material& m) { kRim(*this, Reader{m}); }

DESCRIBE(ColorDataSurfaceSpecularRimTexturesTiling,
         FIELDS(AlbedoTexture, AlbedoTiling, DiffuseColor, Glossiness, Metallic, SpecularColor, EmissiveColor,
                EmissiveTexture, EmissiveTiling))

void ColorDataSurfaceSpecularRimTexturesTiling::ApplyToMaterial(Material& m) const { kRimTextures(*this, Writer{m}); }
void ColorDataSurfaceSpecularRimTexturesTiling::CacheFromMaterial(const Material& m) { kRimTextures(*this, Reader{m}); }

// ------------------------------------------------------------------------------------------------------------- colours

float ColorUtilityZid::HueDifferenceToColor(const Color& c, const Color& other) {
  return other.ToHsv().Hue - c.ToHsv().Hue;
}
float ColorUtilityZid::Saturation(const Color& c) { return c.ToHsv().Saturation; }
Color ColorUtilityZid::SetHSVValue(const Color& c, float value) {
  const Color::Hsv hsv = c.ToHsv();
  return Color::FromHsv(hsv.Hue, hsv.Saturation, value, c.a);
}
Color ColorUtilityZid::SetHSVSaturation(const Color& c, float value) {
  const Color::Hsv hsv = c.ToHsv();
  return Color::FromHsv(hsv.Hue, value, hsv.Value, c.a);
}
Color ColorUtilityZid::ShiftHueBy(const Color& c, float deltaHue) {
  const Color::Hsv hsv = c.ToHsv();
  // The added 1 is a whole turn and changes no hue, but keeps the sum from going below 0 for
  // shifts down to -1. Hue 0.1 shifted by -0.3 makes 0.8; 0.9 shifted by 0.3 makes 2.2, which
  // wraps to 0.2.
  return Color::FromHsv(Repeat(hsv.Hue + deltaHue + 1, 1), hsv.Saturation, hsv.Value, c.a);
}
void ColorUtilityZid::SetColorAlpha(std::span<Color> colors, float a) {
  for (Color& color : colors) color.a = a;
}
void ColorUtilityZid::SetColorValue(std::span<Color> colors, float v) {
  for (Color& color : colors) color = SetHSVValue(color, v);
}
void ColorUtilityZid::SetColorSaturation(std::span<Color> colors, float s) {
  // A grey has no hue of its own, and saturating it would tint it with whatever hue the conversion
  // reports. SetHSVSaturation has no such check.
  for (Color& color : colors)
    if (Saturation(color) > 0) color = SetHSVSaturation(color, s);
}
