/*
 * Numbers the fields of the spawn queue model and of the local leaderboard records. The numbers
 * jump within the lists: m_players comes sixth in its leaderboard but has number 2.
 */
#include "save/records/board/SpawnQueueSaveRecords.h"

#include "content/framework/Fields.h"
#include "save/records/board/BoardPartSaveRecords.h"

namespace mirrowen {

// The entries of m_queueDtos are GameplayQueueStateDto records, which are defined and numbered
// with the board parts; that is why their header is included here.
MIRROWEN_FIELDS(GameplaySpawnQueueModelDto, FIELD(0, m_queueDtos))

MIRROWEN_FIELDS(LeaderboardModelDto, FIELD(0, m_leaderboards))

MIRROWEN_FIELDS(LocalLeaderboardDto,
                FIELD(0, m_leaderboardId),
                FIELD(1, m_definitionId),
                FIELD(4, m_startDate),
                FIELD(5, m_endDate),
                FIELD(3, m_dailyCycleOffset),
                FIELD(2, m_players),
                FIELD(6, m_finishedPlayersInOrder))

MIRROWEN_FIELDS(LocalLeaderboardPlayerDto,
                FIELD(0, m_id),
                FIELD(1, m_definitionId),
                FIELD(2, m_displayName),
                FIELD(3, m_avatarUrl),
                FIELD(4, m_startDate),
                FIELD(7, m_executedSimulation),
                FIELD(5, m_accumulatedScore),
                FIELD(6, m_currentDayScore),
                FIELD(8, m_currentDayAccumulatedScore),
                FIELD(10, m_shownScore),
                FIELD(9, m_lastSimulationDate))

}  // namespace mirrowen
