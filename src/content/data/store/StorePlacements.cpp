/*
 * Sets up the field tables and unions for the places where the store shows offers. A placement has
 * an activation and a list of features, and the features add behaviour settings such as a refresh
 * cycle, a sort priority or a proxy for other placements. Two unions keep the families apart: one
 * numbers the kinds of placement from 0 to 4, the other the kinds of feature from 0 to 3, with the
 * abstract type at 0 in both.
 */
#include "content/data/store/StorePlacements.h"

#include "content/data/currency/CurrencyAmount.h"
#include "content/data/store/ActivationControls.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// Numbers belong to one record, so several tables below use 1 for unrelated members. They can also
// have gaps or stand out of order, as in the refresh cycle, where 7 and 8 come before 5 and 4
// isn't used.
MIRROWEN_FIELDS(AbstractStorePlacementFeatureDefinition)

MIRROWEN_FIELDS(AbstractStorePlacementDefinition,
                FIELD(3, m_activation).of(AbstractStoreActivationControlDefinitionInheritance),
                FIELD(1, m_Features).of(AbstractStorePlacementFeatureDefinitionInheritance))

MIRROWEN_FIELDS(PresencePlacementDefinition, FIELD(1, m_ParentPlacement), FIELD(2, m_containerTemplate))

MIRROWEN_FIELDS(TriggerPlacementDefinition)

MIRROWEN_FIELDS(BankSectionPlacementDefinition, FIELD(1, m_title), FIELD(2, m_pricePointSorting))

MIRROWEN_FIELDS(PopupPlacementDefinition)

MIRROWEN_FIELDS(RefreshCyclePlacementFeatureDefinition,
                FIELD(1, m_refreshTime),
                FIELD(2, m_refreshCycleStart),
                FIELD(3, m_refreshCost),
                FIELD(7, m_hasBoardRefreshAd),
                FIELD(8, m_refreshAdType),
                FIELD(5, m_hideWhenEmpty),
                FIELD(6, m_refreshPlacementProducts))

MIRROWEN_FIELDS(SortPiorityPlacementFeatureDefinition, FIELD(1, m_priority))

MIRROWEN_FIELDS(ProductProxyPlacementFeatureDefinition, FIELD(1, m_placements))

MIRROWEN_UNION(AbstractStorePlacementDefinitionInheritance,
               {&AbstractStorePlacementDefinition::Record, 0},
               {&PresencePlacementDefinition::Record, 1},
               {&TriggerPlacementDefinition::Record, 2},
               {&BankSectionPlacementDefinition::Record, 3},
               {&PopupPlacementDefinition::Record, 4})

MIRROWEN_UNION(AbstractStorePlacementFeatureDefinitionInheritance,
               {&AbstractStorePlacementFeatureDefinition::Record, 0},
               {&RefreshCyclePlacementFeatureDefinition::Record, 1},
               {&SortPiorityPlacementFeatureDefinition::Record, 2},
               {&ProductProxyPlacementFeatureDefinition::Record, 3})

}  // namespace mirrowen
