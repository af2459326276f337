/*
 * Declares the features that can be attached to a store product, each a small class that holds
 * data and no behaviour. A product lists them in m_productFeatures, and
 * AbstractStoreProductDefinition::GetFeatures merges that list with those of its bases by exact
 * class. A product therefore ends up with at most one feature of each class, and its own replaces
 * an inherited one as a whole. Features that belong to a place in the game derive from one of two
 * placement bases.
 */
#pragma once

#include "content/framework/LocString.h"
#include "content/framework/SkinReferences.h"
#include "content/framework/VeskItem.h"
#include "content/framework/VeskItemReference.h"
#include "engine/Time.h"

namespace mirrowen {

class AbstractStorePlacementDefinition;
class DataCondition;
class StoreOfferId;
class StorePricePointDefinition;
class TriggerPlacementDefinition;

enum class PlacementSize : int32_t { Small = 0, Medium = 1, Large = 2 };

enum class ValueCalloutStoreProductFeatureCategory : int32_t { Default = 0, Premium = 1 };

// What a product can do besides being bought.
class AbstractStoreProductFeatureDefinition : public VeskItem {
  MIRROWEN_RECORD(AbstractStoreProductFeatureDefinition, VeskItem)

 protected:
  // Protected, so that other code creates one of the derived features instead.
  AbstractStoreProductFeatureDefinition() = default;
};

// One that binds the product to a placement.
class AbstractPlacementStoreProductFeatureDefinition : public AbstractStoreProductFeatureDefinition {
 public:
  VeskItemReference<AbstractStorePlacementDefinition> m_placement;
  MIRROWEN_RECORD(AbstractPlacementStoreProductFeatureDefinition, AbstractStoreProductFeatureDefinition)

 protected:
  AbstractPlacementStoreProductFeatureDefinition() = default;
};

// Accepts only trigger placements. It does not derive from
// AbstractPlacementStoreProductFeatureDefinition, so a search for that class does not find these
// features.
class AbstractTriggerPlacementStoreProductFeatureDefinition : public AbstractStoreProductFeatureDefinition {
 public:
  VeskItemReference<TriggerPlacementDefinition> m_placement;
  MIRROWEN_RECORD(AbstractTriggerPlacementStoreProductFeatureDefinition,
                  AbstractStoreProductFeatureDefinition)

