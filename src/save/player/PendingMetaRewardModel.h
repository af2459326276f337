#pragma once

#include "content/data/rewards/RewardItem.h"
#include "save/KeptSubModel.h"
#include "save/records/player/PendingMetaRewardRecords.h"
#include "save/records/player/PlayerModelDto.h"

namespace mirrowen {

// Rewards that are earned but still wait: on the map to be collected, or for the day when they can be given.
class PendingMetaRewardModel final : public KeptSubModel<&PlayerModelDto::m_pendingMetaRewards> {
 public:
  Event<PendingMetaRewardItemDto&> onItemAdded;

  // The oldest first.
  const std::vector<Ref<PendingMetaRewardItemDto>>& Items() const { return saved().m_items; }
  // From this event.
  void AddPendingReward(const Ref<PendingMetaRewardItemDto>& item, const std::string& eventId);
  void SetRewardAsClaimed(const PendingMetaRewardItemDto& item);

  // What nobody could take yet.
  const Rewards& waitingRewards() const { return saved().m_rewards; }
  void AddWaitingRewards(const Rewards& rewards);
  Rewards TakeWaitingRewards();
};

}  // namespace mirrowen
