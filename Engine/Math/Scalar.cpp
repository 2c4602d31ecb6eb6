/*
 * Smooths numbers and angles towards a goal, and makes gradient noise. SmoothDampAngle goes
 * through the number version of SmoothDamp, which goes through the vector one. PerlinNoise blends
 * slopes hashed from the four surrounding grid corners.
 */
#include "Engine/Math/Scalar.h"

#include <cstdint>

#include "Engine/Math/Vector.h"

namespace engine {

float SmoothDamp(float current, float target, float& velocity, float smoothTime, float deltaTime, float maxSpeed) {
  Vector2 velocities{velocity, 0};
  const Vector2 next = SmoothDamp(Vector2{current, 0}, {target, 0}, velocities, smoothTime, deltaTime, maxSpeed);
  velocity = velocities.x;
  return next.x;
}

float SmoothDampAngle(float current, float target, float& velocity, float smoothTime, float deltaTime, float maxSpeed) {
  // The goal is moved to the near side: from 350 to 10 it aims at 370, so the result can leave 0
  // to 360.
  return SmoothDamp(current, current + DeltaAngle(current, target), velocity, smoothTime, deltaTime, maxSpeed);
}

// How high the slope that belongs to a corner of the grid stands at an offset from it.
static float Slope(int cornerX, int cornerY, float x, float y) {
  constexpr float kStraight = 1.41421356f;  // as long as the diagonals
  constexpr Vector2 kSlopes[8] = {{1, 1},         {-1, 1},         {1, -1},        {-1, -1},
                                  {kStraight, 0}, {-kStraight, 0}, {0, kStraight}, {0, -kStraight}};
  std::uint32_t hash =
      static_cast<std::uint32_t>(cornerX) * 0x85EBCA6Bu ^ static_cast<std::uint32_t>(cornerY) * 0xC2B2AE35u;
  hash = (hash ^ hash >> 15) * 0x2C1B3C6Du;
  hash = (hash ^ hash >> 12) * 0x297A2D39u;
  return Dot(kSlopes[hash >> 29], {x, y});
}

float PerlinNoise(float x, float y) {
  const int left = FloorToInt(x), low = FloorToInt(y);
  x -= left;
  y -= low;
  // Flat at 0 and 1 in both slope and curvature, so neighbouring cells join without a crease.
  const auto ease = [](float t) { return t * t * t * (t * (t * 6 - 15) + 10); };
  const float lower = Lerp(Slope(left, low, x, y), Slope(left + 1, low, x - 1, y), ease(x));
  const float upper = Lerp(Slope(left, low + 1, x, y - 1), Slope(left + 1, low + 1, x - 1, y - 1), ease(x));
  // The blend lies within about -1 to 1: in a cell's middle, four diagonal slopes pointing at it
  // give 1 each.
  return 0.5f + 0.5f * Lerp(lower, upper, ease(y));
}

}  // namespace engine
