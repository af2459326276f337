#include "foundation/Log.h"

#include "engine/Console.h"
#include "engine/TypeName.h"
#include "foundation/Engine.h"

namespace mirrowen {

void Log::Message([[maybe_unused]] std::string_view text, [[maybe_unused]] const Object* context) {
#ifndef NDEBUG
  Console::write(ConsoleLevel::Log, text, context);
#endif
}

void Log::MessageRelease(std::string_view text) { Console::write(ConsoleLevel::Log, text); }

void Log::MessageReleaseWithStackTrace(std::string_view text) {
  Console::write(ConsoleLevel::Log, text, nullptr, Console::StackTrace::Yes);
}

void Log::Warning(std::string_view text, const Object* context) {
  Console::write(ConsoleLevel::Warning, text, context);
}

void Log::Error(std::string_view text, const Object* context) { Console::error(text, context); }

void Log::Exception(const std::exception& exception) { Exception({}, exception); }

void Log::Exception(std::string_view text, const std::exception& exception) {
  std::string entry(text);
  if (!entry.empty()) entry += '\n';
  Console::error(entry + typeName(typeid(exception)) + ": " + exception.what());
}

}  // namespace mirrowen
