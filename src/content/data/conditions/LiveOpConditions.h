#pragma once

#include "content/data/conditions/ConditionComparison.h"
#include "content/data/conditions/DataCondition.h"
#include "content/framework/VeskItemReference.h"
#include "engine/Time.h"

namespace mirrowen {

class LiveOpEventId;
class LiveOpThemeId;

// Which date of the event the span is measured from, and on which side of it the condition holds.
enum class LiveOpDurationConditionComparison : int32_t {
  FromStartDate_After = 0,
  FromEndDate_After = 1,
  FromStartDate_Before = 2,
  FromEndDate_Before = 3,
};

class LiveOpRunningCondition : public DataCondition {
 public:
  VeskItemReference<LiveOpEventId> m_eventId;
  bool m_liveOpNotRunning = false;
  MIRROWEN_RECORD(LiveOpRunningCondition, DataCondition)
};

class HasSeasonPassPremiumCondition : public DataCondition {
 public:
  bool m_negateLogic = false;
  MIRROWEN_RECORD(HasSeasonPassPremiumCondition, DataCondition)
};

class HasSeasonPassPlusPremiumCondition : public DataCondition {
 public:
  bool m_negateLogic = false;
  MIRROWEN_RECORD(HasSeasonPassPlusPremiumCondition, DataCondition)
};

// Whether an event ended that the player took part in; the running one does not count.
class HasPlayedLiveOpCondition : public DataCondition {
 public:
  VeskItemReference<LiveOpEventId> m_eventId;
  VeskItemReference<LiveOpThemeId> m_themeId;  // any theme when not set
  bool m_negateLogic = false;
  MIRROWEN_RECORD(HasPlayedLiveOpCondition, DataCondition)
};

// Content has it, but nothing ever gave it a meaning: every list passes over it.
class NumberOfTimesPlayedLopOpCondition : public DataCondition {
 public:
  VeskItemReference<LiveOpEventId> m_eventId;
  VeskItemReference<LiveOpThemeId> m_themeId;
  int32_t m_numberOfTimesPlayed = 0;
  ConditionComparison m_compare = ConditionComparison::Equals;
  MIRROWEN_RECORD(NumberOfTimesPlayedLopOpCondition, DataCondition)
};

// How many goals of the running event are reached.
class LiveOpProgressCondition : public DataCondition {
 public:
  VeskItemReference<LiveOpEventId> m_eventId;
  int32_t m_liveOpMilestone = 0;
  ConditionComparison m_compare = ConditionComparison::Equals;
  MIRROWEN_RECORD(LiveOpProgressCondition, DataCondition)
};

class LiveOpCompletionRateCondition : public DataCondition {
 public:
  VeskItemReference<LiveOpEventId> m_eventId;
  ConditionComparison m_compare = ConditionComparison::Equals;
  float m_completionRate = 0;  // 1 when all is done
  MIRROWEN_RECORD(LiveOpCompletionRateCondition, DataCondition)
};

class LiveOpAllShopUpgradesPurchasedCondition : public DataCondition {
 public:
  VeskItemReference<LiveOpEventId> m_eventId;
  bool m_negateLogic = false;
  MIRROWEN_RECORD(LiveOpAllShopUpgradesPurchasedCondition, DataCondition)
};

class LiveOpDurationCondition : public DataCondition {
 public:
  VeskItemReference<LiveOpEventId> m_eventId;
  TimeSpan m_timeSpan;
  LiveOpDurationConditionComparison m_liveOpComparison =
      LiveOpDurationConditionComparison::FromStartDate_After;
  MIRROWEN_RECORD(LiveOpDurationCondition, DataCondition)
};

}  // namespace mirrowen
