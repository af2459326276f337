/*
 * Numbers the members of the rank and league rules. LiveOpIdentifiers.h supplies the id classes
 * that the header only declares by name.
 */
#include "content/data/conditions/LeaderboardConditions.h"

#include "content/data/liveops/LiveOpIdentifiers.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// m_themeId is listed second but numbered last, as 4 or 3.
MIRROWEN_FIELDS(LeaderboardRankCondition, FIELD(1, m_eventId), FIELD(2, m_compare), FIELD(3, m_rank))

MIRROWEN_FIELDS(PreviousLeaderboardRankCondition,
                FIELD(1, m_eventId),
                FIELD(4, m_themeId),
                FIELD(2, m_compare),
                FIELD(3, m_rank))

MIRROWEN_FIELDS(PreviousLeaderboardLeagueCondition,
                FIELD(1, m_eventId),
                FIELD(3, m_themeId),
                FIELD(2, m_league))

}  // namespace mirrowen
