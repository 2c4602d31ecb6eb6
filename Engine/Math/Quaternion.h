#pragma once

#include "Engine/Math/Vector.h"

namespace engine {

// A rotation. Angles are in degrees; a positive turn about y takes forward to the right, one about x takes forward
// down. a * b turns by b in a's own axes, and stays of unit length however often that is done.
class Quaternion {
 public:
  float x = 0, y = 0, z = 0, w = 1;

  constexpr Quaternion() = default;
  constexpr Quaternion(float x, float y, float z, float w) : x(x), y(y), z(z), w(w) {}

  static const Quaternion Identity;
  // About z, then x, then y.
  static Quaternion Euler(float x, float y, float z);
  static Quaternion Euler(const Vector3& degrees) { return Euler(degrees.x, degrees.y, degrees.z); }
  static Quaternion AngleAxis(float degrees, const Vector3& axis);
  // Turns forward to the direction and up as near to the given one as can be. No rotation for no direction.
  static Quaternion LookRotation(const Vector3& forward, const Vector3& up = Vector3::Up);
  // The shortest turn that takes one direction to the other.
  static Quaternion FromTo(const Vector3& from, const Vector3& to);

  Vector3 GetEuler() const;  // each 0 up to 360
  constexpr Quaternion Inverse() const { return {-x, -y, -z, w}; }
  // Exactly itself when it is as good as of unit length; no rotation when it has no length.
  constexpr Quaternion Normalized() const {
    const float square = x * x + y * y + z * z + w * w;
    return square > 0.999999f && square < 1.000001f ? *this : Rescaled();
  }

  constexpr bool operator==(const Quaternion&) const = default;

 private:
  Quaternion Rescaled() const;
};

inline constexpr Quaternion Quaternion::Identity{0, 0, 0, 1};

constexpr Quaternion operator*(const Quaternion& a, const Quaternion& b) {
  return Quaternion{a.w * b.x + a.x * b.w + a.y * b.z - a.z * b.y, a.w * b.y - a.x * b.z + a.y * b.w + a.z * b.x,
                    a.w * b.z + a.x * b.y - a.y * b.x + a.z * b.w, a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z}
      .Normalized();
}
constexpr Quaternion& operator*=(Quaternion& a, const Quaternion& b) { return a = a * b; }
constexpr Vector3 operator*(const Quaternion& q, const Vector3& v) {
  const Vector3 axis{q.x, q.y, q.z};
  const Vector3 side = Cross(axis, v) * 2;
  return v + side * q.w + Cross(axis, side);
}

constexpr float Dot(const Quaternion& a, const Quaternion& b) { return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w; }
// 0 to 180 degrees. What rounding alone can cause (below 0.001) reads as 0.
float Angle(const Quaternion& a, const Quaternion& b);
// The same rotation within about a tenth of a degree; == is exact.
inline bool IsNear(const Quaternion& a, const Quaternion& b) { return std::abs(Dot(a, b)) > 0.999999f; }

// All take the shorter way round.
Quaternion Slerp(const Quaternion& from, const Quaternion& to, float factor);
Quaternion Nlerp(const Quaternion& from, const Quaternion& to, float factor);  // cheaper, not quite even in speed
Quaternion RotateTowards(const Quaternion& current, const Quaternion& target, float maxDegrees);

}  // namespace engine