 protected:
  AbstractTriggerPlacementStoreProductFeatureDefinition() = default;
};

// Values are not mixed with those of a base product. If the base has m_maxStock 10 and
// m_hideWhenNoStock true, and the product brings a feature with only m_maxStock 3 set, the result
// is 3 and false.
class StockStoreProductFeatureDefinition : public AbstractStoreProductFeatureDefinition {
 public:
  // No count of goods can be -1, so an untouched value differs from a stock of 0.
  int32_t m_maxStock = -1;
  bool m_deactivateWhenNoStock = false;
  bool m_hideWhenNoStock = false;
  // The only flag here that starts as true.
  bool m_restockOnPlacementRefresh = true;
  bool m_showStockOnDisplays = false;
  MIRROWEN_RECORD(StockStoreProductFeatureDefinition, AbstractStoreProductFeatureDefinition)
};

class ValueCalloutStoreProductFeatureDefinition : public AbstractStoreProductFeatureDefinition {
 public:
  LocString m_calloutText;
  std::vector<std::string> m_calloutReplacements;
  ValueCalloutStoreProductFeatureCategory m_calloutCategory =
      ValueCalloutStoreProductFeatureCategory::Default;
  MIRROWEN_RECORD(ValueCalloutStoreProductFeatureDefinition, AbstractStoreProductFeatureDefinition)
};

class ThumbnailStoreProductFeatureDefinition : public AbstractStoreProductFeatureDefinition {
 public:
  SkinAssetReference m_thumbnail;
  MIRROWEN_RECORD(ThumbnailStoreProductFeatureDefinition, AbstractStoreProductFeatureDefinition)
};

class EntryPointStoreProductFeatureDefinition : public AbstractPlacementStoreProductFeatureDefinition {
 public:
  SkinAssetReference m_entrypoint;
  MIRROWEN_RECORD(EntryPointStoreProductFeatureDefinition, AbstractPlacementStoreProductFeatureDefinition)
};

// A moment that shows a product's popup, while its conditions hold.
class PlacementConditionRow : public VeskItem {
 public:
  // The general placement type, so a row can name a trigger as well as a placement that is seen.
  VeskItemReference<AbstractStorePlacementDefinition> m_placement;
  std::vector<Ref<DataCondition>> m_startConditions;
  MIRROWEN_RECORD(PlacementConditionRow, VeskItem)
};

class PopupStoreProductFeatureDefinition : public AbstractStoreProductFeatureDefinition {
 public:
  SkinAssetReference m_popup;
  bool m_useAsDefaultPopup = false;
  bool m_showOnProductBecomingAvailable = false;
  bool m_showOnlyInMeta = false;
  // One popup can have many moments, each with its own conditions. They need to share a feature,
  // because a second one of this class would replace the first in GetFeatures.
  std::vector<Ref<PlacementConditionRow>> m_placements;
  PlacementSize m_size = PlacementSize::Small;
  MIRROWEN_RECORD(PopupStoreProductFeatureDefinition, AbstractStoreProductFeatureDefinition)
};

class DurationStoreProductFeatureDefinition : public AbstractStoreProductFeatureDefinition {
 public:
  TimeSpan m_duration;
  bool m_displayOnly = false;
  MIRROWEN_RECORD(DurationStoreProductFeatureDefinition, AbstractStoreProductFeatureDefinition)
};

class DiscountStoreProductFeatureDefinition : public AbstractStoreProductFeatureDefinition {
 public:
  // Refers to a whole price point, not to a percentage or an amount to take off.
  VeskItemReference<StorePricePointDefinition> m_discountedPricePoint;
  MIRROWEN_RECORD(DiscountStoreProductFeatureDefinition, AbstractStoreProductFeatureDefinition)
};

// Can stand beside an EntryPointStoreProductFeatureDefinition with another placement, since the
// merge tells the two classes apart.
class SectionCellProductFeatureDefinition : public AbstractPlacementStoreProductFeatureDefinition {
 public:
  PlacementSize m_size = PlacementSize::Small;
  SkinAssetReference m_customCellTemplate;
  MIRROWEN_RECORD(SectionCellProductFeatureDefinition, AbstractPlacementStoreProductFeatureDefinition)
};

class InfoPopupProductFeatureDefinition : public AbstractStoreProductFeatureDefinition {
 public:
  SkinAssetReference m_popup;
  MIRROWEN_RECORD(InfoPopupProductFeatureDefinition, AbstractStoreProductFeatureDefinition)
};

// Carries no data: its presence in the list is the information. A product cannot drop one that it
// inherits, because GetFeatures only adds and replaces.
class TipJarProductFeatureDefinition : public AbstractStoreProductFeatureDefinition {
  MIRROWEN_RECORD(TipJarProductFeatureDefinition, AbstractStoreProductFeatureDefinition)
};

class ReEvaluateOnRefreshProductFeatureDefinition : public AbstractPlacementStoreProductFeatureDefinition {
  MIRROWEN_RECORD(ReEvaluateOnRefreshProductFeatureDefinition, AbstractPlacementStoreProductFeatureDefinition)
};

// Ranks a product. SortPiorityPlacementFeatureDefinition holds the priority of a placement.
class SortPriorityFeatureProductDefinition : public AbstractStoreProductFeatureDefinition {
 public:
  int32_t m_priority = 0;
  MIRROWEN_RECORD(SortPriorityFeatureProductDefinition, AbstractStoreProductFeatureDefinition)
};

class ConditionalAvailabilityProductFeatureDefinition : public AbstractStoreProductFeatureDefinition {
 public:
  // A product's own list replaces the inherited one, so base conditions that should still hold
  // must be repeated.
  std::vector<Ref<DataCondition>> m_startConditions;
  MIRROWEN_RECORD(ConditionalAvailabilityProductFeatureDefinition, AbstractStoreProductFeatureDefinition)
};

class OfferIdProductFeatureDefinition : public AbstractStoreProductFeatureDefinition {
 public:
  VeskItemReference<StoreOfferId> m_offerId;
  MIRROWEN_RECORD(OfferIdProductFeatureDefinition, AbstractStoreProductFeatureDefinition)
};

// Ties one popup to one trigger placement, without the conditions that a PlacementConditionRow
// has.
class PopupTriggerStoreProductFeatureDefinition
    : public AbstractTriggerPlacementStoreProductFeatureDefinition {
 public:
  SkinAssetReference m_popup;
  MIRROWEN_RECORD(PopupTriggerStoreProductFeatureDefinition,
                  AbstractTriggerPlacementStoreProductFeatureDefinition)
};

class CustomPopupStorePurchaseSuccessFeatureDefinition : public AbstractStoreProductFeatureDefinition {
 public:
  SkinAssetReference m_popup;
  MIRROWEN_RECORD(CustomPopupStorePurchaseSuccessFeatureDefinition, AbstractStoreProductFeatureDefinition)
};

// Has no placement, unlike the refresh and trigger variants.
class ReEvaluateOnPurchaseProductFeatureDefinition : public AbstractStoreProductFeatureDefinition {
  MIRROWEN_RECORD(ReEvaluateOnPurchaseProductFeatureDefinition, AbstractStoreProductFeatureDefinition)
};

class MetaItemPreviewProductFeatureDefinition : public AbstractStoreProductFeatureDefinition {
 public:
  SkinAssetReference m_popup;
  MIRROWEN_RECORD(MetaItemPreviewProductFeatureDefinition, AbstractStoreProductFeatureDefinition)
};

// Despite the name, the inherited m_placement is not limited to trigger placements.
class ReEvaluateOnTriggerFeatureDefinition : public AbstractPlacementStoreProductFeatureDefinition {
  MIRROWEN_RECORD(ReEvaluateOnTriggerFeatureDefinition, AbstractPlacementStoreProductFeatureDefinition)
};

class CustomItemShopPurchaseSuccessFeatureDefinition : public AbstractStoreProductFeatureDefinition {
  MIRROWEN_RECORD(CustomItemShopPurchaseSuccessFeatureDefinition, AbstractStoreProductFeatureDefinition)
};

// Displays show how much the bonus adds to this.
class BonusResourceProductFeatureDefinition : public AbstractStoreProductFeatureDefinition {
 public:
  int32_t m_originalAmount = 0;
  MIRROWEN_RECORD(BonusResourceProductFeatureDefinition, AbstractStoreProductFeatureDefinition)
};

// A new feature class needs an entry in this union with an unused number, 24 being the next,
// besides its own field table.
extern const IVeskUnion AbstractStoreProductFeatureDefinitionInheritance;

}  // namespace mirrowen
