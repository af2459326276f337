#pragma once

#include "content/data/rewards/RewardItem.h"
#include "meta/story/ScenePlace.h"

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

  IGoalChildNode& storyNode() const;
  // How the player decorated a place in the task's cutscene.
  void AddUpgrade(const MapUpgradeDefinition& upgrade, int32_t option);
  // The option chosen for it, or -1.
  int32_t chosenOption(const MapUpgradeDefinition& upgrade) const;

  // How far its cutscene is. One that was left in the middle begins there.
  const ScenePlace& place() const { return m_place; }
  void SetPlace(int32_t step, int32_t lines = 0);

  void ProgressUnlocked();
  // Decorates, grants, takes the coins and lets the story go on.
  void CommitComplete();

  // The rewards on their way to the player, once the task is complete.
  Ref<MergerRewardUISequenceQueue> rewardSequenceItem;

 private:
  const Ref<IGoalChildNode> m_storyNode;
  ScenePlace m_place;
};

}  // namespace mirrowen
