#pragma once

#include <map>

#include "content/data/currency/CurrencyAmount.h"
#include "engine/Event.h"
#include "save/gameplay/BoardId.h"
#include "save/records/board/BoardItemSaveRecords.h"
#include "save/records/board/BoardPartSaveRecords.h"
#include "save/records/board/GameplaySaveRecords.h"
#include "save/records/board/OrderSaveRecords.h"
#include "save/records/board/SpawnQueueSaveRecords.h"

namespace mirrowen {

// One concern of a board's saved state, in the records as they are saved. The manager of that concern works
// on it, or on what it has made of it, and then writes that back with each change.
template <class Dto>
class BoardModelPart : public Object {
 public:
  Event<> onChange;
  void RegisterChange() { onChange.raise(); }

  virtual void LoadFromDto(const Ref<Dto>& dto) {
    if (dto) m_dto = make<Dto>(*dto);
  }
  virtual Ref<Dto> SaveToDto() const { return make<Dto>(*m_dto); }

 protected:
  template <class Value>
  void change(Value& field, Value value) {
    field = std::move(value);
    RegisterChange();
  }

  Ref<Dto> m_dto = make<Dto>();
};

// The items on the grid.
class GridModel : public BoardModelPart<GameplayBoardModelDto> {
 public:
  // Until then the board is laid out as content says.
  bool initialBoardGenerated() const { return m_dto->m_boardGenerated; }
  void setInitialBoardGenerated(bool generated) { change(m_dto->m_boardGenerated, generated); }
  // How many cells were buried when the board was new.
  int32_t initialWreckageCount() const { return m_dto->m_startingWreckageCount; }
  void setInitialWreckageCount(int32_t count) { change(m_dto->m_startingWreckageCount, count); }
  const std::vector<Ref<GameEntityDto>>& GetEntityDto() const { return m_dto->m_entities; }
  void SetEntityDtos(std::vector<Ref<GameEntityDto>> items) { change(m_dto->m_entities, std::move(items)); }
};

// The customers' orders, and how far their sources have come. The progress records are never null.
class OrdersModel : public BoardModelPart<GameplayOrdersModelDto> {
 public:
  OrdersModel() { fillGaps(); }

  const std::vector<Ref<GameplayOrderDto>>& GetActiveOrders() const { return m_dto->m_activeOrders; }
  void SetActiveOrders(std::vector<Ref<GameplayOrderDto>> orders) {
    change(m_dto->m_activeOrders, std::move(orders));
  }
  const std::vector<Ref<GameplayOrderCooldownDto>>& GetOrderCooldowns() const { return m_dto->m_cooldowns; }
  void SetOrderCooldowns(std::vector<Ref<GameplayOrderCooldownDto>> cooldowns) {
    change(m_dto->m_cooldowns, std::move(cooldowns));
  }
  const Ref<PlayerLevelOrderProgressDto>& playerLevelOrderProgress() const {
    return m_dto->m_playerLevelOrders;
  }
  void setPlayerLevelOrderProgress(Ref<PlayerLevelOrderProgressDto> progress) {
    change(m_dto->m_playerLevelOrders, std::move(progress));
  }
  const Ref<IdentifiedOrdersProgressDto>& identifiedOrdersProgress() const {
    return m_dto->m_identifiedOrders;
  }
  void setIdentifiedOrdersProgress(Ref<IdentifiedOrdersProgressDto> progress) {
    change(m_dto->m_identifiedOrders, std::move(progress));
  }
  const Ref<TimedOrdersProgressDto>& timedOrderScheduleProgress() const { return m_dto->m_timedOrders; }
  void setTimedOrderScheduleProgress(Ref<TimedOrdersProgressDto> progress) {
    change(m_dto->m_timedOrders, std::move(progress));
  }
  const Ref<GameplayOrderGenerationDto>& GetGenerationDto() const { return m_dto->m_generation; }
  // Goes with the next change of the orders.
  void SetGenerationDto(Ref<GameplayOrderGenerationDto> generation) {
    m_dto->m_generation = std::move(generation);
  }

  void LoadFromDto(const Ref<GameplayOrdersModelDto>& dto) override;

 private:
  void fillGaps();
};

// The storage. Its two rows have an entry for each slot, null for an empty one.
class InventoryModel : public BoardModelPart<GameplayInventoryModelDto> {
 public:
  int32_t unlockedInventorySlots() const { return m_dto->m_unlockedSlotsCount; }
  void setUnlockedInventorySlots(int32_t count) { change(m_dto->m_unlockedSlotsCount, count); }
  int32_t slotRewardIndex() const { return m_dto->m_slotRewardIndex; }
  void SetSlotRewardIndex(int32_t index) { change(m_dto->m_slotRewardIndex, index); }

  const std::vector<Ref<GameEntityDto>>& GetStoredEntities() const { return m_dto->m_storedEntities; }
  const std::vector<Ref<GameEntityDto>>& GetExtraStoredEntities() const {
    return m_dto->m_extraStoredEntities;
  }
  void SetStoredEntities(std::vector<Ref<GameEntityDto>> stored) {
    change(m_dto->m_storedEntities, std::move(stored));
  }
  void SetExtraStoredEntities(std::vector<Ref<GameEntityDto>> extra) {
    change(m_dto->m_extraStoredEntities, std::move(extra));
  }
  // Both, with one change.
  void SetEntities(std::vector<Ref<GameEntityDto>> stored, std::vector<Ref<GameEntityDto>> extra);

