/*
 * Keeps stored items in two rows of slots, the standard one that grows by purchase and an extra
 * one that depends on the season pass. OnInitialize fills the rows from the save model, and
 * RefreshSlots derives locks, the purchasable slot and unlock items from the number of unlocked
 * slots. Storing, removing and buying change the rows in memory first; RegisterChange then copies
 * them back to the model. Slot pointers given out point into the rows themselves and are valid
 * only until the next OnInitialize.
 */
#include "board/managers/InventoryManager.h"

#include <algorithm>

#include "board/GameEntityDtoUtil.h"
#include "board/GameEvents.h"
#include "board/entities/GameComponents.h"
#include "board/entities/GameEntity.h"
#include "board/managers/IBoardManager.h"
#include "board/managers/ItemQueueManager.h"
#include "content/CMSService.h"
#include "content/data/gameplay/BoardBehaviourComponents.h"
#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/gameplay/InventoryDefinitions.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/rewards/RewardItems.h"
#include "economy/CurrencyManager.h"
#include "economy/RewardScope.h"
#include "economy/RewardsManager.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Log.h"
#include "liveops/ILiveOpsManager.h"
#include "liveops/LiveOpExtensionMethods.h"
#include "services/Analytics.h"

namespace mirrowen {
namespace {

std::vector<InventorySlot*> pointersTo(std::vector<InventorySlot>& slots) {
  std::vector<InventorySlot*> pointers;
  for (InventorySlot& slot : slots) pointers.push_back(&slot);
  return pointers;
}

bool hasRoom(const InventorySlot& slot) { return !slot.m_isLocked && !slot.m_storedEntity; }

// Fills by position and ignores locks. Items beyond the last slot are not placed, so the caller
// has to deal with them.
void putInto(std::vector<InventorySlot>& slots, const std::vector<Ref<GameEntityDto>>& stored) {
  for (size_t i = 0; i < std::min(slots.size(), stored.size()); ++i) {
    slots[i].m_storedEntity = stored[i];
  }
}

// Empty slots are kept as nulls, so each item returns to the same position when loaded.
std::vector<Ref<GameEntityDto>> storedIn(const std::vector<InventorySlot>& slots) {
  std::vector<Ref<GameEntityDto>> stored;
  for (const InventorySlot& slot : slots) stored.push_back(slot.m_storedEntity);
  return stored;
}

// The item that comes with a slot waits beside the main board, before all others.
void grantUnlockItem(const UnlockItemData& data) {
  if (!data.m_item.value()) return;
  // The scope has to live until ApplyReward has run, as it puts the reward at the front of the
  // queue.
  const RewardScope scope(RewardScopeFlags::PrioritiseInItemQueue);
  Injection::Need<RewardsManager>().ApplyReward(ApplyRewardData({InventoryManager::RewardOf(data)},
                                                                RewardContext::StorageSlot(),
                                                                RewardReasonStorageSlot::IncludedBoardItem(),
                                                                std::to_string(data.m_slotIndex)));
}

}  // namespace

Ref<RewardItem> InventoryManager::RewardOf(const UnlockItemData& data) {
  const auto layoutItem = make<GameEntityLevelLayoutItem>();
  layoutItem->m_entity.setValue(data.m_item.value());
  const auto reward = make<RewardItemGameEntity>();
  reward->m_items = {layoutItem};
  // The reward goes to the main board, whichever board's storage the slot belongs to.
  reward->m_boardId = BoardId::Default;
  return reward;
}

const InventoryDefinition* InventoryManager::definition() const {
  const BoardDefinition* board = m_manager ? m_manager->definition() : nullptr;
  return board ? board->m_inventoryDefinition.value() : nullptr;
}

void InventoryManager::OnInitialize() {
  m_standardSlots.clear();
  m_extraSlots.clear();
  const InventoryDefinition* storage = definition();
  if (!storage) return;
  // A negative sum would turn into a huge size, hence the lower bound of 0.
  m_standardSlots.resize(size_t(std::max(0, storage->m_freeSlots + storage->m_purchasableSlots)));
  m_extraSlots.resize(numberOfExtraSlots);
  const InventoryModel& model = m_model->inventory();
  m_unlockedInventorySlots = model.unlockedInventorySlots();
  // Content may have fewer slots, or more free ones, than when the player was last here: what was stored
  // then stays, and what has no slot any more waits beside the board.
  const std::vector<Ref<GameEntityDto>> stored = model.GetStoredEntities();
  putInto(m_standardSlots, stored);
  putInto(m_extraSlots, model.GetExtraStoredEntities());
  // Locks are worked out after the items are in, so an item in a slot that is now locked is kept.
  RefreshSlots();
  if (stored.size() <= m_standardSlots.size()) return;
  // With 10 stored entries and 8 slots, entries 8 and 9 go to the queue, and empty ones are
  // skipped.
  for (size_t i = m_standardSlots.size(); i < stored.size(); ++i) {
    if (stored[i]) m_manager->itemQueue()->AddItems({stored[i]}, false);
  }
  // Saves the shortened list; otherwise the same items would be queued again at the next start.
  RegisterChange();
}

std::vector<InventorySlot*> InventoryManager::GetStandardSlots() { return pointersTo(m_standardSlots); }
std::vector<InventorySlot*> InventoryManager::GetExtraSlots() { return pointersTo(m_extraSlots); }

std::vector<InventorySlot*> InventoryManager::GetAllInventorySlots() {
  std::vector<InventorySlot*> all = GetStandardSlots();
  for (InventorySlot& slot : m_extraSlots) all.push_back(&slot);
  return all;
}

// Must run after each change to the number of unlocked slots, since the flags of the slots are
// derived from it. Does nothing on a board without storage.
void InventoryManager::RefreshSlots() {
  const InventoryDefinition* storage = definition();
  if (!storage) return;
  // Raises the number but never lowers it: 4 saved and 6 free give 6, while 7 saved and 6 free
  // stay 7.
  m_unlockedInventorySlots = std::max(m_unlockedInventorySlots, storage->m_freeSlots);
  for (int32_t i = 0; i < int32_t(m_standardSlots.size()); ++i) {
    InventorySlot& slot = m_standardSlots[size_t(i)];
    slot.m_index = i;
    // With 5 of 8 unlocked, slots 0 to 4 are open, slot 5 is locked but can be bought, and 6 and 7
    // are just locked. The open slots thus form one run from the start, which
    // HasGameEntityDefinition relies on.
    slot.m_isLocked = i >= m_unlockedInventorySlots;
    slot.m_canBePurchased = i == m_unlockedInventorySlots;
    const auto unlockData = std::ranges::find_if(
        storage->m_unlockItems, [&](const auto& data) { return data && data->m_slotIndex == i; });
    slot.m_unlockData = unlockData == storage->m_unlockItems.end() ? nullptr : unlockData->get();
  }
  const bool isExtraActive = IsExtraStorageActive();
  for (int32_t i = 0; i < int32_t(m_extraSlots.size()); ++i) {
    InventorySlot& slot = m_extraSlots[size_t(i)];
    slot.m_index = i;
    slot.m_isExtraStorage = true;
    slot.m_isLocked = !isExtraActive;
  }
}

// Null without a running season or when that season has no pass. A result therefore also means
// that RunningSeason gives an event, which IsExtraStorageOffered uses.
static const ISeasonPassLiveOpFeature* seasonPass() {
  const ILiveOpEvent* event = RunningSeason();
  return event ? event->TryGetFeatureProcessor<ISeasonPassLiveOpFeature>() : nullptr;
}

// A season that is over keeps its row only until what lies there has been brought back to the player.
bool InventoryManager::IsExtraStorageOffered() const {
  if (!m_manager || m_manager->boardId() != BoardId::Default || !seasonPass()) return false;
  return RunningSeason()->IsRunningEventLogic() ||
         std::ranges::any_of(m_extraSlots,
                             [](const InventorySlot& slot) { return bool(slot.m_storedEntity); });
}

// Offered is not yet active: the row can be shown while its slots stay locked for want of the
// pass's extra storage.
bool InventoryManager::IsExtraStorageActive() const {
  const auto* pass = IsExtraStorageOffered() ? seasonPass() : nullptr;
  return pass && pass->hasExtraStorage();
}

bool InventoryManager::IsInventoryFull() const {
  // Locked slots have no room, so an inactive extra row doesn't make a full storage look free.
  return std::ranges::none_of(m_standardSlots, hasRoom) && std::ranges::none_of(m_extraSlots, hasRoom);
}

// An item tied to another by following, a placeholder, or a chest with both a timer lock and a
// charge timer is refused. This is checked before space, so such an item gives InvalidItem even
// when the storage is full.
InvalidStorageReason InventoryManager::CanStoreGameEntity(const GameEntity& item) const {
  const bool isOpeningChest = item.has<TimerLockComponent>() && item.has<ChargeTimerComponent>();
  if (item.has<FollowedByComponent>() || item.has<FollowComponent>() || item.has<PlaceholderComponent>() ||
      isOpeningChest) {
    return InvalidStorageReason::InvalidItem;
  }
  return IsInventoryFull() ? InvalidStorageReason::StorageFull : InvalidStorageReason::None;
}

// Leaves the item on the board; the caller has to take it off when None is returned.
InvalidStorageReason InventoryManager::StoreGameEntity(const GameEntity& item) {
  const InvalidStorageReason reason = CanStoreGameEntity(item);
  if (reason != InvalidStorageReason::None) return reason;
  const std::vector<InventorySlot*> slots = GetAllInventorySlots();
  // Standard slots come first in the list, so the extra row is used only when they are full. The
  // search can't fail, because CanStoreGameEntity has just found room.
  const auto free = std::ranges::find_if(slots, [](const InventorySlot* slot) { return hasRoom(*slot); });
  if (!StoreGameEntityToSlot(item, **free)) return InvalidStorageReason::InvalidItem;
  RegisterChange();
  return InvalidStorageReason::None;
}

// Changes the slot only in memory, so RegisterChange must follow. If no save data can be made, the
// slot stays empty and the result is false.
bool InventoryManager::StoreGameEntityToSlot(const GameEntity& item, InventorySlot& slot) {
  if (!hasRoom(slot)) return false;
  slot.m_storedEntity = GameEntityDtoUtil::CreateGameEntityDto(item);
  return slot.m_storedEntity != nullptr;
}

void InventoryManager::RemoveStoredGameEntity(InventorySlot& slot) {
  slot.m_storedEntity.reset();
  RefreshSlots();
  RegisterChange();
}

// Looks through the unlocked standard slots only, not the extra row. Passing slots already found
// in exclude lets a caller find several items of one kind.
InventorySlot* InventoryManager::HasGameEntityDefinition(const GameEntityDefinition& definition,
                                                         const std::vector<InventorySlot*>& exclude) {
  for (InventorySlot& slot : m_standardSlots) {
    if (slot.m_isLocked) break;
    if (contains(exclude, &slot)) continue;
    const auto* stored = GameEntityDtoUtil::FindGameEntityDefinition(slot.m_storedEntity.get());
    if (stored && stored->id() == definition.id()) return &slot;
  }
  return nullptr;
}

// Writes both rows and the number of unlocked slots together, so the saved items and locks match.
void InventoryManager::RegisterChange() {
  if (!m_model) return;
  m_model->inventory().setUnlockedInventorySlots(m_unlockedInventorySlots);
  m_model->inventory().SetEntities(storedIn(m_standardSlots), storedIn(m_extraSlots));
}

// Below 0 when there is no price to ask, as without storage content or a model. Purchases are
// counted for each currency, so buying with one doesn't move another's price.
int32_t InventoryManager::GetNextSlotCost(CurrencyId currency) const {
  const InventoryDefinition* storage = definition();
  if (!storage || !m_model) return -1;
  return storage->GetCostForCurrency(currency, m_model->inventory().GetSlotPurchasesForCurrency(currency));
}

bool InventoryManager::UnlockNextInventorySlot(CurrencyId currency) {
  // Also keeps the index below in range, as the number of unlocked slots is the index of the next
  // one.
  if (m_unlockedInventorySlots >= int32_t(m_standardSlots.size())) {
    Log::Error("All slots unlocked");
    return false;
  }
  const int32_t cost = GetNextSlotCost(currency);
  auto& wallet = Injection::Need<CurrencyManager>();
  // A negative cost stops here, which also covers a missing model before it is used below.
  if (cost < 0 || !wallet.CanAffordToSpendCurrency(currency, float(cost))) return false;

  const AnalyticsEventGroupScope together;
  // Has to be read before the number goes up: with 5 unlocked, the slot being bought is number 5,
  // and afterwards the same index would mean slot 6.
  const Weak<UnlockItemData> unlockData = m_standardSlots[size_t(m_unlockedInventorySlots)].m_unlockData;
  wallet.SpendCurrency(currency, float(cost), true, "StorageSlot");
  m_model->inventory().RegisterSlotPurchase(currency);
  ++m_unlockedInventorySlots;
  RefreshSlots();
  RegisterChange();
  // Granted only after the new slot has been registered with the model, so the reward code finds
  // the purchase complete.
  if (unlockData) grantUnlockItem(*unlockData);
  // Carries the new number of slots, but the cost as it was before this purchase was counted,
  // which is what the player paid.
  tellMeta(GameEvents::SlotPurchased{{}, m_unlockedInventorySlots, cost, currency});
  return true;
}

}  // namespace mirrowen
