#pragma once

#include <string>

#include "content/data/currency/CurrencyAmount.h"
#include "foundation/EventDispatcher.h"

namespace mirrowen::GameEvents {

// On the shell's bus, for analytics: something that customer support may want to look up later.
struct SupportCase : IEvent {
  std::string name;
  CurrencyId currencyId = CurrencyId::None;
  int32_t amount = 0;
  std::string itemName, misc;
};

}  // namespace mirrowen::GameEvents
