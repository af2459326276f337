#include "content/data/conditions/StoreConditions.h"

#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(AbstractStoreCondition,
                FIELD(1, m_seenComparison),
                FIELD(2, m_purchasedComparison),
                FIELD(3, m_activeComparison),
                FIELD(4, m_timeFrame))

}  // namespace mirrowen
