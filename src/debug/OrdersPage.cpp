/*
 * Shows why the orders on the current board come as they do, and lets a developer hurry the timed
 * ones. ordersPage finds the board and hands its orders manager to writeTimedCustomers and
 * writeGeneration, which both cope with null, and the board itself to writeBonusChances. The three
 * reset buttons reach each board that has timed orders, while the schedule, the forced merge path
 * and the rest concern the current board.
 */
#include "board/GameEntityDtoUtil.h"
#include "board/items/GameMergeModel.h"
#include "board/items/MergePath.h"
#include "board/managers/BoardManager.h"
#include "board/managers/BonusItemManager.h"
#include "board/managers/MultipleBoardsManager.h"
#include "board/orders/GameplayOrder.h"
#include "board/orders/LegacyOrdersManager.h"
#include "board/orders/OrdersManager2.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/orders/OrderGenerationSettings.h"
#include "content/data/orders/OrderSettings.h"
#include "content/data/orders/OrderSlots.h"
#include "debug/DebugOptions.h"
#include "economy/TimersManager.h"
#include "engine/EnumNames.h"
#include "engine/TimeText.h"
#include "foundation/Injection.h"
#include "foundation/MoravelStringUtil.h"
#include "meta/story/ProgressionManager.h"
#include "save/gameplay/BoardModel.h"
#include "save/gameplay/GameplayModel.h"
#include "save/records/board/BoardPartSaveRecords.h"

