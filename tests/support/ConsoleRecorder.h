#pragma once

#include <string>
#include <vector>

#include "engine/Console.h"

namespace engine {

// Notes what the console is told while it lives, for tests that expect a message.
class ConsoleRecorder : public Object {
 public:
  ConsoleRecorder() {
    Console::written().add(*this, [this](const ConsoleEntry& entry) {
      (entry.level == ConsoleLevel::Error ? errors : messages).emplace_back(entry.text);
    });
  }

  std::vector<std::string> errors;
  std::vector<std::string> messages;  // warnings too
};

}  // namespace engine
