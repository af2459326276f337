/*
 * Lists the numbered fields of the variant, of its entity form, and of the pair that names an
 * entity and its replacement. The entity form lists just what it adds to the base.
 */
#include "content/data/experiments/ABTestDefinitions.h"

#include "content/framework/Fields.h"
#include "content/data/gameplay/BoardItemDefinitions.h"

namespace mirrowen {

MIRROWEN_FIELDS(ABTestVariant,
                FIELD(0, m_variantId),
                FIELD(1, m_weight))

MIRROWEN_FIELDS(ABTestVariantEntity,
                FIELD(1, m_entityDefinitions),
                FIELD(2, m_entityReplacements))

MIRROWEN_FIELDS(ABTestVariantEntityReplacement,
                FIELD(0, m_entityDefinition),
                FIELD(1, m_replacementDefinition))

MIRROWEN_UNION(ABTestVariantInheritance)  // DRAFT

}  // namespace mirrowen
