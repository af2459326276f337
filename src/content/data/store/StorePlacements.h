#pragma once

#include "content/data/ads/AdsDatabase.h"
#include "content/framework/LocString.h"
#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItem.h"
#include "content/framework/VeskItemReference.h"
#include "content/framework/VeskTableItem.h"
#include "engine/Time.h"

namespace mirrowen {

class AbstractStoreActivationControlDefinition;
class CurrencyAmount;
class PresencePlacementDefinition;

enum class PricePointSorting : int32_t { None = 0, PriceLowToHigh = 1, PriceHighToLow = 2 };

class AbstractStorePlacementFeatureDefinition : public VeskItem {
  MIRROWEN_RECORD(AbstractStorePlacementFeatureDefinition, VeskItem)

 protected:
  AbstractStorePlacementFeatureDefinition() = default;
};

// A place in the game where products can turn up. Code looks it up by its id.
class AbstractStorePlacementDefinition : public VeskTableItem {
 public:
  Ref<AbstractStoreActivationControlDefinition> m_activation;
  std::vector<Ref<AbstractStorePlacementFeatureDefinition>> m_Features;
  MIRROWEN_RECORD(AbstractStorePlacementDefinition, VeskTableItem)

 protected:
  AbstractStorePlacementDefinition() = default;
};

// One that is seen.
class PresencePlacementDefinition : public AbstractStorePlacementDefinition {
 public:
  VeskItemReference<PresencePlacementDefinition> m_ParentPlacement;
  Ref<VeskAssetReferenceWrapper> m_containerTemplate;
  MIRROWEN_RECORD(PresencePlacementDefinition, AbstractStorePlacementDefinition)
};

// A moment that code invokes.
class TriggerPlacementDefinition : public AbstractStorePlacementDefinition {
  MIRROWEN_RECORD(TriggerPlacementDefinition, AbstractStorePlacementDefinition)
};

class BankSectionPlacementDefinition : public PresencePlacementDefinition {
 public:
  LocString m_title;
  PricePointSorting m_pricePointSorting = PricePointSorting::None;
  MIRROWEN_RECORD(BankSectionPlacementDefinition, PresencePlacementDefinition)
};

class PopupPlacementDefinition : public PresencePlacementDefinition {
  MIRROWEN_RECORD(PopupPlacementDefinition, PresencePlacementDefinition)
};

// New products each time a cycle ends, for a price or for an ad. A cycle without length never ends.
class RefreshCyclePlacementFeatureDefinition : public AbstractStorePlacementFeatureDefinition {
 public:
  TimeSpan m_refreshTime;
  DateTime m_refreshCycleStart;
  Ref<CurrencyAmount> m_refreshCost;
  bool m_hasBoardRefreshAd = false;
  RewardedAdType m_refreshAdType = RewardedAdType::MainEnergy;
  bool m_hideWhenEmpty = false;
  bool m_refreshPlacementProducts = true;
  MIRROWEN_RECORD(RefreshCyclePlacementFeatureDefinition, AbstractStorePlacementFeatureDefinition)
};

// The highest comes first. (The misspelt name is stored.)
class SortPiorityPlacementFeatureDefinition : public AbstractStorePlacementFeatureDefinition {
 public:
  int32_t m_priority = 0;
  MIRROWEN_RECORD(SortPiorityPlacementFeatureDefinition, AbstractStorePlacementFeatureDefinition)
};

// Shows the products of other placements too.
class ProductProxyPlacementFeatureDefinition : public AbstractStorePlacementFeatureDefinition {
 public:
  std::vector<VeskItemReference<PresencePlacementDefinition>> m_placements;
  MIRROWEN_RECORD(ProductProxyPlacementFeatureDefinition, AbstractStorePlacementFeatureDefinition)
};

extern const IVeskUnion AbstractStorePlacementDefinitionInheritance;

extern const IVeskUnion AbstractStorePlacementFeatureDefinitionInheritance;

}  // namespace mirrowen
