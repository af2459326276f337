#include "content/data/conditions/LeaderboardConditions.h"

#include "content/framework/Fields.h"
#include "content/data/liveops/LiveOpIdentifiers.h"
#include "content/data/settings/PlayerSegmentDefinitions.h"
#include "content/data/store/ActivationControls.h"

namespace mirrowen {

MIRROWEN_FIELDS(LeaderboardRankCondition,
                FIELD(1, m_eventId),
                FIELD(2, m_compare),
                FIELD(3, m_rank))

MIRROWEN_FIELDS(PreviousLeaderboardRankCondition,
                FIELD(1, m_eventId),
                FIELD(2, m_compare),
                FIELD(3, m_rank),
                FIELD(4, m_themeId))

MIRROWEN_FIELDS(PreviousLeaderboardLeagueCondition,
                FIELD(1, m_eventId),
                FIELD(2, m_league),
                FIELD(3, m_themeId))

MIRROWEN_FIELDS(EnergyChaserTriggerCondition,
                FIELD(1, m_offerId),
                FIELD(2, m_currencyId))

MIRROWEN_FIELDS(SegmentCondition,
                FIELD(1, m_segment),
                FIELD(2, m_logic))

}  // namespace mirrowen
