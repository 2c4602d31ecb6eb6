#pragma once

#include "Engine/Math/Quaternion.h"

namespace engine {

// Places, turns and sizes in one, or the view of a camera. Stored column after column, as graphics cards read it.
class Matrix4 {
 public:
  Vector4 Columns[4] = {{1, 0, 0, 0}, {0, 1, 0, 0}, {0, 0, 1, 0}, {0, 0, 0, 1}};

  static const Matrix4 Identity;
  static Matrix4 Translation(const Vector3& way);
  static Matrix4 Rotation(const Quaternion& rotation);
  static Matrix4 Scaling(const Vector3& scale);
  // Scales first, then turns, then moves.
  static Matrix4 Placement(const Vector3& position, const Quaternion& rotation, const Vector3& scale = Vector3::One);

  // What the camera sees along +z, into clip space of -w to w on all three axes (OpenGL's). Front faces turn clockwise
  // on screen. The field of view is the vertical one, in degrees; aspect is width through height.
  static Matrix4 Perspective(float fieldOfView, float aspect, float near, float far);
  static Matrix4 Orthographic(float left, float right, float bottom, float top, float near, float far);

  float operator()(int row, int column) const { return Columns[column][row]; }
  float& operator()(int row, int column) { return Columns[column][row]; }
  const float* Data() const { return &Columns[0].x; }  // 16 numbers

  constexpr Vector3 GetPosition() const { return Vector3(Columns[3]); }
  Vector3 TransformPoint(const Vector3& point) const { return TransformVector(point) + GetPosition(); }
  Vector3 TransformVector(const Vector3& vector) const {  // without the move
    return Vector3(Columns[0]) * vector.x + Vector3(Columns[1]) * vector.y + Vector3(Columns[2]) * vector.z;
  }
  Vector3 ProjectPoint(const Vector3& point) const {  // with the division that makes far things small
    const Vector4 projected = *this * Vector4(point, 1);
    return Vector3(projected) / projected.w;
  }

  // All zero when there is none, as for a thing shrunk to nothing.
  Matrix4 Inverse() const;
  Matrix4 Transposed() const;

  Vector4 operator*(const Vector4& v) const {
    return Columns[0] * v.x + Columns[1] * v.y + Columns[2] * v.z + Columns[3] * v.w;
  }
  Matrix4 operator*(const Matrix4& first) const {
    return {{*this * first.Columns[0], *this * first.Columns[1], *this * first.Columns[2], *this * first.Columns[3]}};
  }
  bool operator==(const Matrix4&) const = default;
};

inline constexpr Matrix4 Matrix4::Identity{};

}  // namespace engine
