#pragma once

#include "content/data/currency/CurrencyAmount.h"
#include "foundation/InjectionContext.h"

namespace mirrowen {

class StatValue;

// What the player owns of each currency. In the meta game's context.
class ICurrencyManager {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  // None reads as coins; null for a currency that the player can't have.
  virtual StatValue* GetCurrency(CurrencyId id) const = 0;

 protected:
  ~ICurrencyManager() = default;
};

}  // namespace mirrowen
