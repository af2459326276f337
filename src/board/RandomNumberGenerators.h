#pragma once

#include "foundation/IManager.h"
#include "foundation/InjectionContext.h"
#include "foundation/RandomNumberGenerator.h"
#include "state/TimeUtil.h"

namespace mirrowen {

// The chance in the rules of the board: what comes out of a generator and where it lands, bubbles, orders,
// rewards. Every start of the meta game throws new dice; with the same seed a board plays the same again. So
// what is only to be seen has dice of its own, and so has what players do beside the rules, such as buying
// back: neither changes what comes next.
class RandomNumberGenerators final : public IManager {
 public:
  static constexpr InjectionContext Context = InjectionContext::Gameplay;

  RandomNumberGenerators() : RandomNumberGenerators(now()) {}
  explicit RandomNumberGenerators(int64_t seed)
      : levelSeed(seed), gameplay(uint64_t(seed)), view(uint64_t(now())), misc(uint64_t(now())) {}

  void Initialize() override {}

  const int64_t levelSeed;
  RandomNumberGenerator gameplay, view, misc;

 private:
  static int64_t now() { return TimeUtil::deviceTime().ticks(); }
};

}  // namespace mirrowen
