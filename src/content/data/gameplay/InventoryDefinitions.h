#pragma once

#include "content/data/currency/CurrencyAmount.h"
#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class GameEntityDefinition;

class InventoryCost;
class UnlockItemData;

class InventoryDefinition : public VeskTableItem {
 public:
  int32_t m_freeSlots = 5;
  int32_t m_purchasableSlots = 0;
  std::vector<VeskItemReference<InventoryCost>> m_inventoryCosts;
  Ref<VeskAssetReferenceWrapper> m_deliverable;
  std::vector<Ref<UnlockItemData>> m_unlockItems;
  Ref<VeskAssetReferenceWrapper> m_inventoryPopup;
  Ref<VeskAssetReferenceWrapper> m_orderInventoryConfirmPopup;
  Ref<VeskAssetReferenceWrapper> m_unlockSlotPopup;
  Ref<VeskAssetReferenceWrapper> m_returnItemsPopup;
  int32_t m_confirmPopupGemThreshold = 0;
  MIRROWEN_RECORD(InventoryDefinition, VeskTableItem)
};

class UnlockItemData : public VeskItem {
 public:
  int32_t m_slotIndex = 0;
  VeskItemReference<GameEntityDefinition> m_item;
  MIRROWEN_RECORD(UnlockItemData, VeskItem)
};

class InventoryCost : public VeskTableItem {
 public:
  CurrencyId m_currency = {};
  std::vector<int32_t> m_values;
  Ref<VeskAssetReferenceWrapper> m_unlockTemplate;
  MIRROWEN_RECORD(InventoryCost, VeskTableItem)
};

}  // namespace mirrowen
