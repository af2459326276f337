#pragma once

#include <string>

#include "foundation/InjectionContext.h"

namespace mirrowen {

class TestStateDto;

// In the meta game's context.
class IABTestManager {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  // The player's state in a test that runs now; null when there is none.
  virtual const TestStateDto* GetTestState(const std::string& testId) const = 0;

 protected:
  ~IABTestManager() = default;
};

}  // namespace mirrowen
