#pragma once

#include <vector>

#include "foundation/ExecutionQueue.h"
#include "meta/rewards/GodRayRewardPopup.h"

namespace mirrowen {

class ExperienceProgressionNode;

// Celebrates a new level and shows what comes with it.
class PlayerLevelUpPopup final : public GodRayRewardPopup {
 public:
  static const ComponentType Type;

  void SetupLevelUp(const ExperienceProgressionNode& level, Ref<MergerRewardUISequenceQueue> rewardSequence);

  std::vector<Weak<Label>> m_levelUpLabels;  // the number alone
  Weak<Label> m_title;
};

// Raises the player's level: takes the experience that it cost, grants what comes with the new one, and ends
// when the popup has gone. The player has everything from the moment that the popup appears.
class PlayerLevelUpQueueItem final : public AbstractQueueItem {
 public:
  PlayerLevelUpQueueItem(ExperienceProgressionNode& current, ExperienceProgressionNode& next);
  ~PlayerLevelUpQueueItem() override;

 private:
  void Execute() override;
  // Gives back the rewards on their way, where there is a screen to show them.
  Ref<MergerRewardUISequenceQueue> levelUp();

  const Ref<ExperienceProgressionNode> m_currentNode, m_nextNode;
  bool m_isDone = false;
};

}  // namespace mirrowen
