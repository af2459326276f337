/*
 * Ties the settings of a board's bubbles to field numbers, together with the two kinds of chance
 * entry that the settings hold lists of: by gem price and by merge path.
 */
#include "content/data/gameplay/BonusItemSettings.h"

#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// Both entry types keep the chance in field 1 and differ in field 0, a price in one and a merge
// path in the other. The settings use 1 to 17 without a gap, though the list does not follow that
// order.
MIRROWEN_FIELDS(GemPriceChance, FIELD(0, m_costThreshold), FIELD(1, m_spawnChance))
MIRROWEN_FIELDS(ItemPathChance, FIELD(0, m_mergePath), FIELD(1, m_spawnChance))

MIRROWEN_FIELDS(BonusItemSettings,
                FIELD(6, m_unlockAtPlayerLevel),
                FIELD(1, m_claimTime),
                FIELD(2, m_itemToSpawnOnSell),
                FIELD(3, m_blockerDefinition),
                FIELD(7, m_description),
                FIELD(17, m_enableBubbleChain),
                FIELD(4, m_bubblesOnBoardLimit),
                FIELD(5, m_maxSpawnChance),
                FIELD(8, m_gemPriceChanceData),
                FIELD(9, m_itemPathChanceData),
                FIELD(10, m_gemPricePurchaseBonus),
                FIELD(11, m_gemPricePurchaseSpan),
                FIELD(12, m_itemPathPurchaseBonus),
                FIELD(13, m_itemPathPurchaseSpan),
                FIELD(14, m_hardOrderBonus),
                FIELD(16, m_veryHardOrderBonus),
                FIELD(15, m_maxEntriesInPurchaseHistory))

}  // namespace mirrowen
