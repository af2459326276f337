#pragma once

#include "foundation/EventDispatcher.h"

namespace mirrowen {

class TimerState;

namespace GameEvents {

// On the shell's bus: a currency was filled up by time.
struct CurrencyTimerRecharged : IEvent {
  const TimerState* timerState;
  float oldValue, newValue;
};

}  // namespace GameEvents
}  // namespace mirrowen
