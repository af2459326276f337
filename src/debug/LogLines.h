#pragma once

#include <concepts>
#include <string>
#include <string_view>

#include "engine/EnumNames.h"
#include "engine/TimeText.h"
#include "foundation/Injection.h"

namespace mirrowen {

// A text for people who look for what went wrong, line by line:
//
//   out.add("-- ", name, ": ", isOn);
class LogLines {
 public:
  template <class... T>
  void add(const T&... parts) {
    (put(parts), ...);
    text += '\n';
  }

  std::string text;

 private:
  template <class T>
  void put(const T& part) {
    if constexpr (std::same_as<T, bool>) {
      text += part ? "True" : "False";
    } else if constexpr (std::same_as<T, DateTime>) {
      text += toIsoText(part);
    } else if constexpr (std::same_as<T, TimeSpan>) {
      text += toClockText(part);
    } else if constexpr (std::integral<T> || std::floating_point<T>) {
      text += std::to_string(part);
    } else {
      text += std::string_view(part);
    }
  }
};

// The name of a flag that is this bit, counted from the lowest. Empty for a bit that means nothing.
template <class E>
std::string_view bitName(int32_t bit) {
  return [bit]<int32_t... i>(std::integer_sequence<int32_t, i...>) {
    return spelledValue(spelledValues<E, E(1 << i)...>(), bit);
  }
  (std::make_integer_sequence<int32_t, 31>());
}

}  // namespace mirrowen
