#include "content/data/gameplay/InventoryDefinitions.h"

#include "content/framework/Fields.h"
#include "content/data/gameplay/BoardItemDefinitions.h"

namespace mirrowen {

MIRROWEN_FIELDS(InventoryDefinition,
                FIELD(1, m_freeSlots),
                FIELD(2, m_purchasableSlots),
                FIELD(3, m_inventoryCosts),
                FIELD(4, m_deliverable),
                FIELD(5, m_unlockItems),
                FIELD(6, m_inventoryPopup),
                FIELD(7, m_orderInventoryConfirmPopup),
                FIELD(8, m_unlockSlotPopup),
                FIELD(9, m_returnItemsPopup),
                FIELD(10, m_confirmPopupGemThreshold))

MIRROWEN_FIELDS(UnlockItemData,
                FIELD(0, m_slotIndex),
                FIELD(1, m_item))

MIRROWEN_FIELDS(InventoryCost,
                FIELD(1, m_currency),
                FIELD(2, m_values),
                FIELD(3, m_unlockTemplate))

}  // namespace mirrowen
