/*
 * Gathers what a reward consists of and where it comes from into one object, whether it starts
 * from a list of items or from a definition. Both constructors lead through splitPacks, so a stack
 * of collection packs ends up as single packs either way.
 */
#include "economy/ApplyRewardData.h"

#include <algorithm>

#include "content/CMSService.h"
#include "content/data/rewards/CollectionRewards.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/framework/VeskItemUtil.h"

namespace mirrowen {

// More packs than anybody is ever given. Gifts come from outside, and an amount must not fill the memory.
static constexpr int32_t mostPacks = 100;

static Rewards splitPacks(const Rewards& items) {
  Rewards split;
  for (const Ref<RewardItem>& item : items) {
    const auto* pack = dynamic_cast<const AbstractRewardItemCollectionPack*>(item.get());
    // Items that aren't packs, and empty references, fail the cast and are passed on as they are,
    // in their place in the order.
    if (!pack || pack->m_rewardAmount == 1) {
      split.push_back(item);
      continue;
    }
    // An amount of 3 gives three packs and 250 gives 100. Zero or less gives none, so the item
    // drops out of the list.
    for (int32_t i = 0; i < std::min(pack->m_rewardAmount, mostPacks); ++i) {
      // Works on a copy, so the amount of the item passed in stays as it was.
      const Ref<AbstractRewardItemCollectionPack> single = VeskItemUtil::Duplicate(*pack);
      single->m_rewardAmount = 1;
      // Otherwise all the copies would carry the guid of the original.
      single->m_guid.clear();
      if (CMSService::IsRunning()) CMSService::SharedRegistry().PropagateRegistry(*single);
      split.push_back(single);
    }
  }
  return split;
}

ApplyRewardData::ApplyRewardData(const Rewards& rewardItems,
                                 RewardContext context,
                                 RewardReason reason,
                                 std::string rewardId,
                                 std::string rewardInstanceId,
                                 RewardSource rewardSource)
    : rewardItems(splitPacks(rewardItems)),
      context(std::move(context)),
      reason(std::move(reason)),
      rewardId(std::move(rewardId)),
      rewardInstanceId(std::move(rewardInstanceId)),
      rewardSource(rewardSource) {}

ApplyRewardData::ApplyRewardData(const RewardDefinition& reward,
                                 RewardContext context,
                                 RewardReason reason,
                                 std::string rewardId,
                                 std::string rewardInstanceId,
                                 RewardSource rewardSource)
    : ApplyRewardData(reward.m_rewardItems,
                      std::move(context),
                      std::move(reason),
                      std::move(rewardId),
                      std::move(rewardInstanceId),
                      rewardSource) {}

}  // namespace mirrowen
