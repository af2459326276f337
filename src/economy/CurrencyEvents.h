#pragma once

#include <string>

#include "content/data/currency/CurrencyAmount.h"
#include "foundation/EventDispatcher.h"

namespace mirrowen {

class StatValue;

// On the meta game's bus: what happens to currencies.

// After every change of a balance, and of how much of it is shown.
struct CurrencyChangedEvent : IEvent {
  CurrencyId currencyId;
  StatValue* stat;
  float oldValue, newValue;
};

struct GameCurrencySpentEvent : IEvent {
  CurrencyId currencyId;
  StatValue* stat;
  float amount;  // as asked for; the balance may have held less
  float oldValue, newValue;
  bool isTracked;       // whether analytics count it
  std::string context;  // what it was spent on
};

}  // namespace mirrowen
