#pragma once

#include <string>

#include "content/data/rewards/RewardItem.h"
#include "foundation/EventDispatcher.h"

namespace mirrowen {

class ProgressionTaskState;

// On the meta game's bus: the player wants to do the task that is next in the story.
struct StartStoryProgressionNodeEvent : IEvent {};

// The same bus: the player goes to earn the coins for that task.
struct CoinsNeededEvent : IEvent {};

// The same bus: a task, or the beginning or end of a day, is done.
struct TaskCompleteEvent : IEvent {
  Ref<ProgressionTaskState> taskState;
};

// On the shell's bus.
struct CoinsSpentEvent : IEvent {
  std::string context;
  int32_t cost;
};

namespace GameEvents {

// On the shell's bus.
struct LevelUp : IEvent {
  int32_t newLevel;
  Rewards rewardItems;
};

}  // namespace GameEvents
}  // namespace mirrowen
