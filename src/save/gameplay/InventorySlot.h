#pragma once

#include "foundation/Engine.h"

namespace mirrowen {

class GameEntityDto;
class UnlockItemData;

// Why an item can't be put into the storage.
enum class InvalidStorageReason : int32_t { None, StorageFull, InvalidItem };

// A place in a board's storage. The storage manager builds the slots from what is saved.
struct InventorySlot {
  int32_t m_index = 0;  // within its row
  bool m_isLocked = true;
  bool m_canBePurchased = false;  // the locked slot that is the next for sale
  bool m_isExtraStorage = false;
  Ref<GameEntityDto> m_storedEntity;
  Weak<UnlockItemData> m_unlockData;  // what buying the slot gives along with it
};

}  // namespace mirrowen
