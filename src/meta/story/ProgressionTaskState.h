#pragma once

#include <utility>
#include <vector>

#include "content/data/rewards/RewardItem.h"

namespace mirrowen {

class IGoalChildNode;
class MapUpgradeDefinition;
class MergerRewardUISequenceQueue;

// A task of the story from its start to its end: what the player chooses meanwhile, and what they get. All of
// it takes effect at once when the task is completed, so that nothing is half done when the game ends before.
class ProgressionTaskState final : public Object {
 public:
  explicit ProgressionTaskState(IGoalChildNode& node);
  ~ProgressionTaskState() override;

  IGoalChildNode& storyNode() const { return *m_storyNode; }
  // How the player decorated a place in the task's cutscene.
  void AddUpgrade(const MapUpgradeDefinition& upgrade, int32_t option);

  void ProgressUnlocked();
  // Decorates, grants, takes the coins and lets the story go on.
  void CommitComplete();

  // The rewards on their way to the player, once the task is complete.
  Ref<MergerRewardUISequenceQueue> rewardSequenceItem;

 private:
  const Ref<IGoalChildNode> m_storyNode;
  std::vector<std::pair<Ref<const MapUpgradeDefinition>, int32_t>> m_upgrades;
};

}  // namespace mirrowen
