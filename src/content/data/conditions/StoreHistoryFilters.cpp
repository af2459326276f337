/*
 * Gives time frames and purchase filters their numbered fields, and ties each family together in a
 * union of record types and numbers. Fields such as m_timeFrame and m_filters name these unions,
 * so a new subclass needs a row here as well as its own field list.
 */
#include "content/data/conditions/StoreHistoryFilters.h"

#include "content/data/store/ActivationControls.h"
#include "content/data/store/StoreOfferId.h"
#include "content/data/store/StorePlacements.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// Empty because the base adds no data; the subclasses start their own numbers at 1.
MIRROWEN_FIELDS(AbstractStoreConditionTimeFrame)

MIRROWEN_FIELDS(TimeOffsetTimeFrame, FIELD(1, m_timeOffset), FIELD(2, m_compare))

MIRROWEN_FIELDS(DateRangeTimeFrame, FIELD(1, m_startDate), FIELD(2, m_endDate))

MIRROWEN_FIELDS(GameSessionTimeFrame, FIELD(1, m_logic))

MIRROWEN_UNION(AbstractStoreConditionTimeFrameInheritance,
               {&AbstractStoreConditionTimeFrame::Record, 0},
               {&TimeOffsetTimeFrame::Record, 1},
               {&DateRangeTimeFrame::Record, 2},
               {&GameSessionTimeFrame::Record, 3})

MIRROWEN_FIELDS(AbstractFilterRule, FIELD(0, m_rule))

MIRROWEN_FIELDS(OfferIdFilterRule, FIELD(1, m_offerId))

MIRROWEN_FIELDS(PlacementFilterRule, FIELD(1, m_placement))

MIRROWEN_UNION(AbstractFilterRuleInheritance,
               {&AbstractFilterRule::Record, 0},
               {&OfferIdFilterRule::Record, 1},
               {&PlacementFilterRule::Record, 2})

}  // namespace mirrowen
