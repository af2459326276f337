/*
 * Queues earned rewards and reports to analytics when one is added or claimed. Waiting rewards are
 * a separate list, which is filled in bulk and taken out whole.
 */
#include "save/player/PendingMetaRewardModel.h"

#include <algorithm>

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
  edit().m_items.push_back(item);
  track(PendingMetaRewardAddedEvent{eventId, contentsOf(*item)});
  // Raised last, so listeners already find the item in Items().
  onItemAdded.raise(*item);
}

void PendingMetaRewardModel::SetRewardAsClaimed(const PendingMetaRewardItemDto& item) {
  // Compares addresses, not contents: pass the very object from Items(), as an equal copy is
  // ignored.
  const auto found = std::ranges::find(Items(), &item, &Ref<PendingMetaRewardItemDto>::get);
  if (found == Items().end()) return;
  // Tracked before the erase, which may release the last Ref to the item.
  track(PendingMetaRewardClaimedEvent{contentsOf(item)});
  edit().m_items.erase(found);
}

void PendingMetaRewardModel::AddWaitingRewards(const Rewards& rewards) {
  if (rewards.empty()) return;
  Rewards& waiting = edit().m_rewards;
  waiting.insert(waiting.end(), rewards.begin(), rewards.end());
}

// Leaves the list empty, so the caller must give the rewards out or add them again.
Rewards PendingMetaRewardModel::TakeWaitingRewards() { return std::exchange(edit().m_rewards, {}); }

}  // namespace mirrowen
