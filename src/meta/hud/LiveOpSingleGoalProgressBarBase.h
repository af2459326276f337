#pragma once

#include "liveops/screens/LiveOpView.h"

namespace mirrowen {

class RewardImageDisplay;

// How far the player is with the goal of an event that he works on, and what counts for it.
class LiveOpSingleGoalProgressBarBase final : public LiveOpView {
 public:
  static const ComponentType Type;

  Weak<ProgressBar> m_barFill;
  Weak<Label> m_progressText1;
  // Stands in the text's place while the goal's prize waits. What was earned since counts for the next ones.
  Weak<SceneObject> m_reached;
  Weak<Label> m_goalIndex;                            // the goal's number
  Weak<RewardImageDisplay> m_targetDisplay;           // what counts for the goal
  std::vector<Weak<RewardImageDisplay>> m_goalTiers;  // what it brings

 protected:
  void Refresh() override;
};

}  // namespace mirrowen
