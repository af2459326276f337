/*
 * Describes the card, rarity and room records, and the database that refers to them, by pairing
 * members with field numbers. Cards are linked to their rarity and room by item references,
 * whereas a room holds its texts and total rewards as items of its own. Unlock conditions differ
 * from the other lists here in that they name a union, because their elements share a base type.
 */
#include "content/data/collection/CardsRaritiesAndRooms.h"

#include "content/framework/Fields.h"
#include "content/data/collection/CollectionFeatureConfig.h"
#include "content/data/collection/PackDefinitions.h"
#include "content/data/conditions/DataCondition.h"

namespace mirrowen {

// A number belongs to one member within its record. Room fields jump from 1 to 3 and from 5 to 10,
// so a number can't be worked out by counting lines.
MIRROWEN_FIELDS(CardDefinition,
                FIELD(1, m_cardTemplate),
                FIELD(2, m_rarity),
                FIELD(3, m_room),
                FIELD(4, m_prestigeThreshold),
                FIELD(5, m_storyTask))

MIRROWEN_FIELDS(RarityDefinition,
                FIELD(1, m_duplicatePointValue),
                FIELD(2, m_duplicatePointCost),
                FIELD(3, m_uiStarCount),
                FIELD(4, m_progressBarColour),
                FIELD(5, m_progressBarAnimColour))

MIRROWEN_FIELDS(RoomDefinition,
                FIELD(1, m_unlockConditions).of(DataConditionInheritance),
                FIELD(3, m_roomIconAlbum),
                FIELD(4, m_roomName),
                FIELD(5, m_roomIconCard),
                FIELD(10, m_roomTexts),
                FIELD(11, m_cardTotalRewards),
                FIELD(12, m_roomIconMilestone))

MIRROWEN_FIELDS(RoomRarityWeight,
                FIELD(0, m_rarity),
                FIELD(1, m_weight))

MIRROWEN_FIELDS(RoomText,
                FIELD(0, m_storyTask),
                FIELD(1, m_text))

MIRROWEN_FIELDS(RoomTotalCardReward,
                FIELD(0, m_cardTotalRequired))

MIRROWEN_FIELDS(CollectionDatabase,
                FIELD(1, m_cards),
                FIELD(2, m_rarities),
                FIELD(3, m_rooms),
                FIELD(4, m_packs),
                FIELD(5, m_configs),
                FIELD(6, m_config))

}  // namespace mirrowen
