#include "content/data/gameplay/TimerCosts.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(TimerCostDefinition,
                FIELD(1, m_currencyId),
                FIELD(2, m_timeCost))

MIRROWEN_FIELDS(TimerCostDefinitionItem,
                FIELD(0, m_time),
                FIELD(1, m_cost))

}  // namespace mirrowen
