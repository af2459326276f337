/*
 * Lists the fields of the records from which boards make up orders: the kinds of order, the slots,
 * and the difficulty entries of which both hold lists.
 */
#include "content/data/orders/OrderGenerationSettings.h"

#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// An enum wrapped in a record, as the lists that use it hold Refs to items.
MIRROWEN_FIELDS(ExclusionDifficulty, FIELD(0, m_difficulty))

MIRROWEN_FIELDS(OrderGenerationSettings,
                FIELD(11, m_enableAtLevel),
                FIELD(1, m_type),
                FIELD(2, m_difficulty),
                FIELD(3, m_cooldown),
                FIELD(4, m_lowerEffortValue),
                FIELD(5, m_upperEffortValue),
                FIELD(6, m_additionalItemChance),
                FIELD(8, m_ignorePreviousNumPaths),
                FIELD(9, m_potentialMergePaths),
                FIELD(10, m_difficultyToExcludeFrom))

MIRROWEN_FIELDS(OrderGenerationSlot, FIELD(0, m_id), FIELD(1, m_excludeDifficulties))

}  // namespace mirrowen
