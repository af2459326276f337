/*
 * Numbers the members of the board and order rules, so that a record in content can be matched to
 * its class. The order lists also name CustomerOrderDefinitionInheritance, the union that tells
 * which kinds of order reference they can hold.
 */
#include "content/data/conditions/BoardAndOrderConditions.h"

#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/orders/CustomerOrderDefinition.h"
#include "content/data/orders/OrderSlots.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// A number stays with its member: renumbering m_level or m_logic would make existing content fill
// the wrong one.
MIRROWEN_FIELDS(MergePathItemOnBoardCondition,
                FIELD(1, m_path),
                FIELD(2, m_level),
                FIELD(3, m_logic),
                FIELD(4, m_checkStorage))

MIRROWEN_FIELDS(SelectedItemIsHighestLevelCondition,
                FIELD(1, m_isNotHighestLevel),
                FIELD(2, m_isUnique),
                FIELD(3, m_checkStorage))

MIRROWEN_FIELDS(CustomerOrderStartedCondition,
                FIELD(1, m_orders).of(CustomerOrderDefinitionInheritance),
                FIELD(3, m_logic))

MIRROWEN_FIELDS(CustomerOrderCompletedCondition,
                FIELD(1, m_orders).of(CustomerOrderDefinitionInheritance),
                FIELD(3, m_logic))

MIRROWEN_FIELDS(CustomerOrderSlotPopulatedCondition, FIELD(1, m_slotDefinition))

MIRROWEN_FIELDS(CustomerOrderSlotEnteredCooldownCondition, FIELD(1, m_slotDefinition))

}  // namespace mirrowen
