#pragma once

#include <exception>
#include <string_view>

#include "foundation/Engine.h"

namespace mirrowen {

// Where every part of the game writes what it does and what went wrong. Texts are written as they stand.
// Nobody may log a secret: no tokens, keys, passwords or device ids. The object that an entry is about may
// be given with it.
class Log {
 public:
  // For developers.
  static void Message(std::string_view text, const Object* context = nullptr);
  // A plain line that support may need, too.
  static void MessageRelease(std::string_view text);
  // The same, with the functions that led here.
  static void MessageReleaseWithStackTrace(std::string_view text);
  // Odd, but the game does what it should.
  static void Warning(std::string_view text, const Object* context = nullptr);
  // Something could not do its work; the caller carries on.
  static void Error(std::string_view text, const Object* context = nullptr);
  static void Exception(const std::exception& exception);
  static void Exception(std::string_view text, const std::exception& exception);
};

}  // namespace mirrowen
