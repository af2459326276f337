/*
 * Shows one part of an order's pay as a picture with an amount. SetReward switches between the one
 * picture for shop items and the reward's own image, which it fills only when it is shown.
 * SetReady changes nothing but the label's style, and the return to the pool empties the image.
 */
#include "board/hud/MergerUIGoalsRewardItem.h"

#include "content/data/rewards/CurrencyRewards.h"
#include "content/data/rewards/RewardItems.h"
#include "engine/canvas/Label.h"
#include "meta/hud/RewardImageDisplay.h"

namespace mirrowen {

COMPONENT_TYPE(MergerUIGoalsRewardItem,
               PooledInstance,
               (m_amountLabel, m_rewardImageDisplay, m_metaReward, m_style, m_readyStyle))

void MergerUIGoalsRewardItem::SetReward(const RewardItem& reward) {
  const bool isShopItem = dynamic_cast<const RewardItemShopItem*>(&reward) != nullptr;
  setActive(m_metaReward, isShopItem);
  if (m_rewardImageDisplay) {
    m_rewardImageDisplay->object().setActive(!isShopItem);
    if (!isShopItem) m_rewardImageDisplay->SetReward(reward);
  }
  if (!m_amountLabel) return;
  // Three coins read "+3", three of another kind "x3". A single coin still shows "+1", while a
  // single other reward hides its label.
  const bool isMoney =
      dynamic_cast<const RewardItemCoin*>(&reward) || dynamic_cast<const RewardItemGem*>(&reward);
  // One thing is its picture: cards stand close together.
  m_amountLabel->object().setActive(isMoney || reward.m_rewardAmount > 1);
  m_amountLabel->m_text = (isMoney ? "+" : "x") + std::to_string(reward.m_rewardAmount);
}

void MergerUIGoalsRewardItem::SetReady(bool ready) {
  if (m_amountLabel) m_amountLabel->m_style = ready ? m_readyStyle : m_style;
}

void MergerUIGoalsRewardItem::OnReturnToPool() {
  if (m_rewardImageDisplay) m_rewardImageDisplay->Clear();
}

}  // namespace mirrowen
