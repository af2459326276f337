/*
 * Gives the fields of backgrounds, customers and entity layers their numbers; the table items
 * start at 1, and the celebration, a plain item, starts at 0.
 */
#include "content/data/gameplay/BoardScenery.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(CoreBackgroundDefinition, FIELD(1, m_boardBackground), FIELD(2, m_shelfBackground))
MIRROWEN_FIELDS(CoreCustomerRewardCelebration, FIELD(0, m_title))
MIRROWEN_FIELDS(CoreCustomerDefinition, FIELD(1, m_customerTemplate), FIELD(2, m_celebrationMessages))
MIRROWEN_UNION(CoreCustomerDefinitionInheritance, {&CoreCustomerDefinition::Record, 0})
MIRROWEN_FIELDS(EntityLayer, FIELD(1, m_order))

}  // namespace mirrowen
