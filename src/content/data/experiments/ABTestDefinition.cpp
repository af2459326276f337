/*
 * Lists the numbered fields of the older test records, and the union that tells the kinds of
 * variant in m_variants apart by a number from 0 to 3. The entity replacement is a plain pair and
 * no variant, so it isn't in the union.
 */
#include "content/data/experiments/ABTestDefinition.h"

#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// Each record counts for itself: the derived variants use 1 again, which is m_weight here.
MIRROWEN_FIELDS(ABTestVariant, FIELD(0, m_variantId), FIELD(1, m_weight))

MIRROWEN_FIELDS(ABTestVariantInt, FIELD(1, m_intValue))

MIRROWEN_FIELDS(ABTestVariantBool, FIELD(1, m_boolValue))

MIRROWEN_FIELDS(ABTestVariantEntityReplacement,
                FIELD(0, m_entityDefinition),
                FIELD(1, m_replacementDefinition))

MIRROWEN_FIELDS(ABTestVariantEntity, FIELD(1, m_entityDefinitions), FIELD(2, m_entityReplacements))

MIRROWEN_UNION(ABTestVariantInheritance,
               {&ABTestVariant::Record, 0},
               {&ABTestVariantInt::Record, 1},
               {&ABTestVariantBool::Record, 2},
               {&ABTestVariantEntity::Record, 3})

MIRROWEN_FIELDS(experiments::ABTestDefinition,
                FIELD(1, m_variants).of(ABTestVariantInheritance),
                FIELD(3, m_active),
                FIELD(4, m_newUsersOnly),
                FIELD(5, m_committed),
                FIELD(6, m_committedIndex))

}  // namespace mirrowen
