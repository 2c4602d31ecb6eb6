/*
 * Builds, mirrors and measures colour gradients and bakes them into textures.
 * TextureCreationSettings is an asset found by name that supplies the size for the same baking
 * function.
 */
#include "ZidFramework/Core/Gradients.h"

#include "Engine/Content/Pack.h"

using namespace engine;

Gradient GradientUtilityZid::GradFromColors(const Color& c0, const Color& c1, float startingValue, float endingValue) {
  Gradient gradient;
  gradient.ColorKeys = {{c0, startingValue}, {c1, endingValue}};
  return gradient;
}

void GradientUtilityZid::Reverse(Gradient& g) {
  // Mirrors the times around 0.5, alpha and colour alike, so a key at 0.2 moves to 0.8.
  for (GradientAlphaKey& key : g.AlphaKeys) key.Time = 1 - key.Time;
  for (GradientColorKey& key : g.ColorKeys) key.Time = 1 - key.Time;
}

Gradient GradientUtilityZid::ReverseToNew(Gradient g) {
  Reverse(g);
  return g;
}

float GradientUtilityZid::LowestGradientHue(const Gradient& g) {
  const float start = g.Evaluate(0).ToHsv().Hue;
  const float end = g.Evaluate(1).ToHsv().Hue;
  // The sign tells the direction: hues 0.2 to 0.7 give 0.2, while 0.7 to 0.2 give -1.2. Equal hues
  // count as falling.
  return start < end ? start : -1 - end;
}

Ref<Texture> TextureUtilityZid::GenerateTextureFromGradient(const Gradient& g, int w, int h, TextureWrap wrapMode,
                                                            bool useMip) {
  const Ref<Texture> texture = Make<Texture>(w, h);
  texture->Wrap = wrapMode;
  texture->HasMipmaps = useMip;
  std::vector<Pixel> pixels;
  // Only the first row evaluates the gradient; later rows copy it. Five columns sample 0, 0.25,
  // 0.5, 0.75 and 1, and a single column samples 0, since the divisor is kept at 1 or more.
  for (int y = 0; y < h; ++y)
    for (int x = 0; x < w; ++x)
      pixels.push_back(y > 0 ? pixels[x] : Pixel(g.Evaluate(static_cast<float>(x) / std::max(w - 1, 1))));
  texture->SetPixels(std::move(pixels));
  return texture;
}

DESCRIBE(TextureCreationSettings, FIELDS(GradientToTextureWidth, GradientToTextureHeight))

Ref<TextureCreationSettings> TextureCreationSettings::GetInstance() {
  return FindAsset<TextureCreationSettings>("TextureCreationSettings");
}

Ref<Texture> TextureCreationSettings::GenerateTextureFromGradient(const Gradient& gradient) const {
  return TextureUtilityZid::GenerateTextureFromGradient(gradient, GradientToTextureWidth, GradientToTextureHeight);
}
