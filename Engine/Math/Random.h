#pragma once

#include <cstdint>

#include "Engine/Math/Quaternion.h"

namespace engine {

// Where the random source stands: put back, it draws the same numbers again.
struct RandomState {
  std::uint32_t Words[4] = {0x9E3779B9, 0x243F6A88, 0xB7E15162, 0x6A09E667};  // never all 0

  bool operator==(const RandomState&) const = default;
};

// The one source of chance for all. Draws the same in every run until it is seeded.
class Random {
 public:
  static float Value() { return (Next() >> 8) / 16777215.f; }  // 0 to 1, both possible
  // Both ends possible, in either order.
  static float Range(float a, float b) { return Clamp(a + (b - a) * Value(), std::min(a, b), std::max(a, b)); }
  // Without the upper end; min itself when there is nothing between.
  static int Range(int min, int max) {
    const std::int64_t count = std::int64_t{max} - min;
    const std::uint64_t draw = Next();
    return count > 0 ? static_cast<int>(min + static_cast<std::int64_t>(draw * count >> 32)) : min;
  }

  // Evenly spread; radius 1.
  static Vector3 InSphere();
  static Vector3 OnSphere();
  static Vector2 InCircle();
  static Quaternion Rotation();

  static void Seed(int seed);
  static const RandomState& GetState() { return _state; }
  static void SetState(const RandomState& state) { _state = state; }

 private:
  static std::uint32_t Next();

  inline static RandomState _state;
};

}  // namespace engine
