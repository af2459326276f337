/*
 * Describes products by their store id and by what the buyer receives. StoreProductDefinition
 * holds what the products share, and the two classes derived from it differ only in delivering a
 * list or a single entry. Both deliver through StoreDeliverableWithAmount, which joins an item
 * number to an amount and can refer to a timer.
 */
#pragma once

#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class MockMetadata;
class SaleStartRequirements;
class TimerDefinition;

// Named ahead of its definition because the bundle and item classes above it hold references to
// it.
class StoreDeliverableWithAmount;

enum class DeliverableItemType : int32_t {};  // DRAFT

class StoreProductDefinition : public VeskItem {
 public:
  int32_t m_thing = 0;
  std::string m_storeId;
  Ref<MockMetadata> m_mockStoreData;
  Ref<VeskAssetReferenceWrapper> m_productViewTemplate;
  bool m_uniquePurchase = false;
  int32_t m_timedSale = 0;  // DRAFT timed-sale union: value
  MIRROWEN_RECORD(StoreProductDefinition, VeskItem)
};

class BundleProductDefinition : public StoreProductDefinition {
 public:
  std::vector<Ref<StoreDeliverableWithAmount>> m_deliverableItems;
  MIRROWEN_RECORD(BundleProductDefinition, StoreProductDefinition)
};

class ItemProductDefinition : public StoreProductDefinition {
 public:
  Ref<StoreDeliverableWithAmount> m_deliverableItem;
  MIRROWEN_RECORD(ItemProductDefinition, StoreProductDefinition)
};

class StoreDeliverableWithAmount : public VeskItem {
 public:
  int32_t m_item = 0;
  // An entry whose amount is left unset has 0, not 1.
  int32_t m_amount = 0;
  bool m_displayAsPrimary = false;
  VeskItemReference<TimerDefinition> m_timer;
  MIRROWEN_RECORD(StoreDeliverableWithAmount, VeskItem)
};

class DeliverableItemDefinition : public VeskItem {
 public:
  int32_t m_thing = 0;
  Ref<VeskAssetReferenceWrapper> m_itemTypeTemplate;
  DeliverableItemType m_itemType = {};
  int32_t m_itemId = 0;
  MIRROWEN_RECORD(DeliverableItemDefinition, VeskItem)
};

class TimedSale : public VeskItem {
 public:
  std::vector<Ref<SaleStartRequirements>> m_startRequirements;
  VeskItemReference<TimerDefinition> m_timer;
  bool m_isOneTime = false;
  Ref<VeskAssetReferenceWrapper> m_metaHudTemplate;
  Ref<VeskAssetReferenceWrapper> m_salePopupTemplate;
  MIRROWEN_RECORD(TimedSale, VeskItem)
};

extern const IVeskUnion TimedSaleInheritance;

}  // namespace mirrowen
