#include "ZidFramework/Core/Utilities.h"

#include <numeric>

engine::Vector3 VectorUtilityZid::AngleTOXZVector(float angle) {
  const float radians = angle * engine::Radians;
  return {std::cos(radians), 0, -std::sin(radians)};
}

void ListUtilityZid::FillWithIndices(std::vector<int>& list, int count) {
  list.resize(std::max(count, 0));
  std::iota(list.begin(), list.end(), 0);
}

engine::Vector3 MeetAxisPlane(const engine::Ray& ray, int axis, float at) {
  const float speed = ray.Direction[axis];
  return speed == 0 ? ray.Origin : ray.At((at - ray.Origin[axis]) / speed);
}
