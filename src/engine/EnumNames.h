#pragma once

#include <array>
#include <cstdint>
#include <string_view>
#include <utility>

namespace engine {

// The names of an enumeration's values from -2 to 125, taken from how the compiler spells them. Content texts
// and logs name values so; a value without a name gives an empty text.
inline constexpr int32_t firstNamedValue = -2, namedValues = 128;

template <class E, E value>
constexpr std::string_view spelledValue() {
  constexpr std::string_view text = __PRETTY_FUNCTION__;
  constexpr size_t from = text.find("value = ") + 8;
  constexpr std::string_view name = text.substr(from, text.find_first_of(";]", from) - from);
  if constexpr (name[0] == '(' || name[0] == '-' || (name[0] >= '0' && name[0] <= '9')) {
    return {};
  } else {
    return name.substr(name.rfind(':') + 1);
  }
}

template <class E, int32_t... i>
constexpr auto enumNameTable(std::integer_sequence<int32_t, i...>) {
  return std::array<std::string_view, sizeof...(i)>{spelledValue<E, E(i + firstNamedValue)>()...};
}

template <class E>
std::string_view enumName(int32_t value) {
  static constexpr auto names = enumNameTable<E>(std::make_integer_sequence<int32_t, namedValues>());
  const int64_t index = int64_t(value) - firstNamedValue;
  return index >= 0 && index < namedValues ? names[size_t(index)] : std::string_view();
}

}  // namespace engine
