#pragma once

// The names of an enumeration's values, without listing them a second time. They serve content and log lines.
// Values from -1 to 127 are found.

#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

namespace engine {

struct EnumerationNames {
  std::vector<std::pair<std::string_view, int>> entries;
  explicit EnumerationNames(std::string_view compilersList);
  std::string NameOf(int value) const;  // the number itself if it has no name
};

template <class E, E... values>
constexpr std::string_view CompilersNames() {
  return __PRETTY_FUNCTION__;
}
template <class E, int... values>
constexpr std::string_view CompilersNames(std::integer_sequence<int, values...>) {
  return CompilersNames<E, static_cast<E>(values - 1)...>();
}
template <class E>
requires std::is_enum_v<E>
const EnumerationNames& NamesOf() {
  static const EnumerationNames names(CompilersNames<E>(std::make_integer_sequence<int, 129>()));
  return names;
}
template <class E>
requires std::is_enum_v<E> std::string ToText(E value) { return NamesOf<E>().NameOf(static_cast<int>(value)); }

}  // namespace engine
