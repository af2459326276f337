#pragma once

#include <optional>

#include "content/data/currency/CurrencyAmount.h"
#include "engine/Guid.h"
#include "engine/Time.h"
#include "foundation/Engine.h"

namespace mirrowen {

class TimerDefinition;
class TimerStateDto;
class TimersManager;

// One of the player's timers: the row in content that it runs by, and how far it is. The TimersManager makes,
// starts and ends them.
class TimerState : public Object {
 public:
  TimerState(TimerDefinition& definition, TimersManager& manager);
  ~TimerState() override;

  TimerDefinition& definition() const;
  void setDefinition(TimerDefinition& definition);
  // None for a timer that has nothing to do with a currency.
  virtual CurrencyId currencyId() const { return CurrencyId::None; }

  // As long as content says, or as the timer was made longer.
  TimeSpan time() const;
  void setTime(TimeSpan time) { m_time = time; }
  TimeSpan GetElapsedTime() const;
  // Never negative.
  TimeSpan GetRemainingTime() const;
  // When it runs out.
  DateTime GetEndTime() const { return lastExecutionTime + time(); }

  Ref<TimerStateDto> ToDto() const;
  virtual void FromDto(const TimerStateDto& dto);

  DateTime startTime;
  DateTime lastExecutionTime;  // what time is counted from; a recharge moves it on by whole periods
  bool isRunning = false;
  Guid instanceId;  // new whenever the timer begins anew

 private:
  Ref<TimerDefinition> m_definition;
  std::optional<TimeSpan> m_time;
  Weak<TimersManager> m_timersManager;
};

// Fills up a currency while there is less than the maximum of it. There is always one for each row that
// content lists; the currency's changes start and stop it.
class EnergyRechargeableTimerState final : public TimerState {
 public:
  using TimerState::TimerState;
  CurrencyId currencyId() const override;
};

// While it runs, no generator takes any energy, and the counter shows energy without end.
class EnergyUnlimitedTimerState final : public TimerState {
 public:
  using TimerState::TimerState;
  CurrencyId currencyId() const override { return CurrencyId::Energy; }
  void FromDto(const TimerStateDto& dto) override;
};

// Ends only when the tip jar says so.
class TipJarTimerState final : public TimerState {
 public:
  using TimerState::TimerState;
};

}  // namespace mirrowen
