#pragma once

#include <optional>
#include <string>

#include "Engine/Types/Type.h"

namespace engine {

std::string WriteJson(const void* record, const Type& type);
bool ReadJson(const std::string& text, void* record, const Type& type);

// A record as compact JSON, for games that store more than a number: its FIELDS in their order, which must be numbers,
// truth values and texts.
//
//   StoredSettings::SetText("Rank", ToJson(Rank{2, 1}));   // {"Level":2,"DaysLeft":1}
template <class T>
std::string ToJson(const T& record) {
  return WriteJson(&record, T::Describe());
}

// What is missing or of another kind is as in a new record, and further members don't count. Nothing if the text is no
// JSON object.
template <class T>
std::optional<T> FromJson(const std::string& text) {
  T record;
  if (!ReadJson(text, &record, T::Describe())) return std::nullopt;
  return record;
}

}  // namespace engine
