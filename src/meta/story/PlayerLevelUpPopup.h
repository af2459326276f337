#pragma once

#include <vector>

#include "foundation/ExecutionQueue.h"
#include "ui/popups/DefaultSoundsPopupBase.h"

namespace mirrowen {

class ExperienceProgressionNode;
class MergerRewardUISequenceQueue;
class RewardsPanel;

// Celebrates a new level and shows what comes with it. When the popup closes, the rewards fly to where they
// belong.
class PlayerLevelUpPopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;

  void SetupLevelUp(const ExperienceProgressionNode& level, Ref<MergerRewardUISequenceQueue> rewardSequence);

  std::vector<Weak<Label>> m_levelUpLabels;  // the number alone
  Weak<Label> m_title;
  Weak<RewardsPanel> m_rewardPanel;

 protected:
  void DoCompleteClose() override;

 private:
  Ref<MergerRewardUISequenceQueue> m_rewardSequence;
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
