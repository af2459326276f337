#pragma once

#include "foundation/Engine.h"
#include "foundation/InjectionContext.h"

namespace mirrowen {

// Tells analytics what happens to the player's account and progress, also while there is no meta game.
class ShellAnalyticsListener final : public Object {
 public:
  static constexpr InjectionContext Context = InjectionContext::Shell;
  ShellAnalyticsListener();
};

}  // namespace mirrowen
