#pragma once

#include "content/data/rewards/RewardItem.h"
#include "save/records/player/PendingMetaRewardRecords.h"
#include "state/models/AbstractPersistentModel.h"

namespace mirrowen {

class PlayerModelDto;

// Rewards that are earned but still wait: on the map to be collected, or for the day when they can be given.
class PendingMetaRewardModel final : public AbstractPersistentSubModel<PlayerModelDto> {
 public:
  Event<PendingMetaRewardItemDto&> onItemAdded;

  // The oldest first.
  const std::vector<Ref<PendingMetaRewardItemDto>>& Items() const { return m_itemsList; }
  // From this event.
  void AddPendingReward(const Ref<PendingMetaRewardItemDto>& item, const std::string& eventId);
  void SetRewardAsClaimed(const PendingMetaRewardItemDto& item);

  // What nobody could take yet.
  const Rewards& waitingRewards() const { return m_rewards; }
  void AddWaitingRewards(const Rewards& rewards);
  Rewards TakeWaitingRewards();

  void SaveToDto(PlayerModelDto& dto) override;
  void LoadFromDto(const PlayerModelDto& dto) override;

 private:
  std::vector<Ref<PendingMetaRewardItemDto>> m_itemsList;
  Rewards m_rewards;
};

}  // namespace mirrowen
