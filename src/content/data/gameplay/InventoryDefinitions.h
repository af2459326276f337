#pragma once

#include "content/data/currency/CurrencyAmount.h"
#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class GameEntityDefinition;

// What further slots cost in one currency.
class InventoryCost : public VeskTableItem {
 public:
  CurrencyId m_currency = CurrencyId::None;
  Ref<VeskAssetReferenceWrapper> m_unlockTemplate;  // read by nothing
  std::vector<int32_t> m_values;                    // of the first, the second … slot bought with it
  MIRROWEN_RECORD(InventoryCost, VeskTableItem)
};

// An item that comes with a slot when it is bought.
class UnlockItemData : public VeskItem {
 public:
  int32_t m_slotIndex = 0;
  VeskItemReference<GameEntityDefinition> m_item;
  MIRROWEN_RECORD(UnlockItemData, VeskItem)
};

// The storage beside a board: some slots are open from the start, others can be bought one after the other.
class InventoryDefinition : public VeskTableItem {
 public:
  // The price of the next slot, or -1 when the currency buys no more.
  int32_t GetCostForCurrency(CurrencyId currency, int32_t timesPurchased) const;
  VeskAssetReferenceWrapper* GetUnlockedAssetForCurrency(CurrencyId currency) const;

  int32_t m_freeSlots = 5;
  int32_t m_purchasableSlots = 0;
  Ref<VeskAssetReferenceWrapper> m_deliverable;
  Ref<VeskAssetReferenceWrapper> m_inventoryPopup;
  Ref<VeskAssetReferenceWrapper> m_unlockSlotPopup;
  Ref<VeskAssetReferenceWrapper> m_orderInventoryConfirmPopup;
  Ref<VeskAssetReferenceWrapper> m_returnItemsPopup;
  int32_t m_confirmPopupGemThreshold = 0;  // the player is asked before paying more
  std::vector<VeskItemReference<InventoryCost>> m_inventoryCosts;
  std::vector<Ref<UnlockItemData>> m_unlockItems;
  MIRROWEN_RECORD(InventoryDefinition, VeskTableItem)
};

}  // namespace mirrowen
