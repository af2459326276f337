#pragma once

#include "content/data/conditions/ConditionComparison.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class LiveOpEventId;
class LiveOpThemeId;


class LiveOpRunningCondition : public VeskTableItem {
 public:
  VeskItemReference<LiveOpEventId> m_eventId;
  bool m_liveOpNotRunning = false;
  MIRROWEN_RECORD(LiveOpRunningCondition, VeskTableItem)
};

class HasSeasonPassPremiumCondition : public VeskTableItem {
 public:
  bool m_negateLogic = false;
  MIRROWEN_RECORD(HasSeasonPassPremiumCondition, VeskTableItem)
};

class HasPlayedLiveOpCondition : public VeskTableItem {
 public:
  VeskItemReference<LiveOpEventId> m_eventId;
  bool m_negateLogic = false;
  VeskItemReference<LiveOpThemeId> m_themeId;
  MIRROWEN_RECORD(HasPlayedLiveOpCondition, VeskTableItem)
};

class NumberOfTimesPlayedLopOpCondition : public VeskTableItem {
 public:
  VeskItemReference<LiveOpEventId> m_eventId;
  VeskItemReference<LiveOpThemeId> m_themeId;
  int32_t m_numberOfTimesPlayed = 0;
  ConditionComparison m_compare = {};
  MIRROWEN_RECORD(NumberOfTimesPlayedLopOpCondition, VeskTableItem)
};

class LiveOpProgressCondition : public VeskTableItem {
 public:
  VeskItemReference<LiveOpEventId> m_eventId;
  int32_t m_liveOpMilestone = 0;
  ConditionComparison m_compare = {};
  MIRROWEN_RECORD(LiveOpProgressCondition, VeskTableItem)
};

}  // namespace mirrowen
