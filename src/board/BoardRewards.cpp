/*
 * Teaches the rewards manager to grant the rewards that end up at a board. A grant first chooses
 * one board for the whole reward; without one it logs an error and gives nothing. Items then go
 * into that board's queue, and their ids into the wallet event. The story customer's reward is
 * turned into an ordinary item reward and takes the same way, while a storage reward unlocks an
 * inventory slot.
 */
#include "board/BoardRewards.h"

#include <algorithm>

#include "board/items/GameMergeModel.h"
#include "board/items/MergePath.h"
#include "board/managers/InventoryManager.h"
#include "board/managers/ItemQueueManager.h"
#include "board/managers/MultipleBoardsManager.h"
#include "board/orders/AbstractOrdersManager.h"
#include "board/orders/NarrativeOrderManager.h"
#include "content/CMSService.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/rewards/RewardItems.h"
#include "content/data/rewards/SupportGifts.h"
#include "content/data/settings/PlayerSupport.h"
#include "content/data/settings/SettingsDatabase.h"
#include "economy/RewardsManager.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "foundation/MoravelStringUtil.h"
#include "services/WalletEventData.h"

namespace mirrowen {
namespace {

// Null when nothing can be given.
BoardManager* findBoard(const MultipleBoardsManager& boards, const std::string& id) {
  // The id may be a board's own or that of its definition; a board found by its own id wins.
  BoardManager* board = boards.GetBoard(id);
  return board ? board : boards.GetBoardByDefinition(id);
}

// Hands the board through unchanged, so that it can be wrapped around a lookup. Callers still have
// to check the result for null.
BoardManager* tell(BoardManager* board, const RewardItem& reward, const std::string& id) {
  if (!board) {
    Log::Error("Trying to award " + std::string(reward.recordType().name) + " with target board=" + id +
               ", but the board cannot be found.");
  }
  return board;
}

// Some items belong on the main board, whichever else would take them.
bool isForMainBoard(const std::string& itemId) {
  const SettingsDatabase* settings = CMS::settings();
  // Without settings no item is tied to the main board, and the usual choice applies.
  if (!settings || !settings->m_customerSupportSettings) return false;
  const auto& items = settings->m_customerSupportSettings->m_mainBoardWhenCSGiftedEntities;
  return std::ranges::any_of(items, [&](const auto& item) { return item.rowId() == itemId; });
}

// The last board that takes the item, among those that `isWanted`.
template <class F>
BoardManager* findTaker(const MultipleBoardsManager& boards, const std::string& itemId, F isWanted) {
  const std::vector<BoardManager*> all = boards.GetAllBoardManagers();
  // The search runs backwards: of boards A, B and C, where A and C take the item, C is returned.
  // Both iterators have to come from the same vector, hence the local one.
  const auto taker = std::find_if(all.rbegin(), all.rend(), [&](const BoardManager* board) {
    return isWanted(board) && board->BoardGameEntityFilter(itemId);
  });
  return taker == all.rend() ? nullptr : *taker;
}

// Without a board of its own, the first item that a board takes decides for all.
BoardManager* chooseBoard(const MultipleBoardsManager& boards, const RewardItemGameEntity& reward) {
  // An id that no board has leaves this null as well, and the search below then asks all boards,
  // as if none had been named.
  BoardManager* requested = reward.BoardId().empty() ? nullptr : boards.GetBoard(reward.BoardId());
  for (const Ref<LevelLayoutItem>& layoutItem : reward.m_items) {
    const GameEntityDefinition* item = layoutItem ? layoutItem->GetGameEntityDefinition() : nullptr;
    if (!item) continue;
    // This comes before the named board is asked, so one such item takes the whole reward to the
    // main board, even if the reward names another. The named board is only used here when there
    // is no main board.
    if (isForMainBoard(item->m_Id))
      return boards.defaultBoardManager() ? boards.defaultBoardManager() : requested;
    // With a named board only that one is asked. If it refuses the first item, the next one is
    // tried, which matters because a later item may belong on the main board.
    BoardManager* taker = findTaker(
        boards, item->m_Id, [&](const BoardManager* board) { return !requested || board == requested; });
    if (taker) return taker;
  }
  // A named board gets the reward even when it took none of the items. Otherwise this is null, and
  // nothing is granted.
  return requested;
}

// Support's gifts prefer any board to the one that they name.
BoardManager* chooseBoard(const MultipleBoardsManager& boards, const RewardItemSupportGameEntity& gift) {
  const bool isNamed = !MoravelStringUtil::IsBlank(gift.BoardId());
  BoardManager* requested = isNamed ? boards.GetBoard(gift.BoardId()) : nullptr;
  for (const std::string& id : gift.m_entityIds) {
    // With boards listed as M, A and B and a gift that names A, B is asked first and then M. A is
    // left for the end, when no id has found a taker.
    BoardManager* taker =
        findTaker(boards, id, [&](const BoardManager* board) { return board != requested; });
    // Here the main board is only a fallback for an item that no other board takes, whereas for
    // ordinary rewards it comes first.
    if (!taker && isForMainBoard(id)) taker = boards.defaultBoardManager();
    if (taker) return taker;
  }
  return requested;
}

// The queue gets the reward as a whole, so all its items wait at the same board.
void grantItems(RewardItemGameEntity& reward, WalletEventData& wallet) {
  BoardManager* board =
      tell(chooseBoard(Injection::Need<MultipleBoardsManager>(), reward), reward, reward.BoardId());
  if (!board) return;
  board->itemQueue()->AddQueuedReward(reward);
  // Each item is entered with the amount of the reward: two items and an amount of 3 make two
  // entries of 3. Entries that lead to no definition are left out of the wallet event.
  for (const Ref<LevelLayoutItem>& layoutItem : reward.m_items) {
    const GameEntityDefinition* item = layoutItem ? layoutItem->GetGameEntityDefinition() : nullptr;
    if (item) wallet.Add(item->m_Id, reward.m_rewardAmount);
  }
}

void grantSupportItems(RewardItemSupportGameEntity& gift, const ApplyRewardData&, WalletEventData& wallet) {
  BoardManager* board =
      tell(chooseBoard(Injection::Need<MultipleBoardsManager>(), gift), gift, gift.BoardId());
  if (!board) return;
  board->itemQueue()->AddQueuedSupportRewardItem(gift);
  for (const std::string& id : gift.m_entityIds) wallet.Add(id, gift.m_rewardAmount);
}

// What the story's customer wants, at another level of its path. Null without a customer.
GameEntityDefinition* itemForStoryCustomer(int32_t level) {
  // Any link of this chain may be missing: the boards, the main one, its orders, the customer.
  // Null is carried through to the end instead of returning early at each step.
  const auto* boards = Injection::Get<MultipleBoardsManager>();
  const BoardManager* board = boards ? boards->defaultBoardManager() : nullptr;
  const auto* orders = board && board->orders() ? board->orders()->narrativeOrderManager() : nullptr;
  const GameplayOrder* order = orders ? orders->GetActiveStoryCustomer() : nullptr;
  const auto wanted =
      order ? order->GetCollectedGameEntityDefinitions() : std::vector<GameEntityDefinition*>();
  // Only the first wanted item decides the path; further ones in the order have no influence.
  const MergePath* path =
      !wanted.empty() ? Injection::Need<GameMergeModel>().GetPath(*wanted.front()) : nullptr;
  return path ? path->GetDefinitionAtLevel(level) : nullptr;
}

// The item is looked up when the reward is granted, so it follows the order that the customer has
// at that time.
void grantStoryCustomerItem(RewardItemStoryCustomerItem& reward,
                            const ApplyRewardData&,
                            WalletEventData& wallet) {
  const auto items = make<RewardItemGameEntity>();
  items->m_rewardAmount = reward.m_rewardAmount;
  items->m_items = GetItems(reward);
  items->setBoardId(reward.BoardId());
  grantItems(*items, wallet);
}

void grantStorage(RewardItemStorage& reward, const ApplyRewardData&, WalletEventData&) {
  BoardManager* board =
      tell(findBoard(Injection::Need<MultipleBoardsManager>(), reward.BoardId()), reward, reward.BoardId());
  if (board) board->inventory()->UnlockNextInventorySlot(reward.m_currency);
}

}  // namespace

// Ordinary rewards return their list as it is. A story customer's reward is worked out anew at
// each call, so two calls can differ if the order changed in between.
std::vector<Ref<LevelLayoutItem>> GetItems(const RewardItem& reward) {
  if (const auto* known = dynamic_cast<const RewardItemGameEntity*>(&reward)) return known->m_items;
  const auto* wish = dynamic_cast<const RewardItemStoryCustomerItem*>(&reward);
  if (!wish) return {};
  GameEntityDefinition* item = itemForStoryCustomer(wish->m_itemLevel);
  // The fallback serves whenever the lookup ends in null, for instance while no story customer is
  // there.
  if (!item) return wish->m_fallbackItem;
  // The definition is wrapped in a layout item, so that callers handle it like any item from
  // content.
  const auto wanted = make<GameEntityLevelLayoutItem>();
  wanted->m_entity.setValue(item);
  return {wanted};
}

// What the content doesn't know waits for newer one.
static bool areItemsKnown(const RewardItemGameEntity& reward, const ApplyRewardData&) {
  // Empty entries don't hold the reward back, because grantItems skips them. One entry whose
  // definition is missing is enough to do so.
  return std::ranges::all_of(reward.m_items,
                             [](const auto& item) { return !item || item->GetGameEntityDefinition(); });
}

// Of several, the others wait beside the board.
static bool isAnyItemKnown(const RewardItemSupportGameEntity& gift, const ApplyRewardData&) {
  // One known id is enough here, unlike for ordinary rewards, where all have to be known. A gift
  // without ids doesn't pass.
  return std::ranges::any_of(
      gift.m_entityIds, [](const std::string& id) { return CMS::gameplay()->m_gameEntities->GetById(id); });
}

void addBoardRewards(RewardsManager& rewards) {
  // The lambda only drops the ApplyRewardData, a parameter that grantItems doesn't have;
  // grantStoryCustomerItem calls the same function.
  rewards.AddKind<RewardItemGameEntity>(
      areItemsKnown, [](RewardItemGameEntity& reward, const ApplyRewardData&, WalletEventData& wallet) {
        grantItems(reward, wallet);
      });
  rewards.AddKind<RewardItemSupportGameEntity>(isAnyItemKnown, grantSupportItems);
  // This kind and the next are registered without a check. A story customer's item that can't be
  // found is covered by the fallback in GetItems.
  rewards.AddKind<RewardItemStoryCustomerItem>(nullptr, grantStoryCustomerItem);
  rewards.AddKind<RewardItemStorage>(nullptr, grantStorage);
}

}  // namespace mirrowen
