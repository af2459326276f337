#pragma once

#include <optional>

#include "board/entities/Contexts.h"
#include "content/data/currency/CurrencyAmount.h"
#include "engine/Time.h"
#include "foundation/InjectionContext.h"

namespace mirrowen {

struct SkipPrice {
  CurrencyId currency = CurrencyId::None;
  int32_t cost = 0;   // 0 for a gift of a tutorial
  TimeSpan interval;  // the time that is skipped
};

// What it costs to have a used-up generator ready at once, or a bubble open. None for what can't be hurried.
class ISpeedupSolver {
 public:
  static constexpr InjectionContext Context = InjectionContext::Gameplay;

  virtual std::optional<SkipPrice> GetSpeedUpCostForEntity(const GameEntity& item) const = 0;
  virtual std::optional<SkipPrice> GetBubbleBurstCostForEntity(const GameEntity& item) const = 0;

 protected:
  ~ISpeedupSolver() = default;
};

// By the table of timer costs, for generators with buffers.
class SpeedupSolver : public Object, public ISpeedupSolver {
 public:
  std::optional<SkipPrice> GetSpeedUpCostForEntity(const GameEntity& item) const override;
  std::optional<SkipPrice> GetBubbleBurstCostForEntity(const GameEntity& item) const override;
};

// By the prices that a generator names itself, which fall as the time goes by; else by the table.
class SpeedupSolver2 final : public SpeedupSolver {
 public:
  std::optional<SkipPrice> GetSpeedUpCostForEntity(const GameEntity& item) const override;
};

// Fills a generator whose timer was skipped. Whoever asks for it has taken the price.
Ref<System> GeneratorSpeedupSystem(Contexts& contexts);

}  // namespace mirrowen
