#pragma once

#include <concepts>
#include <string>
#include <string_view>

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

}  // namespace mirrowen
