#pragma once

// Arithmetic on plain numbers. Angles are in degrees. The same names work on vectors, rotations and colours.

#include <algorithm>
#include <cmath>
#include <concepts>
#include <limits>
#include <type_traits>

namespace engine {

constexpr float Pi = 3.14159265f;
constexpr float Degrees = 180 / Pi;  // radians * Degrees gives degrees
constexpr float Radians = Pi / 180;  // degrees * Radians gives radians
constexpr float Infinity = std::numeric_limits<float>::infinity();

// In the value's own type, so that whole numbers stay whole.
template <class T>
requires std::is_arithmetic_v<T>
constexpr T Clamp(T value, std::type_identity_t<T> min, std::type_identity_t<T> max) {
  return value < min ? min : value > max ? max : value;
}
constexpr float Clamp01(float value) { return Clamp(value, 0, 1); }

constexpr float LerpUnclamped(float from, float to, float factor) { return from + (to - from) * factor; }
constexpr float Lerp(float from, float to, float factor) {
  return factor <= 0 ? from : factor >= 1 ? to : LerpUnclamped(from, to, factor);
}
// How far value is on its way, 0 to 1; 0 when the way has no length.
constexpr float InverseLerp(float from, float to, float value) {
  return from == to ? 0 : Clamp01((value - from) / (to - from));
}
constexpr float SmoothStep(float from, float to, float factor) {
  factor = Clamp01(factor);
  return Lerp(from, to, factor * factor * (3 - 2 * factor));
}

constexpr int Sign(float value) { return value < 0 ? -1 : 1; }  // 1 for 0

// Never passes its goal; a negative step leads away from it.
constexpr float MoveTowards(float current, float target, float maxStep) {
  const float way = target - current;
  return (way < 0 ? -way : way) <= maxStep ? target : current + Sign(way) * maxStep;
}

// Halves go to the even neighbour.
inline float Round(float value) { return std::nearbyint(value); }
inline int RoundToInt(float value) { return static_cast<int>(std::lrint(value)); }
inline int FloorToInt(float value) { return static_cast<int>(std::floor(value)); }
inline int CeilToInt(float value) { return static_cast<int>(std::ceil(value)); }

// Wraps value into 0 up to, but never at, length.
inline float Repeat(float value, float length) {
  const float rest = value - std::floor(value / length) * length;
  return rest >= 0 && rest < length ? rest : 0;
}
// Runs from 0 to length and back again.
inline float PingPong(float value, float length) { return length - std::abs(Repeat(value, 2 * length) - length); }

// The shorter way round from one angle to another, above -180 up to 180.
inline float DeltaAngle(float from, float to) {
  const float delta = Repeat(to - from, 360);
  return delta > 180 ? delta - 360 : delta;
}
inline float LerpAngle(float from, float to, float factor) { return from + DeltaAngle(from, to) * Clamp01(factor); }
inline float MoveTowardsAngle(float current, float target, float maxStep) {
  const float way = DeltaAngle(current, target);
  return std::abs(way) <= maxStep ? target : MoveTowards(current, current + way, maxStep);
}

// Equal within a millionth: of the larger number, or of 1 when both are smaller.
inline bool Approximately(float a, float b) {
  return std::abs(a - b) <= 1e-6f * std::max({1.f, std::abs(a), std::abs(b)});
}

// Follows a goal like a spring that never swings past it, and is there after about smoothTime. The caller keeps the
// velocity from call to call.
float SmoothDamp(float current, float target, float& velocity, float smoothTime, float deltaTime,
                 float maxSpeed = Infinity);
float SmoothDampAngle(float current, float target, float& velocity, float smoothTime, float deltaTime,
                      float maxSpeed = Infinity);

// Smooth hills and valleys over the plane, about 0 to 1, the same in every run; 0.5 at whole coordinates.
float PerlinNoise(float x, float y);

}  // namespace engine
