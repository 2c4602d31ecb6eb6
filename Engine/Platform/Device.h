#pragma once

#include <string>

namespace engine {

enum class Language {
  Unknown,
  Arabic,
  Bulgarian,
  Chinese,
  Czech,
  Danish,
  Dutch,
  English,
  Finnish,
  French,
  German,
  Greek,
  Hebrew,
  Hindi,
  Hungarian,
  Indonesian,
  Italian,
  Japanese,
  Korean,
  Norwegian,
  Polish,
  Portuguese,
  Romanian,
  Russian,
  Spanish,
  Swedish,
  Thai,
  TraditionalChinese,
  Turkish,
  Ukrainian,
  Vietnamese,
};

// The machine that the game runs on. Tests without a window begin on an English desktop and may say otherwise.
class Device {
 public:
  static const std::string& GetLocale();  // "en-US"
  static Language GetLanguage();          // by the locale
  static void SetLocale(const std::string& locale);

  static bool IsAndroid();
  static void SetAndroid(bool isAndroid);
};

// Ends the program after this frame, as if the player had closed it: with the quitting calls.
void QuitProgram();
bool IsProgramOver();  // asked by the main loop

}  // namespace engine
