/*
 * Builds placement and camera matrices, and inverts or transposes them. Translation, Rotation and
 * Scaling go through Placement, so its conventions hold for them too. Perspective puts z into w
 * for a later division, while Orthographic keeps a point's w at 1.
 */
#include "Engine/Math/Matrix.h"

namespace engine {

Matrix4 Matrix4::Translation(const Vector3& way) { return Placement(way, Quaternion::Identity); }
Matrix4 Matrix4::Rotation(const Quaternion& rotation) { return Placement(Vector3::Zero, rotation); }
Matrix4 Matrix4::Scaling(const Vector3& scale) { return Placement(Vector3::Zero, Quaternion::Identity, scale); }

Matrix4 Matrix4::Placement(const Vector3& position, const Quaternion& rotation, const Vector3& scale) {
  // Each vector below is where the turn takes one axis, which holds only for a quaternion of unit
  // length. A quarter turn about y (y and w about 0.707) sends forward to 1, 0, 0.
  const auto [x, y, z, w] = rotation;
  const Vector3 right{1 - 2 * (y * y + z * z), 2 * (x * y + w * z), 2 * (x * z - w * y)};
  const Vector3 up{2 * (x * y - w * z), 1 - 2 * (x * x + z * z), 2 * (y * z + w * x)};
  const Vector3 forward{2 * (x * z + w * y), 2 * (y * z - w * x), 1 - 2 * (x * x + y * y)};
  return {{Vector4(right * scale.x), Vector4(up * scale.y), Vector4(forward * scale.z), Vector4(position, 1)}};
}

Matrix4 Matrix4::Perspective(float fieldOfView, float aspect, float near, float far) {
  const float height = 1 / std::tan(fieldOfView * Radians / 2);
  // Depth reaches -w at near and w at far: with near 1 and far 3 it is 2z - 3, so z = 1 gives -1
  // with w 1, and z = 3 gives 3 with w 3.
  const float depth = far - near;
  return {{{height / aspect, 0, 0, 0},
           {0, height, 0, 0},
           {0, 0, (far + near) / depth, 1},
           {0, 0, -2 * far * near / depth, 0}}};
}

Matrix4 Matrix4::Orthographic(float left, float right, float bottom, float top, float near, float far) {
  const Vector3 size{right - left, top - bottom, far - near};
  return {{{2 / size.x, 0, 0, 0},
           {0, 2 / size.y, 0, 0},
           {0, 0, 2 / size.z, 0},
           {-(right + left) / size.x, -(top + bottom) / size.y, -(far + near) / size.z, 1}}};
}

Matrix4 Matrix4::Inverse() const {
  // The columns' upper three rows as vectors, and the last row apart: all cofactors come from a few cross products.
  const Vector3 a(Columns[0]), b(Columns[1]), c(Columns[2]), d(Columns[3]);
  const float x = Columns[0].w, y = Columns[1].w, z = Columns[2].w, w = Columns[3].w;
  Vector3 s = Cross(a, b), t = Cross(c, d), u = a * y - b * x, v = c * w - d * z;
  const float determinant = Dot(s, v) + Dot(t, u);
  // The reciprocal of anything smaller could overflow to infinity.
  if (std::abs(determinant) < std::numeric_limits<float>::min()) return {{{}, {}, {}, {}}};
  const float scale = 1 / determinant;
  // Each term below holds exactly one of these four, so scaling them here divides the whole
  // inverse by the determinant.
  for (Vector3* each : {&s, &t, &u, &v}) *each *= scale;
  return Matrix4{{Vector4(Cross(b, v) + t * y, -Dot(b, t)), Vector4(Cross(v, a) - t * x, Dot(a, t)),
                  Vector4(Cross(d, u) + s * w, -Dot(d, s)), Vector4(Cross(u, c) - s * z, Dot(c, s))}}
      .Transposed();
}

Matrix4 Matrix4::Transposed() const {
  const auto& [a, b, c, d] = Columns;
  return {{{a.x, b.x, c.x, d.x}, {a.y, b.y, c.y, d.y}, {a.z, b.z, c.z, d.z}, {a.w, b.w, c.w, d.w}}};
}

}  // namespace engine
