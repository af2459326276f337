/*
 * Lets the player try a decoration in the town before paying for it, and passes on the refresh
 * times kept in the player's save. A flow configures the shared preview runner, then waits for its
 * cancel or confirm event. Only the confirm path calls the stored purchase callback.
 */
#include "meta/story/TokenShopManager.h"

#include "content/data/map/ShopItemDefinition.h"
#include "content/data/rewards/RewardItems.h"
#include "foundation/ExecutionQueue.h"
#include "foundation/Injection.h"
#include "save/player/PlayerModel.h"

namespace mirrowen {

DateTime TokenShopManager::GetNextDailyTimeRefresh() {
  return Injection::Need<PlayerModel>().tokenShop.DailyRefreshTime();
}

DateTime TokenShopManager::GetNextWeeklyTimeRefresh() {
  return Injection::Need<PlayerModel>().tokenShop.WeeklyRefreshTime();
}

void TokenShopManager::BeginMetaItemFlow(const RewardItemShopItem& item,
                                         int32_t cost,
                                         bool canAfford,
                                         Buy buy) {
  const auto* decoration = dynamic_cast<const ShopItemDefinitionUpgradeOption*>(item.m_shopItem.value());
  // Both a different kind of item and a missing shop definition end the flow silently, before any
  // state changes.
  if (!decoration || !m_shopDefinition) return;
  auto data =
      MetaItemPreviewData::Of(*decoration, assetGuid(m_shopDefinition->m_itemPreviewDisplay), "EventShop");
  data.cost = cost;
  data.canBuy = canAfford;
  m_buy = std::move(buy);
  m_previewRunner->Configure(data);
  // The runner is reused for each flow, so old subscriptions go before new ones are added.
  // Otherwise a second flow would answer one event twice.
  stopListening();
  m_previewRunner->onCancel.add(*this, [this](const std::string&, int32_t) { OnPreviewCancelled(); });
  m_previewRunner->onSelectionConfirmed.add(*this,
                                            [this](const std::string&, int32_t) { OnPreviewItemSuccess(); });
  m_previewRunner->Start();
}

void TokenShopManager::OnPreviewCancelled() {
  stopListening();
  m_previewRunner->Cleanup();
}

// The town stays in sight until the player has seen what it was bought for.
void TokenShopManager::OnPreviewItemSuccess() {
  // This has to precede the subscription to the purchase's own completion below, which it would
  // otherwise remove as well.
  stopListening();
  const Ref<AbstractQueueItem> success = m_buy ? m_buy() : nullptr;
  // With nothing to wait for, the preview is cleaned up at once.
  if (!success) return m_previewRunner->Cleanup();
  success->onComplete.add(*this, [this](AbstractQueueItem&) { m_previewRunner->Cleanup(); });
}

}  // namespace mirrowen