namespace mirrowen {
namespace {

// ---- What decides which customers come next

std::string statusOf(const OrderGenerationItem& item, DateTime now, int32_t level) {
  // The order of the checks decides the text. Availability wins over the slot, and the slot over
  // the cooldown. An item completed at 10:00 with a cooldown of 30 minutes shows "CD" and 10:30
  // until then; from 10:30 on, if it is still not available, something else holds it back and it
  // reads "UNAVAILABLE".
  if (item.IsAvailable(now, level)) return "READY";
  if (!item.activeSlot.empty()) return "ACTIVE " + item.activeSlot;
  const DateTime rested = item.lastCompletionTime + item.settings->m_cooldown;
  return now < rested ? "CD " + toIsoText(rested) : "UNAVAILABLE";
}

void writeGeneration(DebugPage& page, AbstractOrdersManager* customers) {
  page.heading("Order Generation Settings");
  // A null manager also casts to null, and then fails the second cast below as well, so it ends in
  // the "Could not find" message.
  auto* orders = dynamic_cast<OrdersManager2*>(customers);
  if (!orders)
    return page.heading(dynamic_cast<LegacyOrdersManager*>(customers)
                            ? "Using LegacyOrdersManager, this window is not applicable."
                            : "Could not find Orders Manager 2.");
  const auto level = Injection::Need<ProgressionManager>().TryGetCurrentPlayerLevel();
  if (!level) return page.heading("Could not get player level.");
  // Read once, so that all rows are judged against the same moment.
  const DateTime now = Injection::Need<TimersManager>().GetServerPreferredNow();
  page.heading("Queue Status");
  page.heading(
      "When a slot is free, the first READY setting from the top will be used (provided the difficulty is "
      "allowed)");
  // Keeps the order of the queue manager's list, since the heading above tells the reader to go
  // from the top.
  for (const OrderGenerationItem& item : orders->queueManager().GenerationItems())
    page.show(item.settings->id() + " (" + item.rangeStr() + ")", statusOf(item, now, *level));
  page.heading("Difficulty History");
  page.heading("Previously used Merge Paths for each order difficulty");
  // Counts through the difficulties by number, from 0 to veryHard. This needs the enum to have no
  // gaps, and a difficulty placed after veryHard would not be listed.
  for (int32_t i = 0; i <= int32_t(OrderSlotDifficulty::veryHard); ++i) {
    std::string paths;
    for (const auto* path : orders->queueManager().GetLastUsedMergePathsForDifficulty(OrderSlotDifficulty(i)))
      paths += path->id() + " ";
    page.show(std::string(enumName<OrderSlotDifficulty>(i)), paths);
  }
}

// ---- How likely bubbles are

std::string toText(const BonusItemManager::SpawnData& chance) {
  return "baseChance: " + MoravelStringUtil::Digits(chance.baseChance) +
         " bonusChance: " + MoravelStringUtil::Digits(chance.bonusChance);
}

void writeBonusChances(DebugPage& page, const BoardManager& board) {
  page.heading("Bonus Spawn Chance");
  const BonusItemManager* bubbles = board.bonusItemManager();
  if (!bubbles) return page.heading("Could not find Bonus Item Manager.");
  page.heading("Active Gem Bonuses");
  // Each entry gives only its upper cutoff, so its range begins at the cutoff before it. Cutoffs
  // of 10 and 50 give "(0-10)" and "(10-50)".
  int32_t last = 0;
  for (const auto& [cutoff, chance] : bubbles->GemChances()) {
    if (chance.bonusChance > 0)
      page.show("(" + std::to_string(last) + "-" + std::to_string(cutoff) + ")", toText(chance));
    // Has to move on even for an entry that isn't shown. If the first of those two had no bonus,
    // the second must still read "(10-50)" and not "(0-50)".
    last = cutoff;
  }
  page.heading("Active Path Bonuses");
  for (const auto& [path, chance] : bubbles->PathChances())
    if (chance.bonusChance > 0) page.show(path->id(), toText(chance));
  page.heading("Full Purchase History");
  BoardModel* saved = Injection::Need<GameplayModel>().boards().GetBoard(board.boardId());
  for (const Ref<BonusItemPurchaseDto>& purchase : saved->bonusItem().purchaseHistory()) {
    // An old purchase can name an item for which no definition is found; it stays in the history
    // as "gone", with its date.
    const auto* item = GameEntityDtoUtil::FindGameEntityDefinition(purchase->m_gameEntity.get());
    page.show(item ? item->id() : "gone", toIsoText(purchase->m_purchaseDate));
  }
}

// ---- Customers who can't wait for ever

template <class F>
void forTimedCustomers(F act) {
  // Runs the given action on the timed order manager of each board, passing over boards without
  // orders or without such a manager.
  for (const BoardManager* board : Injection::Need<MultipleBoardsManager>().GetAllBoardManagers())
    if (board->orders() && board->orders()->timedOrderManager()) act(*board->orders()->timedOrderManager());
}

void writeTimedCustomers(DebugPage& page, const AbstractOrdersManager* customers) {
  page.heading("Timed customers");
  page.action("ResetTimedCustomerSlotCooldown",
              [] { forTimedCustomers([](auto& customers) { customers.ResetTimedCustomerSlotCooldown(); }); });
  page.action("SkipTimedCustomerScheduleCooldown", [] {
    forTimedCustomers([](auto& customers) { customers.CancelTimedCustomerScheduleCooldown(); });
  });
  page.action("RestartAllTimedCustomerSchedules",
              [] { forTimedCustomers([](auto& customers) { customers.ResetTimedCustomerSchedules(); }); });
  // The buttons above are written before this check, because they reach the other boards too, even
  // when the current one has no timed customers.
  ITimedOrderManager* timed = customers ? customers->timedOrderManager() : nullptr;
  if (!timed) return;
  const auto* schedule = timed->currentTimedOrderSchedule();
  page.show("Schedule", schedule ? schedule->m_scheduleId : "none");
  // Null means that no path is forced, which the list shows as "any".
  const MergePath* forced = timed->timedCustomerMergePathOverride.get();
  std::vector<std::string> paths{"any"};
  for (const Ref<MergePath>& path : Injection::Need<GameMergeModel>().GetAllPaths())
    paths.push_back(path->id());
  page.choice("SelectTimedCustomerMergePath",
              forced ? forced->id() : "any",
              paths,
              [timed = Weak(timed)](const std::string& id) {
                // The manager may be gone by the time someone chooses, so it is held weakly. The
                // path is looked up by its id only then.
                if (timed)
                  timed->timedCustomerMergePathOverride =
                      Injection::Need<GameMergeModel>().GetMergePathById(id);
              });
}

}  // namespace

// Without a current board nothing is written at all, not even the buttons that reach all boards.
void ordersPage(DebugPage& page) {
  const auto* boards = Injection::Get<MultipleBoardsManager>();
  const BoardManager* board = boards ? boards->currentBoard() : nullptr;
  if (!board) return;
  writeTimedCustomers(page, board->orders());
  writeGeneration(page, board->orders());
  writeBonusChances(page, *board);
}

}  // namespace mirrowen
