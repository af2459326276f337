#pragma once

#include "content/data/currency/CurrencyAmount.h"
#include "content/framework/VeskIdentifiedVariable.h"

namespace mirrowen {

// A change of a currency's stat that starts or stops a timer.
enum class StatTimerTriggerType : int32_t {
  None = 0,
  Rise = 1,
  Drop = 2,
  DroppedFromMax = 3,
  RoseToMax = 4,
  DroppedToMin = 5,
  RoseFromMin = 6,
};

enum class TimerOverwriteMode : int32_t {
  Add = 0,
  Overwrite = 1,
};

// A duration and, by kind, what its running timer does. The table holds rows of all kinds.
class TimerDefinition : public VeskTableItem {
 public:
  // With the modifiers that are in force at this moment.
  TimeSpan GetTime() const { return m_time.GetInContext(); }

  VeskIdentifiedVariable<TimeSpan> m_time;
  MIRROWEN_RECORD(TimerDefinition, VeskTableItem)

 protected:
  TimerDefinition() = default;
};

// Adds its value to a currency for every whole period that passes.
class RechargeTimerDefinition : public TimerDefinition {
 public:
  // How many whole periods passed. None ever do when content leaves the timer without a period.
  int64_t CountPeriods(TimeSpan elapsed) const;

  float m_rechargeValue = 0;
  StatTimerTriggerType m_startTrigger = StatTimerTriggerType::None;
  StatTimerTriggerType m_stopTrigger = StatTimerTriggerType::None;
  MIRROWEN_RECORD(RechargeTimerDefinition, TimerDefinition)

 protected:
  RechargeTimerDefinition() = default;

 private:
  mutable bool m_reported = false;
};

class EnergyRechargeTimerDefinition : public RechargeTimerDefinition {
 public:
  CurrencyId m_energyCurrency = CurrencyId::None;
  MIRROWEN_RECORD(EnergyRechargeTimerDefinition, RechargeTimerDefinition)
};

// A timer of which at most one runs, and what starting another does to it.
class IUniqueTimer {
 public:
  virtual TimerOverwriteMode overwrite() const = 0;

 protected:
  ~IUniqueTimer() = default;
};

class UnlimitedEnergyTimerDefinition : public TimerDefinition, public IUniqueTimer {
 public:
  TimerOverwriteMode overwrite() const override { return m_overwrite; }

  TimerOverwriteMode m_overwrite = TimerOverwriteMode::Add;
  MIRROWEN_RECORD(UnlimitedEnergyTimerDefinition, TimerDefinition)
};

// The kinds from here on are read and written, but start no timer.
class SaleTimerDefinition : public TimerDefinition {
  MIRROWEN_RECORD(SaleTimerDefinition, TimerDefinition)
};

class UnlimitedSinglePreLevelBoosterTimerDefinition : public TimerDefinition {
 public:
  TimerOverwriteMode m_overwrite = TimerOverwriteMode::Add;
  MIRROWEN_RECORD(UnlimitedSinglePreLevelBoosterTimerDefinition, TimerDefinition)
};

class UnlimitedCrossPreLevelBoosterTimerDefinition : public TimerDefinition {
 public:
  TimerOverwriteMode m_overwrite = TimerOverwriteMode::Add;
  MIRROWEN_RECORD(UnlimitedCrossPreLevelBoosterTimerDefinition, TimerDefinition)
};

class Unlimited3x3PreLevelBoosterTimerDefinition : public TimerDefinition {
 public:
  TimerOverwriteMode m_overwrite = TimerOverwriteMode::Add;
  MIRROWEN_RECORD(Unlimited3x3PreLevelBoosterTimerDefinition, TimerDefinition)
};

extern const IVeskUnion TimerDefinitionInheritance;

// The recharge timers that every start of the game sets up.
class TimerModelConfiguration : public VeskItem {
 public:
  std::vector<VeskItemReference<RechargeTimerDefinition>> m_defaultRechargeTimers;
  MIRROWEN_RECORD(TimerModelConfiguration, VeskItem)
};

}  // namespace mirrowen
