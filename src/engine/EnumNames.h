#pragma once

#include <cstdint>
#include <optional>
#include <string_view>
#include <utility>

namespace engine {

// The names of an enumeration's values from -2 to 125, taken from how the compiler spells them. Content texts
// and logs name values so; a value without a name gives an empty text.
inline constexpr int32_t firstNamedValue = -2, namedValues = 128;

// Takes one value out of a list as "{Mood::Calm, (Mood)2}".
std::string_view spelledValue(std::string_view list, int32_t index);

// Spelled all at once: a compiler is quicker with one long text than with a function for each value.
template <class E, E... values>
std::string_view spelledValues() {
  return __PRETTY_FUNCTION__;
}

template <class E, int32_t... i>
std::string_view spelledValues(std::integer_sequence<int32_t, i...>) {
  return spelledValues<E, E(i + firstNamedValue)...>();
}

template <class E>
std::string_view enumName(int32_t value) {
  return spelledValue(spelledValues<E>(std::make_integer_sequence<int32_t, namedValues>()),
                      value - firstNamedValue);
}

// The other way round, for any enumeration: `names` is its enumName<E>.
std::optional<int32_t> enumValue(std::string_view (*names)(int32_t value), std::string_view name);

}  // namespace engine
