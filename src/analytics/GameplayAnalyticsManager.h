#pragma once

#include "foundation/IManager.h"
#include "foundation/InjectionContext.h"

namespace mirrowen {

// Turns what happens to the items of a board into events for analytics.
class GameplayAnalyticsManager final : public IManager {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;
  void Initialize() override;
};

}  // namespace mirrowen
