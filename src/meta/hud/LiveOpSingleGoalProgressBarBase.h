#pragma once

#include "engine/Component.h"
#include "foundation/Engine.h"

namespace mirrowen {

class ILiveOpPhase;
class IRewardBehaviourLiveOpFeature;
class RewardImageDisplay;

// How far the player is with the goal of an event that he works on, and what counts for it.
class LiveOpSingleGoalProgressBarBase : public Component {
 public:
  static const ComponentType Type;

  Weak<ProgressBar> m_barFill;
  Weak<Label> m_progressText1;
  Weak<RewardImageDisplay> m_targetDisplay;

  void Initialise(const ILiveOpPhase& phase);
  // After every progress.
  void Refresh();

 private:
  Weak<IRewardBehaviourLiveOpFeature> m_rewardBehaviourLiveOpFeature;
};

}  // namespace mirrowen
