#pragma once

#include <string>
#include <type_traits>

#include "Engine/Platform/StoredSettings.h"

// Remembers a number, a switch (as 1 or 0) or a text from one run of the game to the next. Written at once: whoever
// closes the game the hard way loses nothing.
template <class T>
void Store(const std::string& key, const T& value) {
  if constexpr (std::is_floating_point_v<T>) {
    engine::StoredSettings::SetFloat(key, value);
  } else if constexpr (std::is_integral_v<T>) {
    engine::StoredSettings::SetInt(key, static_cast<int>(value));
  } else {
    engine::StoredSettings::SetText(key, value);
  }
  engine::StoredSettings::Flush();
}

// Texts by key, for whoever wants to see in the log what was loaded.
struct SaveLoadManager {
  static constexpr const char* LANGUAGE_KEY = "language";
  static void Save(const std::string& key, const std::string& value) { Store(key, value); }
  static bool Load(const std::string& key, std::string& value);  // false, and an empty text, if there is none
};
