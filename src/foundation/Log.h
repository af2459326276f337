#pragma once

#include <exception>
#include <string_view>

namespace mirrowen {

// Where every part of the game writes what it does and what went wrong. Texts are written as they stand.
// Nobody may log a secret: no tokens, keys, passwords or device ids.
class Log {
 public:
  // A plain line, kept in the builds that players get.
  static void MessageRelease(std::string_view text);
  // The same, with the functions that led here.
  static void MessageReleaseWithStackTrace(std::string_view text);
  // Something could not do its work; the caller carries on.
  static void Error(std::string_view text);
  static void Exception(const std::exception& exception);
  static void Exception(std::string_view text, const std::exception& exception);
};

}  // namespace mirrowen
