#pragma once

// Who was touched, who is near, who is the one.

#include <algorithm>
#include <string_view>
#include <vector>

#include "Engine/Physics/Collision.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Scene/Singleton.h"

// The T that a collider belongs to: on its object, else on the nearest parent that has one. None of no collider.
template <class T>
engine::Ref<T> OwnerOf(const engine::Collider& collider) {
  return collider.FindInParents<T>();
}
template <class T>
engine::Ref<T> OwnerOf(const engine::Ref<engine::Collider>& collider) {
  return collider ? collider->FindInParents<T>() : nullptr;
}
template <class T>
engine::Ref<T> OwnerOf(const engine::Collision& collision) {
  return OwnerOf<T>(collision.Collider);
}
template <class T>
engine::Ref<T> OwnerOf(const engine::Hit& hit) {
  return OwnerOf<T>(hit.Collider);
}

// Each once, however many of the colliders or hits are its own: OwnersOf<Enemy>(Physics::OverlapSphere(here, 3))
template <class T, class Contacts>
std::vector<engine::Ref<T>> OwnersOf(const Contacts& contacts) {
  std::vector<engine::Ref<T>> owners;
  for (const auto& contact : contacts)
    if (const engine::Ref<T> owner = OwnerOf<T>(contact); owner && std::ranges::find(owners, owner) == owners.end())
      owners.push_back(owner);
  return owners;
}

// The candidate with the lowest measure below the limit, the first of equals; none if there is none. Destroyed ones are
// passed over, and so are those that measure engine::Infinity.
template <class T, class Measure>
engine::Ref<T> LeastOf(const std::vector<engine::Ref<T>>& candidates, Measure measure, float limit = engine::Infinity) {
  T* least = nullptr;
  for (const engine::Ref<T>& candidate : candidates) {
    if (!candidate) continue;
    if (const float value = measure(*candidate); value < limit) {
      limit = value;
      least = candidate.Get();
    }
  }
  return least;
}

// Of objects or components, by their transforms; only those nearer than the range.
template <class T>
engine::Ref<T> NearestOf(const std::vector<engine::Ref<T>>& candidates, const engine::Vector3& point,
                         float range = engine::Infinity) {
  const auto squaredDistance = [&](T& one) { return (one.GetTransform().GetPosition() - point).SquaredLength(); };
  return LeastOf(candidates, squaredDistance, range * range);
}

// The singleton of which the first stays: `if (!BecomeInstance(Instance, this)) return;` in OnCreated destroys the
// object of a later one. One that is switched off, as that of a level that has just ended, gives way.
template <class T>
bool BecomeInstance(engine::Singleton<T>& instance, std::type_identity_t<T>* self) {
  if (const engine::Ref<T> first = instance.GetStored(); first && first != self && first->IsOnActiveObject()) {
    engine::Destroy(&self->GetObject());
    return false;
  }
  instance = self;
  return true;
}

// For names and cells that tell their kind by one character; 0 where there is none.
inline char CharacterAt(std::string_view text, int index) {
  return index >= 0 && index < std::ssize(text) ? text[index] : '\0';
}
