#pragma once

#include "economy/ApplyRewardData.h"

namespace mirrowen {

class LiveOpEvent;
class LiveOpEventDefinition;
class MergerRewardUISequenceQueue;
class RewardDefinition;
class RewardsManager;

// A grant of the event's. `what` says for which part of the event, behind the date that it runs on.
ApplyRewardData liveOpGrant(const LiveOpEvent& event, const Rewards& rewards, const std::string& what);

// Whoever marks something as taken must know whether it was given, with a screen or without.
struct LiveOpPayment {
  bool isPaid = false;
  Ref<MergerRewardUISequenceQueue> flight;  // null when nothing is to be seen
};
LiveOpPayment pay(const ApplyRewardData& grant, const std::vector<engine::SceneObject*>& sources = {});

// Rewards of events that share them name some things by ids. Here they become what the event has for them,
// and those go for which it has nothing.
void applyEventItems(const LiveOpEventDefinition& event, RewardDefinition* reward);

// Points of any event, and what belongs to a season's pass.
void addLiveOpRewards(RewardsManager& rewards);

}  // namespace mirrowen
