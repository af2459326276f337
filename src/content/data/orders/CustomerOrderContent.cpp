/*
 * Numbers the fields of the customer order records. Rewards and start conditions come in several
 * types, so their fields name the union that picks the type of an entry. The numbers belong to one
 * record at a time: the required packages are 8 in a story order and 1 in a timed one.
 */
#include "content/data/orders/CustomerOrderContent.h"

#include "content/data/conditions/DataCondition.h"
#include "content/data/cutscenes/CutsceneContent.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/BoardScenery.h"
#include "content/data/packages/PackageDatabase.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// No members, hence no fields. In the lists below some numbers are left out, such as 1 and 4 in
// the next one, so read a field's number from its entry and do not count lines.
MIRROWEN_FIELDS(AbstractCustomerOrderDefinition)

MIRROWEN_FIELDS(CustomerOrderDefinition,
                FIELD(0, m_items),
                FIELD(2, m_coinReward),
                FIELD(3, m_additionalReward).of(RewardItemInheritance),
                FIELD(5, m_customer))

MIRROWEN_FIELDS(StoryCustomerOrderDefinition,
                FIELD(1, m_introCutscene),
                FIELD(2, m_outroCutscene),
                FIELD(3, m_entryPoint),
                FIELD(4, m_startConditions).of(DataConditionInheritance),
                FIELD(6, m_startItems),
                FIELD(8, m_requiredFeaturePackages))

MIRROWEN_FIELDS(TimedCustomerOrderDefinition,
                FIELD(1, m_requiredFeaturePackages),
                FIELD(2, m_startConditions).of(DataConditionInheritance))

MIRROWEN_FIELDS(CustomerOrderReferenceDefinition, FIELD(1, m_orderReference))

MIRROWEN_FIELDS(EntityCustomerOrderItemDefinition, FIELD(1, m_entity))

MIRROWEN_UNION(CustomerOrderDefinitionInheritance)  // DRAFT

}  // namespace mirrowen
