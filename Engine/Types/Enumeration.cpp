/*
 * Cuts the compiler's text for a run of enumeration values into pairs of name and number, which
 * lookups then search in turn.
 */
#include "Engine/Types/Enumeration.h"

namespace engine {

// The compiler writes "... = {Color::Red, (Color)1, Color::Blue}": what stands in brackets has no name.
EnumerationNames::EnumerationNames(std::string_view list) {
  list = list.substr(list.rfind('{') + 1);
  // Must match the header's sequence, which begins at -1: in "{(Color)-1, Color::Red}" Red gets 0.
  int value = -1;
  while (!list.empty()) {
    const std::size_t end = list.find_first_of(",}");
    std::string_view item = list.substr(0, end);
    if (!item.empty() && item.find('(') == std::string_view::npos) {
      if (const std::size_t colon = item.rfind(':'); colon != std::string_view::npos) item.remove_prefix(colon + 1);
      while (item.front() == ' ') item.remove_prefix(1);
      // Stores a view, not a copy, so the text passed in must outlive the entries.
      entries.emplace_back(item, value);
    }
    ++value;
    if (end == std::string_view::npos || list[end] == '}') break;
    list.remove_prefix(end + 1);
  }
}

std::string EnumerationNames::NameOf(int value) const {
  for (const auto& [name, number] : entries)
    if (number == value) return std::string(name);
  return std::to_string(value);
}

}  // namespace engine
