#pragma once

// For designers' lists, which may be shorter than a game would like, or empty.

#include <algorithm>
#include <iterator>
#include <string_view>
#include <vector>

#include "Engine/Math/Random.h"
#include "Engine/Types/Object.h"

template <class List>
bool HasIndex(const List& list, int index) {
  return index >= 0 && index < std::ssize(list);
}

// A null reference, an empty text or the like where the list has no such entry.
template <class T>
T EntryAt(const std::vector<T>& list, int index) {
  return HasIndex(list, index) ? list[index] : T();
}

// By chance; likewise of an empty list.
template <class T>
T AnyOf(const std::vector<T>& list) {
  return list.empty() ? T() : list[engine::Random::Range(0, static_cast<int>(list.size()))];
}

// The last is taken only where it is alone.
template <class T>
T AnyButLastOf(const std::vector<T>& list) {
  return list.empty() ? T() : list[engine::Random::Range(0, std::max(static_cast<int>(list.size()) - 1, 1))];
}

// The first entry of designers' data with this ID; none if there is none.
template <class T>
T* FindByID(const std::vector<engine::Ref<T>>& list, std::string_view id) {
  for (const engine::Ref<T>& entry : list)
    if (entry && entry->ID == id) return entry.Get();
  return nullptr;
}
template <class List>
requires requires(List& list) { list[0].ID; }
auto FindByID(List& list, std::string_view id) -> decltype(&list[0]) {
  for (auto& entry : list)
    if (entry.ID == id) return &entry;
  return nullptr;
}
