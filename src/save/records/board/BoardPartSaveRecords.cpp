/*
 * Gives the members of a board's part records their numbers for the save. The queue model holds
 * its item queues through their base type, so its field names the union at the end, which gives
 * each concrete record a number: 0 for the base and 1 for a queue of entities. A new kind of queue
 * therefore needs an entry in that union as well as a field list of its own.
 */
#include "save/records/board/BoardPartSaveRecords.h"

#include "content/framework/Fields.h"
#include "save/records/board/BoardItemSaveRecords.h"

namespace mirrowen {

// The number is written out beside each member and doesn't follow from its place in the list: in
// the inventory record below, m_storedEntities stands fourth but has number 1. A number that is in
// use has to stay with its member.
MIRROWEN_FIELDS(GameplayBoardModelDto,
                FIELD(0, m_boardGenerated),
                FIELD(1, m_entities),
                FIELD(2, m_startingWreckageCount))

MIRROWEN_FIELDS(GameplayInventoryModelDto,
                FIELD(0, m_unlockedSlotsCount),
                FIELD(2, m_gemSlotsPurchased),
                FIELD(3, m_heartSlotsPurchased),
                FIELD(1, m_storedEntities),
                FIELD(4, m_slotRewardIndex),
                FIELD(5, m_extraStoredEntities))

MIRROWEN_FIELDS(GameplayItemQueueDto)

MIRROWEN_FIELDS(GameplayGameEntityItemQueueDto, FIELD(1, m_guid), FIELD(2, m_entities))

MIRROWEN_FIELDS(GameplayItemQueueModelDto, FIELD(0, m_queuedItems).of(GameplayItemQueueDtoInheritance))

MIRROWEN_FIELDS(GameplayBoardTrackingModelDto, FIELD(0, m_lastOpenedSessionId), FIELD(1, m_lastOpenedTime))

MIRROWEN_FIELDS(GameplayCallACustomerDto,
                FIELD(0, m_cyclesSinceOriginForLastReset),
                FIELD(1, m_usesSinceLastReset),
                FIELD(2, m_lastUsedMergePath))

MIRROWEN_FIELDS(BonusItemPurchaseDto, FIELD(0, m_gameEntity), FIELD(1, m_purchaseDate))

MIRROWEN_FIELDS(GameplayBonusItemModelDto, FIELD(0, m_purchaseHistory))

MIRROWEN_FIELDS(GameplayGlobalTallyStateDto, FIELD(0, m_id), FIELD(1, m_tally))

MIRROWEN_FIELDS(GameplayQueueStateDto, FIELD(0, m_queueId), FIELD(1, m_itemsSpawned))

MIRROWEN_FIELDS(GameplayGlobalTallyModelDto, FIELD(0, m_tallyStates), FIELD(1, m_queueStates))

MIRROWEN_FIELDS(GameEntityDiscoveryRecordDto, FIELD(0, m_entityId), FIELD(1, m_seen), FIELD(2, m_created))

MIRROWEN_FIELDS(GameplayItemDiscoveryModelDto, FIELD(0, m_itemDiscoveryRecords))

MIRROWEN_UNION(GameplayItemQueueDtoInheritance,
               {&GameplayItemQueueDto::Record, 0},
               {&GameplayGameEntityItemQueueDto::Record, 1})

}  // namespace mirrowen
