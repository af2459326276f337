#include "save/player/PendingMetaRewardModel.h"

#include <algorithm>

#include "save/records/player/PlayerModelDto.h"
#include "services/AnalyticsEvents.h"

namespace mirrowen {

static WalletEventData contentsOf(const PendingMetaRewardItemDto& item) {
  WalletEventData contents;
  for (const CmsId& thing : {item.m_cutscene, item.m_shopItem}) {
    if (thing.IsValid()) contents.Add(thing.m_Id, 1);
  }
  return contents;
}

void PendingMetaRewardModel::AddPendingReward(const Ref<PendingMetaRewardItemDto>& item,
                                              const std::string& eventId) {
  m_itemsList.push_back(item);
  track(PendingMetaRewardAddedEvent{eventId, contentsOf(*item)});
  onItemAdded.raise(*item);
  RegisterChange();
}

void PendingMetaRewardModel::SetRewardAsClaimed(const PendingMetaRewardItemDto& item) {
  const auto found =
      std::ranges::find_if(m_itemsList, [&](const auto& known) { return known.get() == &item; });
  if (found == m_itemsList.end()) return;
  track(PendingMetaRewardClaimedEvent{contentsOf(item)});
  m_itemsList.erase(found);
  RegisterChange();
}

void PendingMetaRewardModel::AddWaitingRewards(const Rewards& rewards) {
  if (rewards.empty()) return;
  m_rewards.insert(m_rewards.end(), rewards.begin(), rewards.end());
  RegisterChange();
}

Rewards PendingMetaRewardModel::TakeWaitingRewards() {
  RegisterChange();
  return std::exchange(m_rewards, {});
}

void PendingMetaRewardModel::SaveToDto(PlayerModelDto& dto) {
  dto.m_pendingMetaRewards = make<PendingMetaRewardsDto>();
  dto.m_pendingMetaRewards->m_items = m_itemsList;
  dto.m_pendingMetaRewards->m_rewards = m_rewards;
}

void PendingMetaRewardModel::LoadFromDto(const PlayerModelDto& dto) {
  const auto saved = dto.m_pendingMetaRewards ? dto.m_pendingMetaRewards : make<PendingMetaRewardsDto>();
  m_itemsList = saved->m_items;
  m_rewards = saved->m_rewards;
  std::erase(m_itemsList, nullptr);
  std::erase(m_rewards, nullptr);
}

}  // namespace mirrowen
