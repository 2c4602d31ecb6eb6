#pragma once

#include <optional>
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

// A number, a switch or a text that its owner keeps from one run of the game to the next:
//
//   StoredValue<int> MaxScore{"PPKey_MaxScore"};
//
// It is read when it is first asked for, not when its owner is created: whoever comes earlier than that doesn't miss
// what the player has, nor write over it. What is assigned is stored at once.
template <class T>
class StoredValue {
 public:
  explicit StoredValue(std::string key, T byDefault = {}) : _key(std::move(key)), _default(std::move(byDefault)) {}

  operator const T&() const {
    if (!_value) _value = Read();
    return *_value;
  }
  void operator=(const T& value) {
    _value = value;
    Save();
  }

  void Load() { _value = Read(); }  // anew
  void Save() const { Store<T>(_key, *this); }

 private:
  T Read() const {
    if constexpr (std::is_same_v<T, bool>) {
      return engine::StoredSettings::GetInt(_key, _default) == 1;
    } else if constexpr (std::is_floating_point_v<T>) {
      return engine::StoredSettings::GetFloat(_key, _default);
    } else if constexpr (std::is_integral_v<T>) {
      return engine::StoredSettings::GetInt(_key, _default);
    } else {
      return engine::StoredSettings::GetText(_key, _default);
    }
  }

  std::string _key;
  T _default;
  mutable std::optional<T> _value;
};

// Texts by key, for whoever wants to see in the log what was loaded.
struct SaveLoadManager {
  static constexpr const char* LANGUAGE_KEY = "language";
  static void Save(const std::string& key, const std::string& value) { Store(key, value); }
  static bool Load(const std::string& key, std::string& value);  // false, and an empty text, if there is none
};
