#pragma once

#include <cstdint>
#include <exception>
#include <string_view>

#include "foundation/Engine.h"

namespace mirrowen {

// What an entry tells of the place that wrote it.
enum class LogOptions : int32_t { None = 0, Filename = 1, LineNumber = 2, MethodName = 4, All = 65535 };
constexpr LogOptions operator|(LogOptions a, LogOptions b) { return LogOptions(int32_t(a) | int32_t(b)); }

// Where a call stands in the code, for a last parameter that has current() as its default. Not every compiler
// we use has std::source_location.
struct CodePlace {
  const char* file;
  int32_t line;
  const char* function;

  static constexpr CodePlace current(const char* file = __builtin_FILE(),
                                     int32_t line = __builtin_LINE(),
                                     const char* function = __builtin_FUNCTION()) {
    return {file, line, function};
  }
};

// Where every part of the game writes what it does and what went wrong. Texts are written as they stand.
// Nobody may log a secret: no tokens, keys, passwords or device ids. The object that an entry is about may
// be given with it.
class Log {
 public:
  // For developers.
  static void Message(std::string_view text, const Object* context = nullptr);
  static void Message(std::string_view text,
                      LogOptions options,
                      const Object* context = nullptr,
                      CodePlace caller = CodePlace::current());
  // A plain line that support may need, too.
  static void MessageRelease(std::string_view text, const Object* context = nullptr);
  // The same, with the functions that led here.
  static void MessageReleaseWithStackTrace(std::string_view text, const Object* context = nullptr);
  static void MessageReleaseWithStackTrace(std::string_view text,
                                           LogOptions options,
                                           const Object* context = nullptr,
                                           CodePlace caller = CodePlace::current());
  // Odd, but the game does what it should.
  static void Warning(std::string_view text, const Object* context = nullptr);
  // Something could not do its work; the caller carries on.
  static void Error(std::string_view text, const Object* context = nullptr);
  static void Error(std::string_view text,
                    LogOptions options,
                    const Object* context = nullptr,
                    CodePlace caller = CodePlace::current());
  static void Exception(const std::exception& exception);
  static void Exception(std::string_view text,
                        const std::exception& exception,
                        const Object* context = nullptr);
};

}  // namespace mirrowen
