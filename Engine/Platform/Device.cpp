/*
 * Holds what is known of the machine and whether the program is to end, in one object shared by
 * all functions here, and works out the user's language from the locale. The locale is en-US until
 * SetLocale is called, and GetLanguage reads it anew on each call.
 */
#include "Engine/Platform/Device.h"

#include <string_view>

#include "Engine/Scene/Scene.h"

namespace engine {
namespace {

struct Machine {
  std::string locale = "en-US";
#ifdef __ANDROID__
  // The build decides this at first; SetAndroid can override it.
  bool isAndroid = true;
#else
  bool isAndroid = false;
#endif
  bool isProgramOver = false;
};
PerRun<Machine> machine;

constexpr std::pair<std::string_view, Language> kLanguages[] = {
    {"ar", Language::Arabic},    {"bg", Language::Bulgarian},  {"cs", Language::Czech},
    {"da", Language::Danish},    {"de", Language::German},     {"el", Language::Greek},
    {"en", Language::English},   {"es", Language::Spanish},    {"fi", Language::Finnish},
    {"fr", Language::French},    {"he", Language::Hebrew},     {"hi", Language::Hindi},
    {"hu", Language::Hungarian}, {"id", Language::Indonesian}, {"it", Language::Italian},
    {"ja", Language::Japanese},  {"ko", Language::Korean},     {"nb", Language::Norwegian},
    {"nl", Language::Dutch},     {"nn", Language::Norwegian},  {"no", Language::Norwegian},
    {"pl", Language::Polish},    {"pt", Language::Portuguese}, {"ro", Language::Romanian},
    {"ru", Language::Russian},   {"sv", Language::Swedish},    {"th", Language::Thai},
    {"tr", Language::Turkish},   {"uk", Language::Ukrainian},  {"vi", Language::Vietnamese},
};

}  // namespace

const std::string& Device::GetLocale() { return machine->locale; }
void Device::SetLocale(const std::string& locale) { machine->locale = locale; }
bool Device::IsAndroid() { return machine->isAndroid; }
void Device::SetAndroid(bool isAndroid) { machine->isAndroid = isAndroid; }

// Ends nothing by itself: it sets a flag that IsProgramOver reports.
void QuitProgram() { machine->isProgramOver = true; }
bool IsProgramOver() { return machine->isProgramOver; }

Language Device::GetLanguage() {
  const std::string_view locale = machine->locale;
  // Takes what stands before the first separator, so pt_BR.UTF-8 gives pt; without a separator it
  // is the whole locale. Case counts.
  const std::string_view language = locale.substr(0, locale.find_first_of("-_."));
  if (language == "zh") {
    // Script or region decides: zh_TW and zh-Hant are traditional, zh and zh-CN are not.
    for (const char* traditional : {"Hant", "TW", "HK", "MO"})
      if (locale.find(traditional) != std::string_view::npos) return Language::TraditionalChinese;
    return Language::Chinese;
  }
  for (const auto& [code, known] : kLanguages)
    if (code == language) return known;
  return Language::Unknown;
}

}  // namespace engine
