#pragma once

#include <array>

#include "Engine/Math/Vector.h"

// Simplex noise in space: about -1 to 1, smooth, the same in every run for the same seed.
class Noise {
 public:
  explicit Noise(int seed = 0) { Randomize(seed); }

  float Evaluate(const engine::Vector3& point) const;

 private:
  static constexpr int RandomSize = 256;
  static const std::array<int, RandomSize> Source;

  void Randomize(int seed);

  std::array<int, 2 * RandomSize> _random;  // the same numbers twice, so that sums of two need no wrapping
};
