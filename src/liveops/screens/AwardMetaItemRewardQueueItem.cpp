/*
 * Carries out one shop purchase as a queue step. Price and goods are both checked before anything
 * is spent, so a deal that would be refused fails with the wallet untouched.
 */
#include "liveops/screens/AwardMetaItemRewardQueueItem.h"

#include <utility>

#include "content/data/rewards/RewardDefinition.h"
#include "content/data/shops/ShopDefinition.h"
#include "economy/CurrencyManager.h"
#include "economy/RewardsManager.h"
#include "foundation/Injection.h"
#include "services/Analytics.h"

namespace mirrowen {

AwardMetaItemRewardQueueItem::AwardMetaItemRewardQueueItem(Ref<CustomItemShopSlotDefinition> item)
    : m_item(std::move(item)) {}
AwardMetaItemRewardQueueItem::~AwardMetaItemRewardQueueItem() = default;

void AwardMetaItemRewardQueueItem::Execute() {
  auto& wallet = Injection::Need<CurrencyManager>();
  auto& rewards = Injection::Need<RewardsManager>();
  const ApplyRewardData goods(m_item->m_items);
  if (!wallet.CanAffordToSpendCurrency(m_item->m_currencyId, float(m_item->m_cost)) ||
      !rewards.CanApply(goods))
    return End(ExecutionQueueResult::Fail);
  // Lives until the method returns, so it spans both the spending and the reward. It is opened
  // after the checks, so a refused deal opens none.
  const AnalyticsEventGroupScope oneDeal;
  wallet.SpendCurrency(m_item->m_currencyId, float(m_item->m_cost), true, "ItemShop");
  rewards.ApplyReward(goods);
  End();
}

}  // namespace mirrowen
