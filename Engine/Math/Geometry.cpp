/*
 * Builds planes, intersects rays with planes and boxes, and refits an upright box after a
 * transform. Both ray tests measure in multiples of the ray direction's length and return nothing
 * on a miss.
 */
#include "Engine/Math/Geometry.h"

#include "Engine/Math/Matrix.h"

namespace engine {

Plane::Plane(const Vector3& normal, const Vector3& point)
    : Normal(normal.Normalized()), Distance(-Dot(Normal, point)) {}

// The sides are brought to length 1 first, so that small triangles have a plane too.
Plane::Plane(const Vector3& a, const Vector3& b, const Vector3& c)
    : Plane(Cross((b - a).Normalized(), (c - a).Normalized()), a) {}

std::optional<float> Plane::Raycast(const Ray& ray) const {
  const float approach = Dot(Normal, ray.Direction);
  if (std::abs(approach) < 1e-6f) return {};
  const float distance = -DistanceTo(ray.Origin) / approach;
  if (distance < 0) return {};
  return distance;
}

std::optional<float> Bounds::Raycast(const Ray& ray) const {
  const Vector3 min = Min(), max = Max();
  // Starting at 0 cuts off what lies behind the origin.
  float enter = 0, leave = Infinity;
  for (int axis = 0; axis < 3; ++axis) {
    const float origin = ray.Origin[axis], direction = ray.Direction[axis];
    // Dividing by 0 would give NaN for an origin exactly on a side.
    if (direction == 0) {
      if (origin < min[axis] || origin > max[axis]) return {};
      continue;
    }
    const float toMin = (min[axis] - origin) / direction, toMax = (max[axis] - origin) / direction;
    enter = std::max(enter, std::min(toMin, toMax));
    leave = std::min(leave, std::max(toMin, toMax));
  }
  if (enter > leave) return {};
  return enter;
}

Bounds Bounds::Transformed(const Matrix4& matrix) const {
  Vector3 extents;
  for (int row = 0; row < 3; ++row) {
    // Absolute values add up the farthest corner's reach: extents 1, 1, 1 turned 45 degrees about
    // y give about 1.41 on x and z.
    for (int column = 0; column < 3; ++column) extents[row] += std::abs(matrix(row, column)) * Extents[column];
  }
  return {matrix.TransformPoint(Center), extents};
}

}  // namespace engine
