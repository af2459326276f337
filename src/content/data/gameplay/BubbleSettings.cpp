/*
 * Ties the members of the bubble settings and of their two kinds of chance entry to field numbers.
 * The two lists in the settings name no union, unlike lists whose elements may be of several
 * types.
 */
#include "content/data/gameplay/BubbleSettings.h"

#include "content/framework/Fields.h"
#include "content/data/gameplay/BoardItemDefinitions.h"

namespace mirrowen {

// Each number from 1 to 17 is used once, so 18 is the first one above them for a new setting. In
// both chance entries field 0 says what the chance is for, and field 1 is the chance.
MIRROWEN_FIELDS(BonusItemSettings,
                FIELD(1, m_claimTime),
                FIELD(2, m_itemToSpawnOnSell),
                FIELD(3, m_blockerDefinition),
                FIELD(4, m_bubblesOnBoardLimit),
                FIELD(5, m_maxSpawnChance),
                FIELD(6, m_unlockAtPlayerLevel),
                FIELD(7, m_description),
                FIELD(8, m_gemPriceChanceData),
                FIELD(9, m_itemPathChanceData),
                FIELD(10, m_gemPricePurchaseBonus),
                FIELD(11, m_gemPricePurchaseSpan),
                FIELD(12, m_itemPathPurchaseBonus),
                FIELD(13, m_itemPathPurchaseSpan),
                FIELD(14, m_hardOrderBonus),
                FIELD(15, m_maxEntriesInPurchaseHistory),
                FIELD(16, m_veryHardOrderBonus),
                FIELD(17, m_enableBubbleChain))

MIRROWEN_FIELDS(GemPriceChance,
                FIELD(0, m_costThreshold),
                FIELD(1, m_spawnChance))

MIRROWEN_FIELDS(ItemPathChance,
                FIELD(0, m_mergePath),
                FIELD(1, m_spawnChance))

}  // namespace mirrowen
