#pragma once

#include "content/data/currency/CurrencyAmount.h"
#include "state/models/StatValue.h"

namespace mirrowen {

// What the player has of one currency.
class CurrencyStat final : public StatValueWithOffset {
 public:
  CurrencyStat(CurrencyId id, ConfigGetter config) : StatValueWithOffset(std::move(config)), id(id) {}

  const CurrencyId id;
};

}  // namespace mirrowen
