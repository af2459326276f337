/*
 * Lays out the results of finished events for the save. The shared fields sit in slots 0 to 11 of
 * the base, and the subclasses number their own from 1, so a slot number has meaning only together
 * with its class. The union at the end gives each result type a tag, by which a list of mixed
 * results can be read back as the right subclasses.
 */
#include "save/records/economy/LiveOpResultRecords.h"

#include "content/framework/Fields.h"

namespace mirrowen {

// The three text ids in slots 0 to 2 are deprecated but stay listed; the ids in use sit in slots 6
// to 11. A new field should take 12 or higher, as old saves may still hold text in the first
// three.
MIRROWEN_FIELDS(AbstractLiveOpResultDto,
                FIELD(0, m_deprecated_eventId).deprecated(),
                FIELD(1, m_deprecated_definitionId).deprecated(),
                FIELD(2, m_deprecated_scheduleId).deprecated(),
                FIELD(3, m_startTime),
                FIELD(4, m_endTime),
                FIELD(5, m_trackingId),
                FIELD(6, m_liveOpId),
                FIELD(7, m_eventDefinitionId),
                FIELD(8, m_legacyScheduleId),
                FIELD(9, m_occurrenceId),
                FIELD(10, m_scheduleTemplateId),
                FIELD(11, m_themeId))

MIRROWEN_FIELDS(LiveOpResultGoalDto, FIELD(1, m_milestoneReached))

MIRROWEN_FIELDS(LiveOpResultLeaderboardDto,
                FIELD(1, m_rankReached),
                FIELD(2, m_score),
                FIELD(3, m_leaderboardId),
                FIELD(4, m_topPlayers),
                FIELD(5, m_leaderboardLeague))

MIRROWEN_FIELDS(LocalLeaderboardResultPlayer,
                FIELD(0, m_id),
                FIELD(1, m_displayName),
                FIELD(2, m_avatarUrl),
                FIELD(3, m_score))

MIRROWEN_FIELDS(LiveOpResultItemStoreDto,
                FIELD(1, m_orderMilestoneReached),
                FIELD(2, m_itemShopMilestoneReached),
                FIELD(3, m_itemsBought),
                FIELD(4, m_itemStoreProgress))

MIRROWEN_FIELDS(LiveOpResultShopDto, FIELD(1, m_itemsBought))

MIRROWEN_UNION(AbstractLiveOpResultDtoInheritance,
               {&AbstractLiveOpResultDto::Record, 0},
               {&LiveOpResultGoalDto::Record, 1},
               {&LiveOpResultLeaderboardDto::Record, 2},
               {&LiveOpResultItemStoreDto::Record, 3},
               {&LiveOpResultShopDto::Record, 4})

}  // namespace mirrowen
