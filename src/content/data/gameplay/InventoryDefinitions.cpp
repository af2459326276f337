/*
 * Pairs the fields of the inventory records with numbers and looks up slot prices and unlock
 * assets by currency. Both lookups walk m_inventoryCosts in order and skip references that resolve
 * to nothing.
 */
#include "content/data/gameplay/InventoryDefinitions.h"

#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/framework/Fields.h"

namespace mirrowen {

MIRROWEN_FIELDS(InventoryCost, FIELD(1, m_currency), FIELD(3, m_unlockTemplate), FIELD(2, m_values))
MIRROWEN_FIELDS(UnlockItemData, FIELD(0, m_slotIndex), FIELD(1, m_item))

MIRROWEN_FIELDS(InventoryDefinition,
                FIELD(1, m_freeSlots),
                FIELD(2, m_purchasableSlots),
                FIELD(4, m_deliverable),
                FIELD(6, m_inventoryPopup),
                FIELD(8, m_unlockSlotPopup),
                FIELD(7, m_orderInventoryConfirmPopup),
                FIELD(9, m_returnItemsPopup),
                FIELD(10, m_confirmPopupGemThreshold),
                FIELD(3, m_inventoryCosts),
                FIELD(5, m_unlockItems))

int32_t InventoryDefinition::GetCostForCurrency(CurrencyId currency, int32_t timesPurchased) const {
  if (timesPurchased < 0) return -1;
  for (const auto& reference : m_inventoryCosts) {
    const InventoryCost* cost = reference.value();
    // A list that ends too early may be followed by a longer one.
    if (cost && cost->m_currency == currency && size_t(timesPurchased) < cost->m_values.size()) {
      // The count is the index: with the values 10 and 20, a count of 1 gives 20. A count of 2
      // goes on to the next list of the currency, where it still means the third value.
      return cost->m_values[size_t(timesPurchased)];
    }
  }
  return -1;
}

VeskAssetReferenceWrapper* InventoryDefinition::GetUnlockedAssetForCurrency(CurrencyId currency) const {
  for (const auto& reference : m_inventoryCosts) {
    const InventoryCost* cost = reference.value();
    // The first list of the currency decides, even if its template is null; unlike for prices, no
    // later one is tried.
    if (cost && cost->m_currency == currency) return cost->m_unlockTemplate.get();
  }
  return nullptr;
}

}  // namespace mirrowen
