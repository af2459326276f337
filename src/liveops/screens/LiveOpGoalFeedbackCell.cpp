#include "liveops/screens/LiveOpGoalFeedbackCell.h"

#include "engine/ComponentType.h"
#include "liveops/features/FeedbackCellLiveOpFeature.h"
#include "meta/hud/ProgressBarReward.h"

namespace mirrowen {

COMPONENT_TYPE(LiveOpGoalFeedbackCell, AbstractGameplayFeedbackCell, (m_progress))

// The goal that the last score has reached counts until the player has been told of it.
void LiveOpGoalFeedbackCell::UpdateVisuals() {
  const auto* feature = dynamic_cast<const FeedbackCellLiveOpFeature*>(owner());
  const ILiveOpGoal* goal =
      feature && feature->goalProvider() ? feature->goalProvider()->ActiveGoal() : nullptr;
  if (!goal || !m_progress) return;
  m_showTime = feature->definition().m_feedbackShowTime;
  m_progress->SetProgress(float(goal->GetRequiredAmount()), float(goal->GetCompletedAmount()));
}

}  // namespace mirrowen
