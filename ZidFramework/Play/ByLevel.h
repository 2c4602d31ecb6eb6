#pragma once

#include <algorithm>
#include <vector>

#include "ZidFramework/Core/ThisLevel.h"

// What changes from level to level, such as a material: each entry serves so many levels, and after the last comes the
// first again. None if the list is empty.
template <class T>
engine::Ref<T> EntryForThisLevel(const std::vector<engine::Ref<T>>& list, int levelsEach = 1) {
  if (list.empty()) return nullptr;
  return list[static_cast<std::size_t>(ThisLevel::GetIndex() / std::max(levelsEach, 1)) % list.size()];
}
