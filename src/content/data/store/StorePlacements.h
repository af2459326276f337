#pragma once

#include "content/data/ads/AdsDatabase.h"
#include "content/framework/LocString.h"
#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"
#include "engine/Time.h"

namespace mirrowen {

class AbstractStoreActivationControlDefinition;
class CurrencyAmount;

class AbstractStorePlacementFeatureDefinition;
class PresencePlacementDefinition;

enum class PricePointSorting : int32_t {
  None = 0,
  PriceLowToHigh = 1,
  PriceHighToLow = 2,
};

// DRAFT
class AbstractStorePlacementFeatureDefinition : public VeskItem {
  MIRROWEN_RECORD(AbstractStorePlacementFeatureDefinition, VeskItem)
};

class AbstractStorePlacementDefinition : public VeskTableItem {
 public:
  std::vector<Ref<AbstractStorePlacementFeatureDefinition>> m_Features;
  Ref<AbstractStoreActivationControlDefinition> m_activation;
  MIRROWEN_RECORD(AbstractStorePlacementDefinition, VeskTableItem)
};

class PresencePlacementDefinition : public AbstractStorePlacementDefinition {
 public:
  VeskItemReference<PresencePlacementDefinition> m_ParentPlacement;
  Ref<VeskAssetReferenceWrapper> m_containerTemplate;
  MIRROWEN_RECORD(PresencePlacementDefinition, AbstractStorePlacementDefinition)
};

class BankSectionPlacementDefinition : public PresencePlacementDefinition {
 public:
  LocString m_title;
  PricePointSorting m_pricePointSorting = {};
  MIRROWEN_RECORD(BankSectionPlacementDefinition, PresencePlacementDefinition)
};

class RefreshCyclePlacementFeatureDefinition : public AbstractStorePlacementFeatureDefinition {
 public:
  TimeSpan m_refreshTime;
  DateTime m_refreshCycleStart;  // DRAFT absent: minimum date-time
  Ref<CurrencyAmount> m_refreshCost;
  bool m_hideWhenEmpty = false;
  bool m_refreshPlacementProducts = true;
  bool m_hasBoardRefreshAd = false;
  RewardedAdType m_refreshAdType = {};
  MIRROWEN_RECORD(RefreshCyclePlacementFeatureDefinition, AbstractStorePlacementFeatureDefinition)
};

class SortPiorityPlacementFeatureDefinition : public AbstractStorePlacementFeatureDefinition {
 public:
  int32_t m_priority = 0;
  MIRROWEN_RECORD(SortPiorityPlacementFeatureDefinition, AbstractStorePlacementFeatureDefinition)
};

class ProductProxyPlacementFeatureDefinition : public AbstractStorePlacementFeatureDefinition {
 public:
  std::vector<VeskItemReference<PresencePlacementDefinition>> m_placements;
  MIRROWEN_RECORD(ProductProxyPlacementFeatureDefinition, AbstractStorePlacementFeatureDefinition)
};

extern const IVeskUnion AbstractStorePlacementFeatureDefinitionInheritance;

extern const IVeskUnion AbstractStorePlacementDefinitionInheritance;

}  // namespace mirrowen
