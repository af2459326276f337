#pragma once

#include "foundation/Engine.h"
#include "foundation/EventDispatcher.h"

namespace mirrowen {

class ILiveOpEvent;
class ILiveOpGoal;

// On the meta game's bus.
namespace LiveOpGameEvents {

// The player has reached a goal of an event.
struct GoalComplete : IEvent {
  ILiveOpEvent* liveOp = nullptr;
  ILiveOpGoal* goal = nullptr;
};
// All players together have.
struct CommunityGoalComplete : GoalComplete {};

}  // namespace LiveOpGameEvents

// For analytics: how far the player is with the event, at such a moment as "start", "goal" or "end".
void trackMilestone(const ILiveOpEvent& event, const char* context);
void trackMilestone(const ILiveOpEvent& event, int32_t milestoneIndex, const char* context);
// All players together have reached one.
void trackCommunityMilestone(const ILiveOpEvent& event, int32_t milestoneIndex);
// From now on, when the player has seen what a goal gives, and when he has it. As long as the owner lives.
void trackRewards(ILiveOpGoal& goal, const ILiveOpEvent& event, const Object& owner);

}  // namespace mirrowen
