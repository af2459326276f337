/*
 * Numbers the fields of StoreSpendOverTime; 6 is not in use. The time frame and the filters can be
 * of several types, so each names the union that lists them.
 */
#include "content/data/conditions/StoreSpendOverTime.h"

#include "content/data/conditions/StoreHistoryFilters.h"
#include "content/data/store/StorePlacements.h"
#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(StoreSpendOverTime,
                FIELD(1, m_parameter),
                FIELD(2, m_logic),
                FIELD(3, m_minValue),
                FIELD(4, m_maxValue),
                FIELD(5, m_timeFrame).of(AbstractStoreConditionTimeFrameInheritance),
                FIELD(7, m_placement),
                FIELD(8, m_filters).of(AbstractFilterRuleInheritance))

}  // namespace mirrowen
