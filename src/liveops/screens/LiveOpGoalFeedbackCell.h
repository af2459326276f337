#pragma once

#include "meta/hud/FeedbackCells.h"

namespace mirrowen {

class CountedProgressBar;

// How far the player is with the goal of an event that he works on.
class LiveOpGoalFeedbackCell final : public AbstractGameplayFeedbackCell {
 public:
  static const ComponentType Type;

  Weak<CountedProgressBar> m_progress;

 protected:
  void UpdateVisuals() override;
};

}  // namespace mirrowen
