#pragma once

#include <optional>

#include "Engine/Math/Vector.h"

namespace engine {

class Matrix4;

// A line that starts somewhere and never ends.
class Ray {
 public:
  Vector3 Origin;
  Vector3 Direction = Vector3::Forward;  // of length 1, where distances along it matter

  constexpr Vector3 At(float distance) const { return Origin + Direction * distance; }
};

// All points p with Dot(Normal, p) + Distance = 0.
class Plane {
 public:
  Vector3 Normal = Vector3::Up;
  float Distance = 0;

  Plane() = default;
  Plane(const Vector3& normal, const Vector3& point);
  // Seen from the side the normal points to, the corners run clockwise.
  Plane(const Vector3& a, const Vector3& b, const Vector3& c);

  constexpr float DistanceTo(const Vector3& point) const { return Dot(Normal, point) + Distance; }  // below 0 behind
  constexpr Vector3 ClosestPoint(const Vector3& point) const { return point - Normal * DistanceTo(point); }
  // How far along the ray it meets the plane, from either side; nothing when it runs alongside or away.
  std::optional<float> Raycast(const Ray& ray) const;
};

// A rectangle with upright sides. x and y are its lower left corner.
class Rect {
 public:
  float x = 0, y = 0, width = 0, height = 0;

  constexpr Vector2 Min() const { return {x, y}; }
  constexpr Vector2 Max() const { return {x + width, y + height}; }
  constexpr Vector2 Center() const { return {x + width / 2, y + height / 2}; }
  constexpr Vector2 Size() const { return {width, height}; }
  // The left and lower edges belong to it, the others do not: tiles side by side share no point.
  constexpr bool Contains(const Vector2& point) const {
    return point.x >= x && point.x < x + width && point.y >= y && point.y < y + height;
  }
  constexpr bool Overlaps(const Rect& other) const {
    return other.x < x + width && x < other.x + other.width && other.y < y + height && y < other.y + other.height;
  }
  constexpr bool operator==(const Rect&) const = default;
};

// A box whose sides run along the axes.
class Bounds {
 public:
  Vector3 Center;
  Vector3 Extents;  // half its size

  static constexpr Bounds FromSize(const Vector3& center, const Vector3& size) { return {center, size / 2}; }
  static constexpr Bounds FromMinMax(const Vector3& min, const Vector3& max) {
    return {(min + max) / 2, (max - min) / 2};
  }

  constexpr Vector3 Min() const { return Center - Extents; }
  constexpr Vector3 Max() const { return Center + Extents; }
  constexpr Vector3 Size() const { return Extents * 2; }

  // Grows just enough to hold the point or box too.
  constexpr void Encapsulate(const Vector3& point) { Encapsulate(Bounds{point, {}}); }
  constexpr void Encapsulate(const Bounds& other) {
    *this = FromMinMax(engine::Min(Min(), other.Min()), engine::Max(Max(), other.Max()));
  }

  constexpr Vector3 ClosestPoint(const Vector3& point) const { return Clamp(point, Min(), Max()); }
  constexpr bool Contains(const Vector3& point) const { return ClosestPoint(point) == point; }
  constexpr bool Intersects(const Bounds& other) const {  // touching counts
    const Vector3 min = Min(), max = Max(), otherMin = other.Min(), otherMax = other.Max();
    return min.x <= otherMax.x && otherMin.x <= max.x && min.y <= otherMax.y && otherMin.y <= max.y &&
           min.z <= otherMax.z && otherMin.z <= max.z;
  }
  // How far along the ray it enters the box, 0 when it starts inside.
  std::optional<float> Raycast(const Ray& ray) const;

  // The upright box around this one once moved, turned and scaled.
  Bounds Transformed(const Matrix4& matrix) const;

  constexpr bool operator==(const Bounds&) const = default;
};

}  // namespace engine
