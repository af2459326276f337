/*
 * Fills one cell from a goal in a single pass: number, tick, glow and a picture for each reward
 * that has a place.
 */
#include "liveops/screens/LiveOpGoalCell.h"

#include "content/data/rewards/RewardDefinition.h"
#include "engine/canvas/Glow.h"
#include "engine/canvas/Label.h"
#include "liveops/ILiveOpGoal.h"
#include "meta/hud/RewardImageDisplay.h"

namespace mirrowen {

COMPONENT_TYPE(LiveOpGoalCell, Component, (m_rewards, m_number, m_tick))

void LiveOpGoalCell::SetGoal(const ILiveOpGoal& goal, bool isActive) {
  // The index counts from 0, so the first goal reads "1".
  if (m_number) m_number->m_text = std::to_string(goal.goalIndex() + 1);
  if (m_tick) m_tick->setActive(goal.IsCompleted() && goal.HasRewardBeenCollected());
  if (Glow* glow = object().find<Glow>()) glow->m_on = isActive;
  const Ref<RewardDefinition> reward = goal.reward();
  for (size_t i = 0; i < m_rewards.size(); ++i) {
    const bool isThere = reward && i < reward->m_rewardItems.size() && reward->m_rewardItems[i];
    if (!m_rewards[i]) continue;
    if (isThere) m_rewards[i]->SetReward(*reward->m_rewardItems[i]);
    // The first place is never switched here. With two rewards and three places, the third goes
    // off.
    if (i > 0) m_rewards[i]->object().setActive(isThere);
  }
}

}  // namespace mirrowen
