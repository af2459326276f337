#pragma once

#include "content/data/conditions/ConditionComparison.h"
#include "content/data/conditions/DataCondition.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class LiveOpEventId;
class LiveOpThemeId;

enum class LeaderboardLeague : int32_t {
  None = 0,
  Wood = 1,
  Bronze = 2,
  Silver = 3,
  Gold = 4,
  Diamond = 5,
};

// The player's rank in the running event. It reads the other way round than all other comparisons: Higher
// than 4 holds for the ranks 1 to 3.
class LeaderboardRankCondition : public DataCondition {
 public:
  VeskItemReference<LiveOpEventId> m_eventId;
  ConditionComparison m_compare = ConditionComparison::Equals;
  int32_t m_rank = 0;
  MIRROWEN_RECORD(LeaderboardRankCondition, DataCondition)
};

// The rank when the event last ended.
class PreviousLeaderboardRankCondition : public DataCondition {
 public:
  VeskItemReference<LiveOpEventId> m_eventId;
  VeskItemReference<LiveOpThemeId> m_themeId;  // stored only
  ConditionComparison m_compare = ConditionComparison::Equals;
  int32_t m_rank = 0;
  MIRROWEN_RECORD(PreviousLeaderboardRankCondition, DataCondition)
};

class PreviousLeaderboardLeagueCondition : public DataCondition {
 public:
  VeskItemReference<LiveOpEventId> m_eventId;
  VeskItemReference<LiveOpThemeId> m_themeId;  // stored only
  LeaderboardLeague m_league = LeaderboardLeague::None;
  MIRROWEN_RECORD(PreviousLeaderboardLeagueCondition, DataCondition)
};

}  // namespace mirrowen
