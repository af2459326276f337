#pragma once

#include <vector>

#include "content/data/rewards/RewardItem.h"
#include "foundation/ExecutionQueue.h"

namespace mirrowen {

// The rewards of one grant on their way to the player: start it, and they fly.
class MergerRewardUISequenceQueue : public CancellableExecutionQueue {
 public:
  // Where they fly from now: one place for all, or one for each. With `randomise` they start around it.
  virtual void ResetPosition(const std::vector<SceneObject*>& sources, bool randomise) = 0;
  virtual const Rewards& RewardItems() const = 0;
};

}  // namespace mirrowen
