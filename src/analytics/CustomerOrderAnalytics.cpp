/*
 * Builds the analytics event for one customer order at a given stage. describeOrder prefers what
 * the orders manager of the current board knows about the order, and otherwise works out slot and
 * requirements from the order itself. Rewards, the time limit and the active tip jar are then
 * added in both cases. Nothing is changed or sent here; the caller gets the finished event.
 */
#include "analytics/CustomerOrderAnalytics.h"

#include <algorithm>

#include "board/items/GameMergeModel.h"
#include "board/managers/IBoardManager.h"
#include "board/orders/GameplayOrder.h"
#include "board/orders/GameplayOrderSlot.h"
#include "board/orders/OrdersManager2.h"
#include "content/data/conditions/StatConfig.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/rewards/CurrencyRewards.h"
#include "content/data/rewards/RewardItems.h"
#include "economy/CurrencyManager.h"
#include "economy/CurrencyName.h"
#include "engine/Clock.h"
#include "save/player/PlayerModel.h"

namespace mirrowen {
namespace {

// One entry for each wanted item, so two of the same kind give two entries with count 1. Items
// without a merge path are left out, and without a merge model the list is empty.
std::vector<CustomerOrderRequirement> requirementsOf(const GameplayOrder& order, const IBoardManager* board) {
  std::vector<CustomerOrderRequirement> requirements;
  const auto* paths = Injection::Get<GameMergeModel>();
  for (const GameEntityDefinition* item : order.GetCollectedGameEntityDefinitions()) {
    const MergePath* path = paths ? paths->GetPath(*item) : nullptr;
    if (!path) continue;
    // The path keeps what follows its last hyphen: "a-b-soup" becomes "soup". Without a hyphen
    // rfind gives npos, adding 1 wraps to 0, and the whole id stays.
    requirements.push_back({.id = item->id(),
                            .count = 1,
                            .itemType = board ? board->trackingId() : "",
                            .path = path->id().substr(path->id().rfind('-') + 1),
                            .level = path->GetLevelNumber(*item)});
  }
  return requirements;
}

// A tip jar takes no more than it has room for.
int32_t roomForTips() {
  const CurrencyStat* tips = Injection::Need<CurrencyManager>().GetCurrency(CurrencyId::TipJarPoints);
  // A missing currency or one without a maximum counts as having endless room.
  if (!tips || !tips->config().m_hasMax.GetInContext()) return INT32_MAX;
  return int32_t(tips->config().m_maxValue.GetInContext()) - int32_t(tips->GetValue());
}

void addReward(const RewardItem& reward, CustomerOrderEvent& event) {
  const int32_t amount = reward.m_rewardAmount;
  if (dynamic_cast<const RewardItemCoin*>(&reward)) event.coinReward += amount;
  // Not an else of the line above, so a coin reward can also enter the list as a currency.
  if (dynamic_cast<const RewardItemTipJarPoint*>(&reward)) {
    // With a maximum of 100, 95 in the jar and a reward of 10, 5 are told. A full jar gives 0 or
    // less, and then nothing is added.
    const int32_t tips = std::min(amount, roomForTips());
    if (tips > 0) event.rewardList.Add(CurrencyName::FromEnum(CurrencyId::TipJarPoints), tips);
  } else if (const auto* currency = dynamic_cast<const IRewardItemCurrency*>(&reward)) {
    event.rewardList.Add(CurrencyName::FromEnum(currency->Currency()), amount);
  } else if (const auto* items = dynamic_cast<const RewardItemGameEntity*>(&reward)) {
    for (const Ref<LevelLayoutItem>& item : items->m_items) {
      const GameEntityDefinition* definition = item ? item->GetGameEntityDefinition() : nullptr;
      // The amount is spread over the entries in whole numbers: 6 over 3 entries gives 2 for each.
      if (definition) event.rewardList.Add(definition->id(), amount / int32_t(items->m_items.size()));
    }
  }
}

}  // namespace

CustomerOrderEvent describeOrder(const GameplayOrder& order, const std::string& context) {
  CustomerOrderEvent event;
  event.context = context;
  event.customerOrderId = order.orderId;
  const auto* board = Injection::Get<IBoardManager>();
  const auto* orders = board ? dynamic_cast<const OrdersManager2*>(board->orders()) : nullptr;
  if (auto info = orders ? orders->GetAnalyticsInfoForOrder(order) : std::nullopt) {
    event.customerType = info->customerType;
    event.customerOrderSlotId = info->generationName;
    event.effortRange = info->effortRange;
    event.effortType = info->effortType;
    event.requirements = std::move(info->requirements);
  } else {
    event.customerOrderSlotId = order.orderSlot ? order.orderSlot->id() : "";
    event.requirements = requirementsOf(order, board);
  }
  for (const Ref<RewardItem>& reward : order.GetPlayerRewardItems()) addReward(*reward, event);
  // Only a served order has paid out; at the other stages the rewards are merely promised.
  if (context == "cmpt") event.walletDiff = event.rewardList;
  if (const auto* timed = dynamic_cast<const TimedProceduralGameplayOrder*>(&order);
      timed && context != "expired") {
    // Below nothing while there is time left.
    const DateTime end = timed->startTime + timed->orderDuration;
    // An order that ends in 90 seconds gives -90, one that ended 30 seconds ago gives 30.
    event.cooldown = int32_t((Injection::Need<Clock>().utcNow() - end).totalSeconds());
  }
  event.tipJarId = Injection::Need<PlayerModel>().tipJar.activeTipJarId();
  return event;
}

}  // namespace mirrowen
