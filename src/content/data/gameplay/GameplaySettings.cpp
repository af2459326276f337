/*
 * Pairs the fields of the settings shared by all merge boards with numbers for the content
 * framework. The blocker lists are a record of their own that the settings refer to, so their
 * numbers start again at 0.
 */
#include "content/data/gameplay/GameplaySettings.h"

#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/BoardScenery.h"
#include "content/data/gameplay/TimerCosts.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// GenericGameplaySettings below has 17 fields, but its numbers run from 2 to 30 with gaps and in
// no order. Counting lines therefore gives no free number: 18, for example, already belongs to
// m_extraCoinDefinition.
MIRROWEN_FIELDS(BlockerLists, FIELD(0, m_partialDirtEntities), FIELD(1, m_fullDirtEntities))

MIRROWEN_FIELDS(GenericGameplaySettings,
                FIELD(26, m_defaultBoard),
                FIELD(15, m_outOfEnergyPopupTemplate),
                FIELD(17, m_itemDetailsPopup),
                FIELD(19, m_itemDetailsGeneratorPopup),
                FIELD(23, m_rateUsPopup),
                FIELD(24, m_choiceChestPopup),
                FIELD(30, m_chestSpawnWarning),
                FIELD(14, m_energyRefillReward).of(RewardItemInheritance, 16),
                FIELD(2, m_defaultLayer),
                FIELD(9, m_generatorTimerCost),
                FIELD(18, m_extraCoinDefinition),
                FIELD(20, m_mergeToReachNextLevelDescription),
                FIELD(21, m_itemIsMaxLevelDescription),
                FIELD(27, m_recipeComponentDescription),
                FIELD(29, m_activationLimitBoosterDescription),
                FIELD(22, m_mergeOnNeighboursRange),
                FIELD(28, m_blockerLists))

}  // namespace mirrowen
