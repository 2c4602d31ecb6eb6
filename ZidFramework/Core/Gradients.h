#pragma once

#include "Engine/Math/Gradient.h"
#include "Engine/Rendering/Texture.h"

namespace GradientUtilityZid {

engine::Gradient GradFromColors(const engine::Color& c0, const engine::Color& c1, float startingValue = 0,
                                float endingValue = 1);
inline engine::Gradient Clone(const engine::Gradient& g) { return g; }
void Reverse(engine::Gradient& g);
engine::Gradient ReverseToNew(engine::Gradient g);  // a mirrored copy
// Of its two ends, 0 to 1. Where the hue falls: -1 less that of the end.
float LowestGradientHue(const engine::Gradient& g);

}  // namespace GradientUtilityZid

namespace TextureUtilityZid {

// From left to right.
engine::Ref<engine::Texture> GenerateTextureFromGradient(const engine::Gradient& g, int w, int h,
                                                         engine::TextureWrap wrapMode = engine::TextureWrap::Clamp,
                                                         bool useMip = false);

}  // namespace TextureUtilityZid

class TextureCreationSettings : public engine::DataAsset {
 public:
  static engine::Ref<TextureCreationSettings> GetInstance();  // the pack's "TextureCreationSettings"

  int GradientToTextureWidth = 1;  // pixels
  int GradientToTextureHeight = 512;

  engine::Ref<engine::Texture> GenerateTextureFromGradient(const engine::Gradient& gradient) const;
  ASSET(TextureCreationSettings, engine::DataAsset)
};
