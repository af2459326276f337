#pragma once

#include "economy/ApplyRewardData.h"

namespace mirrowen {

class LiveOpEvent;
class LiveOpEventDefinition;
class RewardDefinition;
class RewardsManager;

// A grant of the event's. `what` says for which part of the event, behind the date that it runs on.
ApplyRewardData liveOpGrant(const LiveOpEvent& event, const Rewards& rewards, const std::string& what);

// Rewards of events that share them name some things by ids. Here they become what the event has for them,
// and those go for which it has nothing.
void applyEventItems(const LiveOpEventDefinition& event, RewardDefinition* reward);

// Points of any event, and what belongs to a season's pass.
void addLiveOpRewards(RewardsManager& rewards);

}  // namespace mirrowen
