/*
 * Hands log entries to the console at the fitting level. The overloads with options first append
 * the place of the call to the text and then go on to the plain ones. Both forms of Message() do
 * nothing when NDEBUG is defined, while the others write in every build.
 */
#include "foundation/Log.h"

#include "engine/Console.h"
#include "engine/TypeName.h"
#include "foundation/Engine.h"

namespace mirrowen {
namespace {

std::string withCaller(std::string_view text, LogOptions options, const CodePlace& caller) {
  // Each option is one bit. Filename | MethodName is 1 | 4 = 5, and 5 & 2 is 0, so the line number
  // is left out; All has every bit set.
  const auto wants = [&](LogOptions option) { return (int32_t(options) & int32_t(option)) != 0; };
  std::string entry(text);
  if (wants(LogOptions::Filename)) entry.append("\nFile:").append(caller.file).append("  ||  ");
  if (wants(LogOptions::LineNumber)) entry += "Line:" + std::to_string(caller.line) + "  ||  ";
  if (wants(LogOptions::MethodName)) entry.append("Method:").append(caller.function);
  return entry;
}

}  // namespace

void Log::Message([[maybe_unused]] std::string_view text, [[maybe_unused]] const Object* context) {
#ifndef NDEBUG
  Console::write(ConsoleLevel::Log, text, context);
#endif
}

void Log::Message([[maybe_unused]] std::string_view text,
                  [[maybe_unused]] LogOptions options,
                  [[maybe_unused]] const Object* context,
                  [[maybe_unused]] CodePlace caller) {
#ifndef NDEBUG
  // The text is put together inside the condition as well, so a release build doesn't pay for it.
  Message(withCaller(text, options, caller), context);
#endif
}

void Log::MessageRelease(std::string_view text, const Object* context) {
  Console::write(ConsoleLevel::Log, text, context);
}

void Log::MessageReleaseWithStackTrace(std::string_view text, const Object* context) {
  Console::write(ConsoleLevel::Log, text, context, Console::StackTrace::Yes);
}

void Log::MessageReleaseWithStackTrace(std::string_view text,
                                       LogOptions options,
                                       const Object* context,
                                       CodePlace caller) {
  // The caller comes as a parameter because current() is evaluated where the default is used;
  // called in here, it would name this function.
  MessageReleaseWithStackTrace(withCaller(text, options, caller), context);
}

void Log::Warning(std::string_view text, const Object* context) {
  Console::write(ConsoleLevel::Warning, text, context);
}

void Log::Error(std::string_view text, const Object* context) { Console::error(text, context); }

void Log::Error(std::string_view text, LogOptions options, const Object* context, CodePlace caller) {
  Error(withCaller(text, options, caller), context);
}

void Log::Exception(const std::exception& exception) { Exception({}, exception); }

void Log::Exception(std::string_view text, const std::exception& exception, const Object* context) {
  std::string entry(text);
  // The type and message of the exception get a line of their own, but without a text there is no
  // empty line before them.
  if (!entry.empty()) entry += '\n';
  Console::error(entry + typeName(typeid(exception)) + ": " + exception.what(), context);
}

}  // namespace mirrowen
