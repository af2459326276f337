#pragma once

#include <vector>

#include "board/managers/AbstractBoardManagerComponent.h"
#include "content/data/currency/CurrencyAmount.h"
#include "foundation/EventDispatcher.h"
#include "save/gameplay/InventorySlot.h"

namespace mirrowen {

class GameEntity;
class GameEntityDefinition;
class InventoryDefinition;
class RewardItem;

namespace GameEvents {
struct SlotPurchased : IEvent {
  int32_t slotIndex = 0;  // how many slots are open now
  int32_t cost = 0;
  CurrencyId id = CurrencyId::None;
};
}  // namespace GameEvents

// The storage beside a board. Its slots open one after the other, for a price that grows; a season pass opens
// a further row for as long as it lasts. What lies in a slot that closes again stays there.
class InventoryManager final : public AbstractBoardManagerComponent {
 public:
  static constexpr int32_t numberOfExtraSlots = 5;

  // Null for a board without storage.
  const InventoryDefinition* definition() const;
  InventoryModel* inventoryModel() const { return m_model ? &m_model->inventory() : nullptr; }

  // The standard row, then the extra one.
  std::vector<InventorySlot*> GetAllInventorySlots();
  std::vector<InventorySlot*> GetStandardSlots();
  std::vector<InventorySlot*> GetExtraSlots();
  // Looks again which slots are open.
  void RefreshSlots();
  // A season runs whose pass has an extra row, and the player has bought it. Only the main board has one.
  bool IsExtraStorageOffered() const;
  bool IsExtraStorageActive() const;

  InvalidStorageReason CanStoreGameEntity(const GameEntity& item) const;
  // None: it is in.
  InvalidStorageReason StoreGameEntity(const GameEntity& item);
  // Into that slot, if it is open and empty. Whoever calls it registers the change.
  static bool StoreGameEntityToSlot(const GameEntity& item, InventorySlot& slot);
  void RemoveStoredGameEntity(InventorySlot& slot);
  bool IsInventoryFull() const;
  // The first slot that holds such an item; null for none. Orders take nothing from the extra row.
  InventorySlot* HasGameEntityDefinition(const GameEntityDefinition& definition,
                                         const std::vector<InventorySlot*>& exclude = {});
  // What comes with a slot, for the main board.
  static Ref<RewardItem> RewardOf(const UnlockItemData& data);
  // A slot was changed in place.
  void RegisterChange();

  // -1 when that currency buys no more.
  int32_t GetNextSlotCost(CurrencyId currency) const;
  // Pays for the next slot and opens it. False when there is none, or it can't be paid.
  bool UnlockNextInventorySlot(CurrencyId currency);

 private:
  void OnInitialize() override;

  int32_t m_unlockedInventorySlots = 0;
  std::vector<InventorySlot> m_standardSlots, m_extraSlots;
};

}  // namespace mirrowen
