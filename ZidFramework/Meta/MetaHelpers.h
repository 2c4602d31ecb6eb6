#pragma once

// What the services around the game share.

#include <string>
#include <string_view>

#include "Engine/Interface/Label.h"

// Designers fill one of two fields, the plain label or the rich one. The plain one counts, if it is there.
inline void WriteText(const engine::Ref<engine::Label>& plain, const engine::Ref<engine::Label>& rich,
                      const std::string& text) {
  if (const engine::Ref<engine::Label>& label = plain ? plain : rich) label->Text = text;
}

// Without the blanks around it.
inline std::string_view Trimmed(std::string_view text) {
  constexpr std::string_view kBlanks = " \t\r\n\f\v";
  const std::size_t begin = text.find_first_not_of(kBlanks);
  if (begin == std::string_view::npos) return {};
  return text.substr(begin, text.find_last_not_of(kBlanks) - begin + 1);
}
