#pragma once

#include <vector>

#include "economy/TimerState.h"
#include "engine/Event.h"
#include "foundation/IManager.h"
#include "foundation/InjectionContext.h"

namespace mirrowen {

class CurrencyStat;
class SimpleTimer;

// The game's heartbeat and its long timers. Every second it refills what recharges by time, also for the time
// that the game was closed, ends the timers that ran out, lets conditions about time look again, and calls
// all who listen to `onTick`. Timers are saved with every change.
class TimersManager final : public IManager {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  void Initialize() override;
  void UnsubscribeFromEvents() override;
  void Destroy() override;

  Event<> onTick;
  // Started, ended or made longer.
  Event<TimerState&> onTimerStateChange;
  Event<TimerState&> onTimerStart, onTimerStop;

  // What timers count by: the server's time once it is known, so that nobody gains by changing the device's
  // clock.
  DateTime GetServerPreferredNow() const;

  // Starts another timer of that row. Of some kinds there is only one, which then begins anew or runs longer.
  // Null, with an error in the log, for a kind that can't run.
  TimerState* StartTimer(TimerDefinition& definition);
  void RemoveTimer(TimerState& state);
  // Brings what time owes until now, which whatever is given comes on top of.
  void Refill();
  // There may be room for more of a currency now, or for less: the next refill looks which have to run.
  void VerifyStatTimers() { m_hasVerifiedStatTimers = false; }
  // What decides about the currency now: unlimited energy before the refill, what runs before what doesn't.
  // Null for a currency without timers.
  TimerState* GetPriorityTimerForCurrency(CurrencyId currency) const;
  // Nothing takes any of it now.
  bool IsUnlimited(CurrencyId currency) const;
  // The first of that kind, or null.
  template <class T>
  T* GetTimer() const {
    for (const Ref<TimerState>& state : m_allTimerStates) {
      if (T* timer = dynamic_cast<T*>(state.get())) return timer;
    }
    return nullptr;
  }
  // The same of those that run by this row.
  template <class T>
  T* GetTimerState(const Guid& definitionGuid) const {
    for (const Ref<TimerState>& state : m_allTimerStates) {
      T* timer = dynamic_cast<T*>(state.get());
      if (timer && isOfRow(*state, definitionGuid)) return timer;
    }
    return nullptr;
  }

 private:
  static bool isOfRow(const TimerState& state, const Guid& definitionGuid);
  void createRechargeTimers();
  void loadTimers();
  void startOrStopRechargeTimers();
  void endTimersThatRanOut();
  void tick();
  void recharge(TimerState& state, DateTime now);
  void onCurrencyChanged(CurrencyStat& stat, float oldValue, float newValue);
  TimerState* startAgain(TimerDefinition& definition, TimerState& state);
  void setRunning(TimerState& state, bool isRunning);
  void save();

  std::vector<Ref<TimerState>> m_allTimerStates;
  Weak<SimpleTimer> m_tickTimer;
  bool m_useServerTime = false;
  // Not before the first refill: events make room, and begin later than this.
  bool m_hasVerifiedStatTimers = false;
};

}  // namespace mirrowen
