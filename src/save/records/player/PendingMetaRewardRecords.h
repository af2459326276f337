#pragma once

#include "content/framework/CmsId.h"
#include "content/framework/VeskItem.h"

namespace mirrowen {

class PendingMetaRewardItemDto;
class RewardItem;

// Rewards that are earned but still wait on the map to be collected, oldest first, and those that nobody
// could take yet.
class PendingMetaRewardsDto : public VeskItem {
 public:
  std::vector<Ref<PendingMetaRewardItemDto>> m_items;
  std::vector<Ref<RewardItem>> m_rewards;
  MIRROWEN_RECORD(PendingMetaRewardsDto, VeskItem)
};

// A cutscene to play, a shop item to give, or both.
class PendingMetaRewardItemDto : public VeskItem {
 public:
  CmsId m_cutscene;
  CmsId m_shopItem;
  MIRROWEN_RECORD(PendingMetaRewardItemDto, VeskItem)
};

// The cutscenes already watched for one family of events, by id.
class LiveOpCutsceneDataDto : public VeskItem {
 public:
  std::vector<std::string> m_viewedCutscenes;
  MIRROWEN_RECORD(LiveOpCutsceneDataDto, VeskItem)
};

}  // namespace mirrowen
