#include "content/data/conditions/BoardAndOrderConditions.h"

#include "content/framework/Fields.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/orders/OrderSlots.h"

namespace mirrowen {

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
                FIELD(1, m_orders),
                FIELD(3, m_logic))

MIRROWEN_FIELDS(CustomerOrderSlotPopulatedCondition,
                FIELD(1, m_slotDefinition))

}  // namespace mirrowen
