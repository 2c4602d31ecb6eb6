/*
 * Holds the float vectors of two, three and four components with their geometry, and whole-number
 * cells for grids. Each float class has its compound operators as members; the free operators are
 * templates that take the left value as a copy and call those. The geometric functions rest on
 * Dot, the lengths and these operators, so one body serves several sizes. No state is kept:
 * SmoothDamp gives its velocity back through a reference. Bodies that need a finished type or a
 * later operator stand below their declarations.
 */
#pragma once

// Points, directions and sizes. The world is left-handed: x right, y up, z forward.

#include <compare>

#include "Engine/Math/Scalar.h"

namespace engine {

class Vector3;
class Vector4;

class Vector2 {
 public:
  float x = 0, y = 0;

  constexpr Vector2() = default;
  constexpr Vector2(float x, float y) : x(x), y(y) {}
  constexpr explicit Vector2(const Vector3& v);

  // Only declared here, because a class can't hold constexpr members of its own type before it is
  // complete; the values follow below.
  static const Vector2 Zero, One, Up, Down, Left, Right;

  constexpr float SquaredLength() const { return x * x + y * y; }
  float Length() const { return std::sqrt(SquaredLength()); }
  Vector2 Normalized() const;  // zero when shorter than 0.00001

  // Index 0 gives x and every other index y; the range isn't checked.
  constexpr float& operator[](int i) { return i == 0 ? x : y; }
  constexpr float operator[](int i) const { return i == 0 ? x : y; }

  constexpr bool operator==(const Vector2&) const = default;
  constexpr Vector2 operator-() const { return {-x, -y}; }
  constexpr Vector2& operator+=(const Vector2& v) { return *this = {x + v.x, y + v.y}; }
  constexpr Vector2& operator-=(const Vector2& v) { return *this = {x - v.x, y - v.y}; }
  constexpr Vector2& operator*=(float s) { return *this = {x * s, y * s}; }
  // Dividing by 0 isn't caught: a component becomes infinite, or NaN where it was 0 itself.
  constexpr Vector2& operator/=(float s) { return *this = {x / s, y / s}; }
};

class Vector3 {
 public:
  float x = 0, y = 0, z = 0;

  constexpr Vector3() = default;
  constexpr Vector3(float x, float y, float z) : x(x), y(y), z(z) {}
  constexpr explicit Vector3(const Vector2& v, float z = 0) : x(v.x), y(v.y), z(z) {}
  constexpr explicit Vector3(const Vector4& v);

  static const Vector3 Zero, One, Up, Down, Left, Right, Forward, Back;

  constexpr float SquaredLength() const { return x * x + y * y + z * z; }
  float Length() const { return std::sqrt(SquaredLength()); }
  Vector3 Normalized() const;  // zero when shorter than 0.00001

  constexpr float& operator[](int i) { return i == 0 ? x : i == 1 ? y : z; }
  constexpr float operator[](int i) const { return i == 0 ? x : i == 1 ? y : z; }

  constexpr bool operator==(const Vector3&) const = default;
  constexpr Vector3 operator-() const { return {-x, -y, -z}; }
  constexpr Vector3& operator+=(const Vector3& v) { return *this = {x + v.x, y + v.y, z + v.z}; }
  constexpr Vector3& operator-=(const Vector3& v) { return *this = {x - v.x, y - v.y, z - v.z}; }
  constexpr Vector3& operator*=(float s) { return *this = {x * s, y * s, z * s}; }
  constexpr Vector3& operator/=(float s) { return *this = {x / s, y / s, z / s}; }
};

class Vector4 {
 public:
  float x = 0, y = 0, z = 0, w = 0;

  constexpr Vector4() = default;
  constexpr Vector4(float x, float y, float z, float w) : x(x), y(y), z(z), w(w) {}
  constexpr explicit Vector4(const Vector3& v, float w = 0) : x(v.x), y(v.y), z(v.z), w(w) {}

  static const Vector4 Zero, One;

  constexpr float SquaredLength() const { return x * x + y * y + z * z + w * w; }
  float Length() const { return std::sqrt(SquaredLength()); }
  Vector4 Normalized() const;  // zero when shorter than 0.00001

  constexpr float& operator[](int i) { return i == 0 ? x : i == 1 ? y : i == 2 ? z : w; }
  constexpr float operator[](int i) const { return i == 0 ? x : i == 1 ? y : i == 2 ? z : w; }

