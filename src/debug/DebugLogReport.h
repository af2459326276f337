#pragma once

#include <string>

namespace mirrowen {

// All that the game knows about itself at this moment, as text for whoever mends it.
struct DebugLogReport {
  static std::string CreateFullLog();
  static std::string CreateSection(const std::string& title);
};

}  // namespace mirrowen
