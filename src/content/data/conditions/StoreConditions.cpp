/*
 * Gives the store conditions their numbered fields. Numbers are counted per class:
 * AbstractStoreCondition uses 1, and so do the product and offer conditions derived from it.
 */
#include "content/data/conditions/StoreConditions.h"

#include "content/data/conditions/StoreHistoryFilters.h"
#include "content/data/store/ActivationControls.h"
#include "content/data/store/StoreOfferId.h"
#include "content/data/store/StoreProductDefinition.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// m_timeFrame is declared with an abstract type, so it names the union that pairs each concrete
// time frame with a number. The three comparisons are enums and need no union.
MIRROWEN_FIELDS(AbstractStoreCondition,
                FIELD(1, m_seenComparison),
                FIELD(2, m_purchasedComparison),
                FIELD(3, m_activeComparison),
                FIELD(4, m_timeFrame).of(AbstractStoreConditionTimeFrameInheritance))

MIRROWEN_FIELDS(StoreProductCondition, FIELD(1, m_storeProduct))

MIRROWEN_FIELDS(StoreOfferCondition, FIELD(1, m_offerId))

MIRROWEN_FIELDS(StorePreviousOfferCondition,
                FIELD(5, m_storeProduct),
                FIELD(1, m_offerId),
                FIELD(2, m_seenRequirement),
                FIELD(3, m_canStillBeVisible),
                FIELD(4, m_purchasedRequirement))

MIRROWEN_FIELDS(EnergyChaserTriggerCondition, FIELD(1, m_offerId), FIELD(2, m_currencyId))

}  // namespace mirrowen
