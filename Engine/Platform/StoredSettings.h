#pragma once

#include <string>

namespace engine {

// What the game remembers from one start to the next: numbers and texts by key. Reading never fails: a missing key, or
// one that holds another kind of value, gives the default.
class StoredSettings {
 public:
  static int GetInt(const std::string& key, int byDefault = 0);
  static float GetFloat(const std::string& key, float byDefault = 0);  // reads whole numbers as well
  static std::string GetText(const std::string& key, const std::string& byDefault = {});
  static void SetInt(const std::string& key, int value);
  static void SetFloat(const std::string& key, float value);
  static void SetText(const std::string& key, const std::string& value);  // UTF-8; may be empty

  static bool Has(const std::string& key);
  static void Delete(const std::string& key);

  // A sum that stops at the ends of what can be stored: a player's balance may be as large as it gets.
  static int Sum(int a, int b);

  // Writes the file if anything changed since. From then on neither a killed program nor a power cut loses it.
  static void Flush();

  // ----------------------------------------------------------------------------------- for the main loop and for tests

  // Takes the settings from this file and writes them there; it may be missing. Broken contents are logged and set
  // aside. Without a file the settings live in memory, until the world is reset.
  static void Open(const std::string& file);
};

}  // namespace engine
