#pragma once

namespace mirrowen {

class ILiveOpEvent;

// Gives the player what the first goal brings that he has reached and not been told of, and shows him. False
// when there is none, or the event is showing something else.
bool CollectGoalReward(ILiveOpEvent& event);

}  // namespace mirrowen
