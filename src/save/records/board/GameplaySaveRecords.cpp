/*
 * Numbers the fields of the save's root record and of the record for one board. The headers
 * included here define the part records that both hold by Ref and that their own header only
 * declares.
 */
#include "save/records/board/GameplaySaveRecords.h"

#include "content/framework/Fields.h"
#include "save/records/board/BoardPartSaveRecords.h"
#include "save/records/board/OrderSaveRecords.h"
#include "save/records/board/SpawnQueueSaveRecords.h"
#include "save/records/economy/CloudSaveRecords.h"

namespace mirrowen {

// The list follows the order of the class, the numbers don't: m_additionalBoards stands second but
// has number 5.
MIRROWEN_FIELDS(GameplayModelDto,
                FIELD(0, m_defaultBoard),
                FIELD(5, m_additionalBoards),
                FIELD(1, m_globalTally),
                FIELD(2, m_itemDiscovery),
                FIELD(3, m_cloudSaveMetadataDto),
                FIELD(4, m_localLeaderboard))

MIRROWEN_FIELDS(GameplayBoardDto,
                FIELD(4, m_boardId),
                FIELD(5, m_boardDefinitionId),
                FIELD(0, m_board),
                FIELD(1, m_orders),
                FIELD(2, m_itemQueue),
                FIELD(3, m_inventory),
                FIELD(6, m_spawnQueue),
                FIELD(7, m_boardTracking),
                FIELD(8, m_callACustomer),
                FIELD(9, m_bonusItem))

}  // namespace mirrowen
