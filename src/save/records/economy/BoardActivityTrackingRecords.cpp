/*
 * Numbers the fields of the board activity records, from the list of boards down to a single
 * object or energy gain.
 */
#include "save/records/economy/BoardActivityTrackingRecords.h"

#include "content/framework/Fields.h"

namespace mirrowen {

// In the board record below, m_boardId stands first but has number 7, and 0 to 6 belong to the
// lists after it. A line that is moved has to take its number along.
MIRROWEN_FIELDS(CoreStateDiffTrackingDto, FIELD(0, m_boards))

MIRROWEN_FIELDS(CoreStateDiffTrackingBoardDto,
                FIELD(7, m_boardId),
                FIELD(0, m_objectsMerged),
                FIELD(1, m_objectsCreated),
                FIELD(2, m_objectsSpawned),
                FIELD(3, m_generatorsActivated),
                FIELD(4, m_objectsPlacedFromRewardQueue),
                FIELD(5, m_objectsSold),
                FIELD(6, m_energyEarned))

MIRROWEN_FIELDS(MergeCoreStateDiffObjectDto,
                FIELD(0, m_path),
                FIELD(1, m_level),
                FIELD(2, m_count),
                FIELD(3, m_type),
                FIELD(4, m_subtype),
                FIELD(5, m_cost))

MIRROWEN_FIELDS(MergeCoreStateDiffEnergyEarnedDto,
                FIELD(0, m_amount),
                FIELD(1, m_origin),
                FIELD(2, m_energyType))

}  // namespace mirrowen
