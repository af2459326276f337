#pragma once

#include "economy/ApplyRewardData.h"

namespace mirrowen {

class LiveOpEvent;
class RewardDefinition;

// A grant of the event's. `what` says for which part of the event, behind the date that it runs on.
ApplyRewardData liveOpGrant(const LiveOpEvent& event, const Rewards& rewards, const std::string& what);

}  // namespace mirrowen
