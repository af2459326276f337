#pragma once

#include <cstdint>
#include <exception>
#include <string>
#include <string_view>

#include "engine/Event.h"

namespace engine {

enum class ConsoleLevel : uint8_t { Log, Warning, Error };

struct ConsoleEntry {
  ConsoleLevel level;
  std::string_view text;
  // What the entry is about, or null.
  const Object* context;
  // One call a line, innermost first; empty where the writer wanted none.
  std::string_view stackTrace;
};

// Where the program tells what goes on: each entry is a line on the standard error stream, and is heard by
// crash reports and the debug screens. Workers may write too; their entries are only printed.
class Console {
 public:
  enum class StackTrace : bool { No, Yes };

  static void write(ConsoleLevel level,
                    std::string_view text,
                    const Object* context = nullptr,
                    StackTrace stackTrace = StackTrace::No);
  static void error(std::string_view text, const Object* context = nullptr) {
    write(ConsoleLevel::Error, text, context, StackTrace::Yes);
  }
  // An error that nobody caught.
  static void error(const std::exception_ptr& exception, const Object* context = nullptr);
  // Calls what the game does in a frame: an error there is written, and the frame goes on.
  template <class F>
  static void guard(F function, const Object* context = nullptr) {
    try {
      function();
    } catch (...) {
      error(std::current_exception(), context);
    }
  }

  // Without it, only the listeners hear what the main thread writes.
  static void setPrinting(bool printing);

  // What listeners write themselves is printed and not heard again.
  static Event<const ConsoleEntry&>& written();
};

}  // namespace engine
