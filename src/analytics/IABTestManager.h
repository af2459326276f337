#pragma once

#include <string>

namespace mirrowen {

class TestStateDto;

// In the meta game's context.
class IABTestManager {
 public:
  // The player's state in a test that runs now; null when there is none.
  virtual const TestStateDto* GetTestState(const std::string& testId) const = 0;

 protected:
  ~IABTestManager() = default;
};

}  // namespace mirrowen
