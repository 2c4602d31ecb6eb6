/*
 * Turns angles into directions, draws and lists indices, and finds where a ray meets an axis
 * plane.
 */
#include "ZidFramework/Core/Utilities.h"

#include <numeric>
#include <stdexcept>

using namespace engine;

Vector3 VectorUtilityZid::AngleTOXZVector(float angle) {
  const float radians = angle * Radians;
  return {std::cos(radians), 0, -std::sin(radians)};
}

int ListUtilityZid::DrawIndex(std::size_t count) {
  if (count == 0) throw std::out_of_range("there is nothing to draw from, the list is empty");
  return Random::Range(0, static_cast<int>(count));
}

void ListUtilityZid::FillWithIndices(std::vector<int>& list, int count) {
  list.resize(std::max(count, 0));
  std::iota(list.begin(), list.end(), 0);
}

Vector3 MeetAxisPlane(const Ray& ray, int axis, float at) {
  const float speed = ray.Direction[axis];
  // From x 2 at speed 0.5, the plane at 5 lies (5 - 2) / 0.5 = 6 along the ray.
  return speed == 0 ? ray.Origin : ray.At((at - ray.Origin[axis]) / speed);
}
