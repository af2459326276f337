/*
 * Describes how packs are filled and answers simple questions about them. A pack holds drops, a
 * drop holds a number of cards and a pool of weighted sources, and a source names a card, a room
 * or a rarity. The two totals at the end walk these lists and tolerate null entries and negative
 * numbers.
 */
#include "content/data/collection/PackDefinitions.h"

#include <algorithm>

#include "content/data/shared/RecolorConfig.h"
#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(AbstractPoolSource, FIELD(0, m_weight))

MIRROWEN_FIELDS(CardPoolSource, FIELD(1, m_card))

MIRROWEN_FIELDS(RoomRarityWeight, FIELD(0, m_rarity), FIELD(1, m_weight))

MIRROWEN_FIELDS(RoomPoolSource, FIELD(1, m_room), FIELD(2, m_roomRarityWeights))

MIRROWEN_FIELDS(RarityPoolSource, FIELD(1, m_rarity))

MIRROWEN_UNION(AbstractPoolSourceInheritance,
               {&AbstractPoolSource::Record, 0},
               {&CardPoolSource::Record, 1},
               {&RoomPoolSource::Record, 2},
               {&RarityPoolSource::Record, 3})

MIRROWEN_FIELDS(CardDropDefinition,
                FIELD(0, m_numberOfCards),
                FIELD(1, m_cardPool).of(AbstractPoolSourceInheritance))

MIRROWEN_FIELDS(PackDefinition,
                FIELD(1, m_uiTemplate),
                FIELD(4, m_uiRarity),
                FIELD(3, m_colourPalette),
                FIELD(2, m_packContents))

std::string CardPoolSource::GetLogInfo() const { return "CardPoolSource (" + m_card.rowId() + ")"; }
// The log text gives the row id of the reference, so it doesn't need the room itself.
std::string RoomPoolSource::GetLogInfo() const { return "RoomPoolSource (" + m_room.rowId() + ")"; }
std::string RarityPoolSource::GetLogInfo() const { return "RarityPoolSource (" + m_rarity.rowId() + ")"; }

// Sums in 64 bits, so large 32-bit weights don't overflow. Null sources and weights below zero add
// nothing: 3, -2, null and 1 give 4. An empty pool gives 0.
int64_t CardDropDefinition::GetInternalTotalWeight() const {
  int64_t total = 0;
  for (const Ref<AbstractPoolSource>& source : m_cardPool) total += source ? source->weight() : 0;
  return total;
}

int64_t PackDefinition::GetTotalCardCount() const {
  int64_t count = 0;
  // The clamp keeps a negative count from cancelling out another drop: counts of 2, -1 and 3 give
  // 5, not 4.
  for (const Ref<CardDropDefinition>& drop : m_packContents)
    count += drop ? std::max(drop->m_numberOfCards, 0) : 0;
  return count;
}

}  // namespace mirrowen