  constexpr bool operator==(const Vector4&) const = default;
  constexpr Vector4 operator-() const { return {-x, -y, -z, -w}; }
  constexpr Vector4& operator+=(const Vector4& v) { return *this = {x + v.x, y + v.y, z + v.z, w + v.w}; }
  constexpr Vector4& operator-=(const Vector4& v) { return *this = {x - v.x, y - v.y, z - v.z, w - v.w}; }
  constexpr Vector4& operator*=(float s) { return *this = {x * s, y * s, z * s, w * s}; }
  constexpr Vector4& operator/=(float s) { return *this = {x / s, y / s, z / s, w / s}; }
};

constexpr Vector2::Vector2(const Vector3& v) : x(v.x), y(v.y) {}
constexpr Vector3::Vector3(const Vector4& v) : x(v.x), y(v.y), z(v.z) {}

inline constexpr Vector2 Vector2::Zero{0, 0}, Vector2::One{1, 1}, Vector2::Up{0, 1}, Vector2::Down{0, -1},
    Vector2::Left{-1, 0}, Vector2::Right{1, 0};
inline constexpr Vector3 Vector3::Zero{0, 0, 0}, Vector3::One{1, 1, 1}, Vector3::Up{0, 1, 0}, Vector3::Down{0, -1, 0},
    Vector3::Left{-1, 0, 0}, Vector3::Right{1, 0, 0}, Vector3::Forward{0, 0, 1}, Vector3::Back{0, 0, -1};
inline constexpr Vector4 Vector4::Zero{0, 0, 0, 0}, Vector4::One{1, 1, 1, 1};

// ------------------------------------------------------------------------------------------- for vectors of every size

template <class V>
concept FloatVector = std::same_as<V, Vector2> || std::same_as<V, Vector3> || std::same_as<V, Vector4>;
// The first argument alone decides V, and the others convert to it. In Distance(a, {1, 2, 3}) the
// braces become whatever a is.
template <class V>
using Like = std::type_identity_t<V>;  // lets the further arguments be written in braces

template <FloatVector V>
constexpr V operator+(V a, const Like<V>& b) {
  return a += b;
}
template <FloatVector V>
constexpr V operator-(V a, const Like<V>& b) {
  return a -= b;
}
template <FloatVector V>
constexpr V operator*(V v, float s) {
  return v *= s;
}
template <FloatVector V>
constexpr V operator*(float s, V v) {
  return v *= s;
}
template <FloatVector V>
constexpr V operator/(V v, float s) {
  return v /= s;
}

constexpr float Dot(const Vector2& a, const Vector2& b) { return a.x * b.x + a.y * b.y; }
constexpr float Dot(const Vector3& a, const Vector3& b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
constexpr float Dot(const Vector4& a, const Vector4& b) { return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w; }

// Component by component.
constexpr Vector2 Scale(const Vector2& a, const Vector2& b) { return {a.x * b.x, a.y * b.y}; }
constexpr Vector3 Scale(const Vector3& a, const Vector3& b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }
constexpr Vector4 Scale(const Vector4& a, const Vector4& b) { return {a.x * b.x, a.y * b.y, a.z * b.z, a.w * b.w}; }
constexpr Vector2 Min(const Vector2& a, const Vector2& b) { return {std::min(a.x, b.x), std::min(a.y, b.y)}; }
constexpr Vector2 Max(const Vector2& a, const Vector2& b) { return {std::max(a.x, b.x), std::max(a.y, b.y)}; }
constexpr Vector3 Min(const Vector3& a, const Vector3& b) {
  return {std::min(a.x, b.x), std::min(a.y, b.y), std::min(a.z, b.z)};
}
constexpr Vector3 Max(const Vector3& a, const Vector3& b) {
  return {std::max(a.x, b.x), std::max(a.y, b.y), std::max(a.z, b.z)};
}
// The lower bound is applied last and wins if the bounds cross: 5 between 3 and 1 becomes 1, then
// 3.
template <FloatVector V>
constexpr V Clamp(const V& v, const Like<V>& min, const Like<V>& max) {
  return Max(min, Min(v, max));
}

template <FloatVector V>
float Distance(const V& a, const Like<V>& b) {
  return (b - a).Length();
}

template <FloatVector V>
constexpr V LerpUnclamped(const V& from, const Like<V>& to, float factor) {
  return from + (to - from) * factor;
}
// Both ends are returned as they are, not calculated, so no rounding is left at factor 1.
template <FloatVector V>
constexpr V Lerp(const V& from, const Like<V>& to, float factor) {
  return factor <= 0 ? from : factor >= 1 ? to : LerpUnclamped(from, to, factor);
}

// Never passes its goal; a negative step leads away from it.
template <FloatVector V>
V MoveTowards(const V& current, const Like<V>& target, float maxStep) {
  const V way = target - current;
  const float length = way.Length();
  // From 0 towards 10 a step of 3 gives 3, and from 8 it lands on 10. The test for 0 matters with
  // a negative step, which would otherwise divide by 0 at the goal.
  return length <= maxStep || length == 0 ? target : current + way * (maxStep / length);
}

// Compares squares, so the root is taken only for a vector that is too long: (6, 8) held to 5 has
// 100 > 25 and is multiplied by 5 / 10 to (3, 4).
template <FloatVector V>
V ClampLength(const V& v, float maxLength) {
  const float squared = v.SquaredLength();
  return squared > maxLength * maxLength ? v * (maxLength / std::sqrt(squared)) : v;
}

// The part of v along a direction of any length; nothing along none.
template <FloatVector V>
constexpr V Project(const V& v, const Like<V>& direction) {
  // Dividing by the squared length makes up for a direction that isn't of length 1: (3, 4) along
  // (2, 0) gives 6 / 4 = 1.5 times the direction, which is (3, 0).
  const float squared = direction.SquaredLength();
  return squared > 0 ? direction * (Dot(v, direction) / squared) : V();
}
// What is left of v without its part along the normal.
constexpr Vector3 ProjectOnPlane(const Vector3& v, const Vector3& normal) { return v - Project(v, normal); }
// Mirrors v at the plane with this normal of length 1.
template <FloatVector V>
constexpr V Reflect(const V& v, const Like<V>& normal) {
  // Taking the part along the normal off twice turns it round: (1, -1) at the normal (0, 1) has a
  // dot product of -1 and becomes (1, 1).
  return v - normal * (2 * Dot(v, normal));
}

// Equal within 0.00001; == is exact.
template <FloatVector V>
constexpr bool IsNear(const V& a, const Like<V>& b) {
  return (a - b).SquaredLength() < 1e-10f;
}

// In degrees, 0 to 180; 0 when one has no length. Exact for small angles too, where an arc cosine is not.
template <FloatVector V>
float Angle(const V& a, const Like<V>& b) {
  // Both are brought to the same length, so their difference and sum are the diagonals of a
  // rhombus, in the ratio of sine to cosine of half the angle. (1, 0) and (0, 2) become (2, 0) and
  // (0, 2), with equal diagonals: 45 degrees, doubled to 90. Opposite vectors have a sum of 0 and
  // give 180.
  const V first = a * b.Length();
  const V second = b * a.Length();
  return 2 * std::atan2((first - second).Length(), (first + second).Length()) * Degrees;
}

// Follows a goal like a spring that never swings past it, and is there after about smoothTime. The caller keeps the
// velocity from call to call.
template <FloatVector V>
V SmoothDamp(const V& current, const Like<V>& target, Like<V>& velocity, float smoothTime, float deltaTime,
             float maxSpeed = Infinity) {
  // Without time the velocity is left alone too, so a paused frame loses no motion.
  if (deltaTime <= 0) return current;
  smoothTime = std::max(smoothTime, 0.0001f);
  // The damped spring is solved exactly for the whole step, so a long step can't make it swing
  // wildly. From rest at distance 1, with smoothTime 1 and a step of 1, pull is 2 and (1 + 2) *
  // e^-2, about 0.41, is left.
  const float pull = 2 / smoothTime;
  const float fade = std::exp(-pull * deltaTime);
  // While the distance is held at maxSpeed * smoothTime, the spring settles, in small steps, at
  // half of pull times that, which is maxSpeed. current - way then stands in for the far goal.
  const V way = maxSpeed < Infinity ? ClampLength(current - target, maxSpeed * smoothTime) : current - target;
  const V push = (velocity + way * pull) * deltaTime;
  const V next = current - way + (way + push) * fade;
  // Positive when next lies beyond the goal as seen from current: at 0, with the goal at 10 and
  // next at 11, it is 10 * 1. The velocity is cleared, or the next call would carry on past the
  // goal.
  if (Dot(target - current, next - target) > 0) {
    velocity = V();
    return target;
  }
  // The derivative of the position formula at the end of the step, taken from the same old
  // velocity as push.
  velocity = (velocity - push * pull) * fade;
  return next;
}

// ---------------------------------------------------------------------------------------------------------- two, three

constexpr Vector3 Cross(const Vector3& a, const Vector3& b) {
  return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}

// -180 to 180 degrees, positive counter-clockwise.
inline float SignedAngle(const Vector2& from, const Vector2& to) {
  // The first argument grows with the sine and the second with the cosine, so the lengths cancel:
  // (1, 0) to (0, 1) is atan2(1, 0), 90 degrees.
  return std::atan2(from.x * to.y - from.y * to.x, Dot(from, to)) * Degrees;
}
// -180 to 180 degrees, positive where a positive turn about the axis leads.
inline float SignedAngle(const Vector3& from, const Vector3& to, const Vector3& axis) {
  // The axis only picks the sign; the angle is the full one between the vectors, not its share
  // around the axis. Forward to right about up crosses to (0, 1, 0), so it is +90.
  return Angle(from, to) * Sign(Dot(axis, Cross(from, to)));
}

// Turns the direction along the great circle and changes the length evenly.
Vector3 Slerp(const Vector3& from, const Vector3& to, float factor);
// Turns by at most so many radians and changes the length by at most so much; never passes its goal.
Vector3 RotateTowards(const Vector3& current, const Vector3& target, float maxRadians, float maxLengthChange = 0);

// Below the threshold the division would blow rounding errors up into a direction. A NaN length
// fails the comparison as well and gives zero.
inline Vector2 Vector2::Normalized() const {
  const float length = Length();
  return length > 0.00001f ? *this / length : Vector2();
}
inline Vector3 Vector3::Normalized() const {
  const float length = Length();
  return length > 0.00001f ? *this / length : Vector3();
}
inline Vector4 Vector4::Normalized() const {
  const float length = Length();
  return length > 0.00001f ? *this / length : Vector4();
}

// ------------------------------------------------------------------------------------------------------- whole numbers

// Cells of grids. Ordered, so that they can be keys of a map.
class Vector2Int {
 public:
  int x = 0, y = 0;

  constexpr Vector2Int() = default;
  constexpr Vector2Int(int x, int y) : x(x), y(y) {}
  constexpr explicit operator Vector2() const { return Vector2(x, y); }

  // Compares x before y, so (1, 9) comes before (2, 0), and brings == with it.
  constexpr auto operator<=>(const Vector2Int&) const = default;
  // Overflow isn't caught in these operators and is undefined for int, so coordinates must stay
  // within range.
  constexpr Vector2Int operator-() const { return {-x, -y}; }
  constexpr Vector2Int operator+(const Vector2Int& v) const { return {x + v.x, y + v.y}; }
  constexpr Vector2Int operator-(const Vector2Int& v) const { return {x - v.x, y - v.y}; }
  constexpr Vector2Int operator*(int s) const { return {x * s, y * s}; }
  constexpr Vector2Int& operator+=(const Vector2Int& v) { return *this = *this + v; }
  constexpr Vector2Int& operator-=(const Vector2Int& v) { return *this = *this - v; }
};

class Vector3Int {
 public:
  int x = 0, y = 0, z = 0;

  constexpr Vector3Int() = default;
  constexpr Vector3Int(int x, int y, int z) : x(x), y(y), z(z) {}
  constexpr explicit operator Vector3() const { return Vector3(x, y, z); }

  constexpr auto operator<=>(const Vector3Int&) const = default;
  constexpr Vector3Int operator-() const { return {-x, -y, -z}; }
  constexpr Vector3Int operator+(const Vector3Int& v) const { return {x + v.x, y + v.y, z + v.z}; }
  constexpr Vector3Int operator-(const Vector3Int& v) const { return {x - v.x, y - v.y, z - v.z}; }
  constexpr Vector3Int operator*(int s) const { return {x * s, y * s, z * s}; }
  constexpr Vector3Int& operator+=(const Vector3Int& v) { return *this = *this + v; }
  constexpr Vector3Int& operator-=(const Vector3Int& v) { return *this = *this - v; }
};

}  // namespace engine
