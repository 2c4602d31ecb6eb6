#pragma once

#include <limits>
#include <utility>
#include <vector>

#include "Engine/Math/Geometry.h"
#include "Engine/Math/Random.h"
#include "Engine/Math/Vector.h"
#include "Engine/Platform/Log.h"
#include "Engine/Scene/Layers.h"
#include "Engine/Scene/Scene.h"
#include "ZidFramework/Core/Lists.h"

namespace VectorUtilityZid {

inline engine::Vector3 ToVector3XZ(const engine::Vector2Int& v) { return engine::Vector3(v.x, 0, v.y); }
inline engine::Vector2 ToVector2(const engine::Vector2Int& v) { return engine::Vector2(v.x, v.y); }

// A two-component vector serves as a range from x to y.
inline int Random(const engine::Vector2Int& v, bool isEndRangeInclusive = false) {
  const bool hasNext = v.y < std::numeric_limits<int>::max();
  return engine::Random::Range(v.x, v.y + (isEndRangeInclusive && hasNext));
}
inline float Random(const engine::Vector2& v) { return engine::Random::Range(v.x, v.y); }
inline float Lerp(const engine::Vector2& v, float t) { return engine::Lerp(v.x, v.y, t); }
inline float InverseLerp(const engine::Vector2& v, float t) { return engine::InverseLerp(v.x, v.y, t); }

// 0 degrees points right, 90 points back.
engine::Vector3 AngleTOXZVector(float angle);

}  // namespace VectorUtilityZid

namespace RandomUtilityZid {

inline bool RandomBoolean() { return engine::Random::Value() < 0.5f; }
inline int RandomSign() { return engine::Random::Value() < 0.5f ? -1 : 1; }
inline int RandomExclusiveFromZeroToMe(int i) { return engine::Random::Range(0, i); }
inline int RandomInclusiveFromZeroToMe(int i) { return engine::Random::Range(0, i + 1); }
inline int RandomExclusiveFromMeTo(int i, int other) { return engine::Random::Range(i, other); }
inline int RandomInclusiveFromMeTo(int i, int other) { return engine::Random::Range(i, other + 1); }
inline float RandomAngleDegrees() { return engine::Random::Range(0.f, 360.f); }
inline float RandomAngleRadians() { return RandomAngleDegrees() * engine::Radians; }

}  // namespace RandomUtilityZid

namespace ListUtilityZid {

inline engine::Ref<engine::SceneObject> ObjectOf(engine::SceneObject& object) { return &object; }
inline engine::Ref<engine::SceneObject> ObjectOf(engine::Component& component) { return &component.GetObject(); }

template <class T>
void Shuffle(std::vector<T>& list) {
  const int count = static_cast<int>(list.size());
  for (int i = 0; i < count - 1; ++i) {
    const int other = engine::Random::Range(i, count);
    if (other != i) std::swap(list[i], list[other]);
  }
}
int DrawIndex(std::size_t count);  // of a list with so many; throws where there is none
template <class T>
const T& GetAtRandomIndex(const std::vector<T>& list) {
  return list[DrawIndex(list.size())];
}
template <class T>
T RemoveAtRandomIndexAndReturn(std::vector<T>& list) {
  const int index = DrawIndex(list.size());
  T removed = std::move(list[index]);
  list.erase(list.begin() + index);
  return removed;
}
template <class T>
void RemoveAtRandomIndex(std::vector<T>& list) {
  if (list.empty()) return engine::LogError("There is nothing to remove, the list is empty");
  RemoveAtRandomIndexAndReturn(list);
}
// Takes out so many by chance that `count` remain, in their order.
template <class T>
void SubsampleToCount(std::vector<T>& list, int count) {
  while (static_cast<int>(list.size()) > std::max(count, 0)) RemoveAtRandomIndex(list);
}
template <class T>
std::vector<T> SubsampleToCountToNewList(std::vector<T> list, int count) {
  SubsampleToCount(list, count);
  return list;
}
void FillWithIndices(std::vector<int>& list, int count);  // 0, 1, ..., count - 1
// The scene objects of those that still exist, objects or components; the list is empty then.
template <class T>
void DestroyObjects(std::vector<engine::Ref<T>>& list) {
  for (const engine::Ref<T>& item : std::exchange(list, {}))
    if (item) engine::Destroy(ObjectOf(*item));
}
template <class T>
void DestroyObjectsImmediate(std::vector<engine::Ref<T>>& list) {
  for (const engine::Ref<T>& item : std::exchange(list, {}))
    if (item) engine::DestroyNow(ObjectOf(*item));
}

}  // namespace ListUtilityZid

// Draws indices by chance, none twice before all were drawn.
class ShuffleBag {
 public:
  int Draw(int count) {  // of a list of 1 or more
    if (_left.empty()) ListUtilityZid::FillWithIndices(_left, count);
    return ListUtilityZid::RemoveAtRandomIndexAndReturn(_left);
  }
  void Clear() { _left.clear(); }  // the list has changed

 private:
  std::vector<int> _left;
};

namespace MonoUtilityZid {

template <class T>
engine::Ref<T> GetOrAddComponent(const engine::Ref<engine::SceneObject>& object) {
  return object->FindOrAdd<T>();
}
template <class T>
engine::Ref<T> GetOrAddComponent(const engine::Component& component) {
  return component.GetObject().FindOrAdd<T>();
}
// The first in any of the objects or below them, inactive ones too.
template <class T>
engine::Ref<T> FindComponentInObjects(const std::vector<engine::Ref<engine::SceneObject>>& objects) {
  for (const auto& object : objects)
    if (engine::Ref<T> found = object->FindInChildren<T>(true)) return found;
  return nullptr;
}

}  // namespace MonoUtilityZid

namespace PhysicsUtilityZid {

inline bool IsInLayerMask(const engine::SceneObject& go, engine::LayerMask mask) { return mask.Has(go.Layer); }
inline bool ContainsObjectLayer(engine::LayerMask mask, const engine::SceneObject& go) { return mask.Has(go.Layer); }

}  // namespace PhysicsUtilityZid

// Whether designers' data has an entry of this number; if not, the log names who asked for it.
template <class T>
bool HasEntry(const std::vector<T>& list, int index, const engine::Object& asker) {
  if (HasIndex(list, index)) return true;
  engine::Log(engine::LogLevel::Error, engine::Join("Invalid index ", index, " with list count ", list.size()), &asker);
  return false;
}

// Where the line of a ray meets the plane on which one coordinate (0: x, 1: y, 2: z) has this value, be it behind the
// ray's start. A ray alongside the plane gives its start.
engine::Vector3 MeetAxisPlane(const engine::Ray& ray, int axis, float at = 0);

// The first vector on the axes that are named, the second on the others: what follows, keeps or freezes some axes only.
inline engine::Vector3 MixAxes(bool x, bool y, bool z, const engine::Vector3& named, const engine::Vector3& others) {
  return {x ? named.x : others.x, y ? named.y : others.y, z ? named.z : others.z};
}
