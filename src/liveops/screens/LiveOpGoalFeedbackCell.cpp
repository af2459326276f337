#include "liveops/screens/LiveOpGoalFeedbackCell.h"

#include "engine/ComponentType.h"
#include "liveops/features/FeedbackCellLiveOpFeature.h"
#include "meta/hud/ProgressBarReward.h"

namespace mirrowen {

SCREEN_TYPE(LiveOpGoalFeedbackCell, AbstractGameplayFeedbackCell, (m_progress))

// What the player has towards the next goal. Once there is none, there is nothing left to tell.
void LiveOpGoalFeedbackCell::UpdateVisuals() {
  const auto* feature = dynamic_cast<const FeedbackCellLiveOpFeature*>(owner());
  const ILiveOpGoal* goal = feature ? feature->goal() : nullptr;
  if (!goal) return Hide();
  if (!m_progress) return;
  m_showTime = feature->definition().m_feedbackShowTime;
  m_progress->SetProgress(float(goal->GetRequiredAmount()), float(goal->GetCompletedAmount()));
}

}  // namespace mirrowen
