#pragma once

#include <string>

#include "ZidFramework/Meta/LocalizationRuntimeManager.h"

// For a designer's text that may be a key of words: its words in the player's language, or else the text as it is.
inline std::string Translated(const std::string& text) {
  const engine::Ref<LocalizationRuntimeManager> words = LocalizationRuntimeManager::Instance.GetStored();
  const bool isKey =
      words && words->CurrentLanugageIndex >= 0 && words->Data[words->CurrentLanugageIndex].contains(text);
  return isKey ? words->GetCurrentLanguageValueForKey(text, words) : text;
}

// For a view that shows such words: it shows them again whenever the player chooses another language.
template <class View>
void FollowLanguage(View* view, void (View::*show)()) {
  if (const engine::Ref<LocalizationRuntimeManager> words = LocalizationRuntimeManager::Instance.GetStored())
    words->OnLanguageChanged.AddListener({view, [=](int, int) { (view->*show)(); }});
}
