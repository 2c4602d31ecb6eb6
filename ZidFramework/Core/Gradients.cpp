#include "ZidFramework/Core/Gradients.h"

#include "Engine/Content/Pack.h"

using engine::Gradient;

Gradient GradientUtilityZid::GradFromColors(const engine::Color& c0, const engine::Color& c1, float startingValue,
                                            float endingValue) {
  Gradient gradient;
  gradient.ColorKeys = {{c0, startingValue}, {c1, endingValue}};
  return gradient;
}

void GradientUtilityZid::Reverse(Gradient& g) {
  for (engine::GradientAlphaKey& key : g.AlphaKeys) key.Time = 1 - key.Time;
  for (engine::GradientColorKey& key : g.ColorKeys) key.Time = 1 - key.Time;
}

Gradient GradientUtilityZid::ReverseToNew(Gradient g) {
  Reverse(g);
  return g;
}

float GradientUtilityZid::LowestGradientHue(const Gradient& g) {
  const float start = g.Evaluate(0).ToHsv().Hue;
  const float end = g.Evaluate(1).ToHsv().Hue;
  return start < end ? start : -1 - end;
}

engine::Ref<engine::Texture> TextureUtilityZid::GenerateTextureFromGradient(const Gradient& g, int w, int h,
                                                                            engine::TextureWrap wrapMode, bool useMip) {
  const engine::Ref<engine::Texture> texture = engine::Make<engine::Texture>(w, h);
  texture->Wrap = wrapMode;
  texture->HasMipmaps = useMip;
  std::vector<engine::Pixel> pixels;
  for (int y = 0; y < h; ++y)
    for (int x = 0; x < w; ++x)
      pixels.push_back(y > 0 ? pixels[x] : engine::Pixel(g.Evaluate(static_cast<float>(x) / std::max(w - 1, 1))));
  texture->SetPixels(std::move(pixels));
  return texture;
}

engine::Ref<TextureCreationSettings> TextureCreationSettings::GetInstance() {
  return engine::FindAsset<TextureCreationSettings>("TextureCreationSettings");
}

engine::Ref<engine::Texture> TextureCreationSettings::GenerateTextureFromGradient(const Gradient& gradient) const {
  return TextureUtilityZid::GenerateTextureFromGradient(gradient, GradientToTextureWidth, GradientToTextureHeight);
}

DESCRIBE(TextureCreationSettings, FIELDS(GradientToTextureWidth, GradientToTextureHeight))
