#pragma once

#include <vector>

#include "Engine/Math/Color.h"

namespace engine {

struct GradientColorKey {
  engine::Color Color;
  float Time = 0;
};
struct GradientAlphaKey {
  float Alpha = 1;
  float Time = 0;
};
enum class GradientMode {
  Blend,
  Fixed,  // each key's colour fills the stretch up to its time
};

// A colour over time 0 to 1, drawn by designers; opaque white to start with. Keys keep the order they are given in,
// whatever their times. Before the first and after the last, the end colours hold.
class Gradient {
 public:
  std::vector<GradientColorKey> ColorKeys{{Color::White, 0}, {Color::White, 1}};  // their alpha is not used
  std::vector<GradientAlphaKey> AlphaKeys{{1, 0}, {1, 1}};
  GradientMode Mode = GradientMode::Blend;

  Color Evaluate(float time) const;
};

}  // namespace engine
