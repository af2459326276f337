/*
 * Describes the product features as records: one table of numbered fields for each class, and one
 * union that gives each feature class a number from 0 to 23. AbstractStoreProductDefinition names
 * this union for its m_productFeatures, because that list holds references to the common base
 * class while its elements are of many derived classes. PlacementConditionRow has a table but no
 * place in the union, since it is not a feature itself but a row inside
 * PopupStoreProductFeatureDefinition. The union's order is its own:
 * AbstractTriggerPlacementStoreProductFeatureDefinition is declared near the top of the header,
 * yet has 16.
 */
#include "content/data/store/StoreProductFeatures.h"

#include "content/data/conditions/DataCondition.h"
#include "content/data/store/PricePointDefinitions.h"
#include "content/data/store/StoreOfferId.h"
#include "content/data/store/StorePlacements.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// An empty table belongs to a class that adds no members, here and for
// TipJarProductFeatureDefinition. Numbers count per class, so m_entrypoint has 1 although the
// m_placement that its class inherits has 1 too. Within a table the lines follow the header, not
// the numbers: the popup feature runs 1, 2, 3, 6, 4, 5, and the stock feature 1, 2, 5, 3, 4. A new
// member can therefore stand anywhere in its table, as long as its number is unused there, such as
// 7 for the popup feature.
MIRROWEN_FIELDS(AbstractStoreProductFeatureDefinition)

MIRROWEN_FIELDS(AbstractPlacementStoreProductFeatureDefinition, FIELD(1, m_placement))

MIRROWEN_FIELDS(AbstractTriggerPlacementStoreProductFeatureDefinition, FIELD(1, m_placement))

MIRROWEN_FIELDS(StockStoreProductFeatureDefinition,
                FIELD(1, m_maxStock),
                FIELD(2, m_deactivateWhenNoStock),
                FIELD(5, m_hideWhenNoStock),
                FIELD(3, m_restockOnPlacementRefresh),
                FIELD(4, m_showStockOnDisplays))

MIRROWEN_FIELDS(ValueCalloutStoreProductFeatureDefinition,
                FIELD(1, m_calloutText),
                FIELD(2, m_calloutReplacements),
                FIELD(3, m_calloutCategory))

MIRROWEN_FIELDS(ThumbnailStoreProductFeatureDefinition, FIELD(1, m_thumbnail))

MIRROWEN_FIELDS(EntryPointStoreProductFeatureDefinition, FIELD(1, m_entrypoint))

MIRROWEN_FIELDS(PlacementConditionRow,
                FIELD(0, m_placement),
                FIELD(1, m_startConditions).of(DataConditionInheritance))

MIRROWEN_FIELDS(PopupStoreProductFeatureDefinition,
                FIELD(1, m_popup),
                FIELD(2, m_useAsDefaultPopup),
                FIELD(3, m_showOnProductBecomingAvailable),
                FIELD(6, m_showOnlyInMeta),
                FIELD(4, m_placements),
                FIELD(5, m_size))

MIRROWEN_FIELDS(DurationStoreProductFeatureDefinition, FIELD(1, m_duration), FIELD(2, m_displayOnly))

MIRROWEN_FIELDS(DiscountStoreProductFeatureDefinition, FIELD(1, m_discountedPricePoint))

MIRROWEN_FIELDS(SectionCellProductFeatureDefinition, FIELD(1, m_size), FIELD(2, m_customCellTemplate))

MIRROWEN_FIELDS(InfoPopupProductFeatureDefinition, FIELD(1, m_popup))

MIRROWEN_FIELDS(TipJarProductFeatureDefinition)

MIRROWEN_FIELDS(ReEvaluateOnRefreshProductFeatureDefinition)

MIRROWEN_FIELDS(SortPriorityFeatureProductDefinition, FIELD(1, m_priority))

MIRROWEN_FIELDS(ConditionalAvailabilityProductFeatureDefinition,
                FIELD(1, m_startConditions).of(DataConditionInheritance))

MIRROWEN_FIELDS(OfferIdProductFeatureDefinition, FIELD(1, m_offerId))

MIRROWEN_FIELDS(PopupTriggerStoreProductFeatureDefinition, FIELD(1, m_popup))

MIRROWEN_FIELDS(CustomPopupStorePurchaseSuccessFeatureDefinition, FIELD(1, m_popup))

MIRROWEN_FIELDS(ReEvaluateOnPurchaseProductFeatureDefinition)

MIRROWEN_FIELDS(MetaItemPreviewProductFeatureDefinition, FIELD(1, m_popup))

MIRROWEN_FIELDS(ReEvaluateOnTriggerFeatureDefinition)

MIRROWEN_FIELDS(CustomItemShopPurchaseSuccessFeatureDefinition)

MIRROWEN_FIELDS(BonusResourceProductFeatureDefinition, FIELD(1, m_originalAmount))

MIRROWEN_UNION(AbstractStoreProductFeatureDefinitionInheritance,
               {&AbstractStoreProductFeatureDefinition::Record, 0},
               {&AbstractPlacementStoreProductFeatureDefinition::Record, 1},
               {&StockStoreProductFeatureDefinition::Record, 2},
               {&ValueCalloutStoreProductFeatureDefinition::Record, 3},
               {&ThumbnailStoreProductFeatureDefinition::Record, 4},
               {&EntryPointStoreProductFeatureDefinition::Record, 5},
               {&PopupStoreProductFeatureDefinition::Record, 6},
               {&DurationStoreProductFeatureDefinition::Record, 7},
               {&DiscountStoreProductFeatureDefinition::Record, 8},
               {&SectionCellProductFeatureDefinition::Record, 9},
               {&InfoPopupProductFeatureDefinition::Record, 10},
               {&TipJarProductFeatureDefinition::Record, 11},
               {&ReEvaluateOnRefreshProductFeatureDefinition::Record, 12},
               {&SortPriorityFeatureProductDefinition::Record, 13},
               {&ConditionalAvailabilityProductFeatureDefinition::Record, 14},
               {&OfferIdProductFeatureDefinition::Record, 15},
               {&AbstractTriggerPlacementStoreProductFeatureDefinition::Record, 16},
               {&PopupTriggerStoreProductFeatureDefinition::Record, 17},
               {&CustomPopupStorePurchaseSuccessFeatureDefinition::Record, 18},
               {&ReEvaluateOnPurchaseProductFeatureDefinition::Record, 19},
               {&MetaItemPreviewProductFeatureDefinition::Record, 20},
               {&ReEvaluateOnTriggerFeatureDefinition::Record, 21},
               {&CustomItemShopPurchaseSuccessFeatureDefinition::Record, 22},
               {&BonusResourceProductFeatureDefinition::Record, 23})

}  // namespace mirrowen
