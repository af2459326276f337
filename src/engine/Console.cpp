/*
 * Prints entries to the standard error stream and passes those of the main thread on to listeners.
 * An exception takes the same path: it is turned into a text with its type's name and written as
 * an error with a stack trace.
 */
#include "engine/Console.h"

#include <execinfo.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <thread>

#include "engine/TypeName.h"

namespace engine {

static const std::thread::id mainThread = std::this_thread::get_id();
static bool printingMainThread = true;

// "program(_ZN6engine5World8runFrameENS_8TimeSpanE+0x1f) [0x55d0]" reads
// "engine::World::runFrame(engine::TimeSpan)".
static std::string readableCall(const char* symbol) {
  // A call without a name, as in "program(+0x1f) [0x55d0]", is given back unchanged.
  const std::string_view text = symbol;
  const size_t open = text.find('('), plus = text.find('+', open);
  if (open == text.npos || plus == text.npos || plus == open + 1) return symbol;
  return demangled(std::string(text.substr(open + 1, plus - open - 1)).c_str());
}

static std::string stackTraceText() {
  void* calls[64];
  const int count = backtrace(calls, 64);
  char** symbols = backtrace_symbols(calls, count);
  std::string text;
  // The first two calls are this function and the console's own.
  for (int i = 2; symbols && i < count; ++i) text += readableCall(symbols[i]) + '\n';
  // backtrace_symbols allocates the array and its texts as one block, so one free releases both.
  std::free(symbols);
  return text;
}

Event<const ConsoleEntry&>& Console::written() {
  // Never deleted, so entries written while static objects are being destroyed still find it.
  static auto* written = new Event<const ConsoleEntry&>;
  return *written;
}

void Console::setPrinting(bool printing) { printingMainThread = printing; }

void Console::write(ConsoleLevel level, std::string_view text, const Object* context, StackTrace stackTrace) {
  const bool onMainThread = std::this_thread::get_id() == mainThread;
  // Who starts the game from a terminal is told what is wrong; a file gets everything.
  static const bool isTerminal = isatty(STDERR_FILENO);
  if ((printingMainThread || !onMainThread) && (level != ConsoleLevel::Log || !isTerminal)) {
    static constexpr const char* prefixes[] = {"", "warning: ", "error: "};
    std::fprintf(stderr, "%s%.*s\n", prefixes[int(level)], int(text.size()), text.data());
  }

  static bool raising = false;
  // Workers leave before they touch raising, which has no lock. The trace is made after this, so
  // it costs nothing when nobody listens.
  if (!onMainThread || raising || written().empty()) return;
  const std::string calls = stackTrace == StackTrace::Yes ? stackTraceText() : std::string();
  // The destructor resets the flag even when a listener throws; otherwise no later entry would be
  // heard.
  struct Raising {
    Raising() { raising = true; }
    ~Raising() { raising = false; }
  } now;
  written().raise({level, text, context, calls});
}

void reportError() { Console::error(std::current_exception()); }

// Needs an exception that isn't null. The trace shows where this is called, not where the
// exception was thrown.
void Console::error(const std::exception_ptr& exception, const Object* context) {
  try {
    std::rethrow_exception(exception);
  } catch (const std::exception& e) {
    error(typeName(typeid(e)) + ": " + e.what(), context);
  } catch (...) {
    error("an exception of unknown type", context);
  }
}

}  // namespace engine