  // The price of a slot grows with the slots bought for the same currency. Told with the next change; kept
  // over a restart for gems and hearts.
  void RegisterSlotPurchase(CurrencyId currency) { ++m_purchases[currency]; }
  int32_t GetSlotPurchasesForCurrency(CurrencyId currency) const;

  void LoadFromDto(const Ref<GameplayInventoryModelDto>& dto) override;
  Ref<GameplayInventoryModelDto> SaveToDto() const override;

 private:
  std::map<CurrencyId, int32_t> m_purchases;
};

// What waits to be placed, the next one first.
class ItemQueueModel : public BoardModelPart<GameplayItemQueueModelDto> {
 public:
  const std::vector<Ref<GameplayItemQueueDto>>& GetQueuedItems() const { return m_dto->m_queuedItems; }
  void SetQueuedItems(std::vector<Ref<GameplayItemQueueDto>> items) {
    change(m_dto->m_queuedItems, std::move(items));
  }
};

// How far the spawn queues of this board have come.
class SpawnQueueModel : public BoardModelPart<GameplaySpawnQueueModelDto> {
 public:
  const std::vector<Ref<GameplayQueueStateDto>>& GetQueuedItems() const { return m_dto->m_queueDtos; }
  void SetQueuedItems(std::vector<Ref<GameplayQueueStateDto>> items) {
    change(m_dto->m_queueDtos, std::move(items));
  }
};

// When the player was last here.
class BoardTrackingModel : public BoardModelPart<GameplayBoardTrackingModelDto> {
 public:
  const GameplayBoardTrackingModelDto& dto() const { return *m_dto; }
  void setDto(Ref<GameplayBoardTrackingModelDto> dto) { change(m_dto, std::move(dto)); }
};

// How often customers were called. The price begins anew with each cycle of its schedule.
class CallACustomerModel : public BoardModelPart<GameplayCallACustomerDto> {
 public:
  int32_t cyclesSinceOriginForLastReset() const { return m_dto->m_cyclesSinceOriginForLastReset; }
  int32_t usesSinceLastReset() const { return m_dto->m_usesSinceLastReset; }
  const CmsId& lastUsedMergePath() const { return m_dto->m_lastUsedMergePath; }

  void IncrementUses() { change(m_dto->m_usesSinceLastReset, m_dto->m_usesSinceLastReset + 1); }
  void ResetCost(int32_t cycle) {
    m_dto->m_cyclesSinceOriginForLastReset = cycle;
    change(m_dto->m_usesSinceLastReset, 0);
  }
  void SetLastUsedMergePath(const CmsId& path) { change(m_dto->m_lastUsedMergePath, path); }
};

// The bubbles that the player paid for, the latest first. The last 50 are saved.
class BonusItemModel : public BoardModelPart<GameplayBonusItemModelDto> {
 public:
  const std::vector<Ref<BonusItemPurchaseDto>>& purchaseHistory() const { return m_dto->m_purchaseHistory; }
  void RegisterPurchase(Ref<GameEntityDto> item, DateTime now);

  Ref<GameplayBonusItemModelDto> SaveToDto() const override;
};

// All that is saved of one board. Every load makes new ones: whoever wants a part asks the board for it.
class BoardModel : public Object {
 public:
  BoardModel();

  Event<> onChange;

  const BoardId& boardId() const { return m_boardId; }
  // Once.
  void SetBoardId(const BoardId& id);
  // Empty for the main board, which the gameplay settings name.
  const std::string& boardDefinitionId() const { return m_boardDefinitionId; }
  void SetBoardDefinitionId(std::string id);

  GridModel& grid() { return *m_grid; }
  OrdersModel& orders() { return *m_orders; }
  InventoryModel& inventory() { return *m_inventory; }
  ItemQueueModel& itemQueue() { return *m_itemQueue; }
  SpawnQueueModel& spawnQueue() { return *m_spawnQueue; }
  BoardTrackingModel& boardTracking() { return *m_boardTracking; }
  CallACustomerModel& callACustomer() { return *m_callACustomer; }
  BonusItemModel& bonusItem() { return *m_bonusItem; }

  // False for no record. What the record lacks stays as it is.
  bool LoadFromDto(const GameplayBoardDto* dto);
  Ref<GameplayBoardDto> SaveToDto() const;

 private:
  BoardId m_boardId;
  std::string m_boardDefinitionId;
  const Ref<GridModel> m_grid = make<GridModel>();
  const Ref<OrdersModel> m_orders = make<OrdersModel>();
  const Ref<InventoryModel> m_inventory = make<InventoryModel>();
  const Ref<ItemQueueModel> m_itemQueue = make<ItemQueueModel>();
  const Ref<SpawnQueueModel> m_spawnQueue = make<SpawnQueueModel>();
  const Ref<BoardTrackingModel> m_boardTracking = make<BoardTrackingModel>();
  const Ref<CallACustomerModel> m_callACustomer = make<CallACustomerModel>();
  const Ref<BonusItemModel> m_bonusItem = make<BonusItemModel>();
};

}  // namespace mirrowen
