/*
 * Registers the timer records and the list of timer kinds with the content framework, and works
 * out how many whole recharge periods fit into an elapsed time. That count takes its period from
 * GetTime, so the modifiers in force at the moment of the call apply to the whole elapsed span.
 */
#include "content/data/settings/TimerDefinitions.h"

#include <algorithm>
#include <cmath>

#include "content/data/settings/TipJarTimerDefinition.h"
#include "content/framework/Fields.h"
#include "foundation/Log.h"

namespace mirrowen {

// Field numbers start again in each class: 1 is m_time here and m_rechargeValue in
// RechargeTimerDefinition. They need to differ within one list, not along the inheritance chain.
MIRROWEN_FIELDS(TimerDefinition, FIELD(1, m_time))

MIRROWEN_FIELDS(RechargeTimerDefinition,
                FIELD(1, m_rechargeValue),
                FIELD(2, m_startTrigger),
                FIELD(3, m_stopTrigger))

MIRROWEN_FIELDS(EnergyRechargeTimerDefinition, FIELD(1, m_energyCurrency))

MIRROWEN_FIELDS(UnlimitedEnergyTimerDefinition, FIELD(1, m_overwrite))

MIRROWEN_FIELDS(SaleTimerDefinition)

MIRROWEN_FIELDS(UnlimitedSinglePreLevelBoosterTimerDefinition, FIELD(1, m_overwrite))

MIRROWEN_FIELDS(UnlimitedCrossPreLevelBoosterTimerDefinition, FIELD(1, m_overwrite))

MIRROWEN_FIELDS(Unlimited3x3PreLevelBoosterTimerDefinition, FIELD(1, m_overwrite))

MIRROWEN_UNION(TimerDefinitionInheritance,
               {&TimerDefinition::Record, 0},
               {&RechargeTimerDefinition::Record, 1},
               {&EnergyRechargeTimerDefinition::Record, 2},
               {&UnlimitedEnergyTimerDefinition::Record, 3},
               {&TipJarTimerDefinition::Record, 4},
               {&SaleTimerDefinition::Record, 5},
               {&UnlimitedSinglePreLevelBoosterTimerDefinition::Record, 6},
               {&UnlimitedCrossPreLevelBoosterTimerDefinition::Record, 7},
               {&Unlimited3x3PreLevelBoosterTimerDefinition::Record, 8})

MIRROWEN_FIELDS(TimerModelConfiguration, FIELD(0, m_defaultRechargeTimers))

int64_t RechargeTimerDefinition::CountPeriods(TimeSpan elapsed) const {
  // Read once, so that the check and the division below use the same period.
  const TimeSpan period = GetTime();
  // In single precision: after weeks away the last period may count a moment early.
  if (period > TimeSpan()) {
    // Rounded down, so a started period does not count: 95 seconds at a period of 30 give 3.
    const float periods = std::floor(float(elapsed.totalSeconds()) / float(period.totalSeconds()));
    // Clamped before the conversion: a negative elapsed time gives 0, and a huge quotient stays
    // within what int64_t can hold.
    return int64_t(std::clamp(periods, 0.f, 1e9f));
  }
  if (!m_reported) Log::Error("The timer " + m_Id + " has no period and never recharges.");
  // Keeps the error to one per definition object, however often it is asked. The flag is mutable
  // because this method is const.
  m_reported = true;
  return 0;
}

}  // namespace mirrowen
