/*
 * Draws evenly spread points and rotations, all fed by Next, which steps the one shared state.
 * Changing the order or number of draws changes what a seed yields.
 */
#include "Engine/Math/Random.h"

namespace engine {

Vector3 Random::OnSphere() {
  // Bands of equal height have equal area on a sphere, so an even height spreads the points
  // evenly.
  const float height = Range(-1.f, 1.f);
  const float angle = Range(0.f, 2 * Pi);
  const float radius = std::sqrt(1 - height * height);
  return {radius * std::cos(angle), height, radius * std::sin(angle)};
}

Vector3 Random::InSphere() {
  const Vector3 direction = OnSphere();
  // Volume grows with the cube of the radius: a draw of 0.125 must land at 0.5.
  return direction * std::cbrt(Value());
}

Vector2 Random::InCircle() {
  const float angle = Range(0.f, 2 * Pi);
  const float radius = std::sqrt(Value());
  return {radius * std::cos(angle), radius * std::sin(angle)};
}

Quaternion Random::Rotation() {
  // A point on the unit sphere in four dimensions: two circles that share its radius.
  const float share = Value();
  const float first = Range(0.f, 2 * Pi), second = Range(0.f, 2 * Pi);
  const float a = std::sqrt(1 - share), b = std::sqrt(share);
  return {a * std::sin(first), a * std::cos(first), b * std::sin(second), b * std::cos(second)};
}

void Random::Seed(int seed) {
  std::uint32_t next = static_cast<std::uint32_t>(seed);
  for (std::uint32_t& word : _state.Words) {  // neighbouring seeds must not give similar draws
    // Each mixing step can be undone, so four different values of next give four different words.
    // The state is thus never all 0, which Next could not leave.
    next += 0x9E3779B9u;
    word = (next ^ next >> 16) * 0x85EBCA6Bu;
    word = (word ^ word >> 13) * 0xC2B2AE35u;
    word ^= word >> 16;
  }
}

std::uint32_t Random::Next() {
  auto& [a, b, c, d] = _state.Words;
  const std::uint32_t product = b * 5;
  const std::uint32_t result = (product << 7 | product >> 25) * 9;
  const std::uint32_t shifted = b << 9;
  c ^= a;
  d ^= b;
  b ^= c;
  a ^= d;
  c ^= shifted;
  d = d << 11 | d >> 21;
  return result;
}

}  // namespace engine
