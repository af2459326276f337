#pragma once

#include "engine/Clock.h"
#include "foundation/IManager.h"
#include "foundation/InjectionContext.h"
#include "foundation/RandomNumberGenerator.h"

namespace mirrowen {

// The chance in the rules of the board: what comes out of a generator and where it lands, bubbles, orders,
// rewards. Every start of the meta game throws new dice; with the same seed a board plays the same again.
class RandomNumberGenerators final : public IManager {
 public:
  static constexpr InjectionContext Context = InjectionContext::Gameplay;

  RandomNumberGenerators() : RandomNumberGenerators(DeviceClock().utcNow().ticks()) {}
  explicit RandomNumberGenerators(int64_t seed) : levelSeed(seed), gameplay(uint64_t(seed)) {}

  void Initialize() override {}

  const int64_t levelSeed;
  RandomNumberGenerator gameplay;
};

}  // namespace mirrowen
