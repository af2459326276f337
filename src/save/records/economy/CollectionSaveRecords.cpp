/*
 * Numbers the fields of the card collection and gives the kinds of history entry their union
 * numbers, 0 to 2. Each class counts for itself: number 1 is m_cards in the base entry, m_pack in
 * a pack's entry and m_price in that of a prestige purchase.
 */
#include "save/records/economy/CollectionSaveRecords.h"

#include "content/framework/Fields.h"

namespace mirrowen {

// The history is held by its base type, so its field names the union from the end of this file; a
// kind of entry left out there would have no number. Number 2 has no member in this record.
MIRROWEN_FIELDS(CollectionModelDto,
                FIELD(0, m_collectionCards),
                FIELD(1, m_collectionHistory).of(AbstractCollectionHistoryDtoInheritance),
                FIELD(3, m_collectionRooms),
                FIELD(4, m_numberOfPacksSinceNewCard))

MIRROWEN_FIELDS(CollectionCardDto,
                FIELD(0, m_cardDefinition),
                FIELD(1, m_numCollected),
                FIELD(2, m_isPrestiged),
                FIELD(3, m_hasSeenInAlbum))

MIRROWEN_FIELDS(CollectionRoomDto,
                FIELD(0, m_roomDefinition),
                FIELD(1, m_unlockAcknowledged),
                FIELD(2, m_completeAcknowledged),
                FIELD(3, m_prestigeAcknowledged),
                FIELD(4, m_cardCountAtHighestCardTotalRewardCollected))

MIRROWEN_FIELDS(AbstractCollectionHistoryDto,
                FIELD(0, m_guid),
                FIELD(1, m_cards),
                FIELD(2, m_awardTime),
                FIELD(3, m_modelStateHash))

MIRROWEN_FIELDS(PackCollectionHistoryDto,
                FIELD(1, m_pack),
                FIELD(2, m_rewardAcknowledged),
                FIELD(3, m_randomSeed),
                FIELD(4, m_trackingContext))

MIRROWEN_FIELDS(PrestigePurchaseCollectionHistoryDto, FIELD(1, m_price))

MIRROWEN_UNION(AbstractCollectionHistoryDtoInheritance,
               {&AbstractCollectionHistoryDto::Record, 0},
               {&PackCollectionHistoryDto::Record, 1},
               {&PrestigePurchaseCollectionHistoryDto::Record, 2})

}  // namespace mirrowen
