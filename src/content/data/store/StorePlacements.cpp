#include "content/data/store/StorePlacements.h"

#include "content/framework/Fields.h"
#include "content/data/store/ActivationControls.h"
#include "content/data/currency/CurrencyAmount.h"

namespace mirrowen {

MIRROWEN_FIELDS(AbstractStorePlacementFeatureDefinition)

MIRROWEN_FIELDS(AbstractStorePlacementDefinition,
                FIELD(1, m_Features).of(AbstractStorePlacementFeatureDefinitionInheritance),
                FIELD(3, m_activation).of(AbstractStoreActivationControlDefinitionInheritance))

MIRROWEN_FIELDS(PresencePlacementDefinition,
                FIELD(1, m_ParentPlacement),
                FIELD(2, m_containerTemplate))

MIRROWEN_FIELDS(BankSectionPlacementDefinition,
                FIELD(1, m_title),
                FIELD(2, m_pricePointSorting))

MIRROWEN_FIELDS(RefreshCyclePlacementFeatureDefinition,
                FIELD(1, m_refreshTime),
                FIELD(2, m_refreshCycleStart),
                FIELD(3, m_refreshCost),
                FIELD(5, m_hideWhenEmpty),
                FIELD(6, m_refreshPlacementProducts),
                FIELD(7, m_hasBoardRefreshAd),
                FIELD(8, m_refreshAdType))

MIRROWEN_FIELDS(SortPiorityPlacementFeatureDefinition,
                FIELD(1, m_priority))

MIRROWEN_FIELDS(ProductProxyPlacementFeatureDefinition,
                FIELD(1, m_placements))

MIRROWEN_UNION(AbstractStorePlacementFeatureDefinitionInheritance)  // DRAFT

MIRROWEN_UNION(AbstractStorePlacementDefinitionInheritance)  // DRAFT

}  // namespace mirrowen
