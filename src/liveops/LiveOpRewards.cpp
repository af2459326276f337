#include "liveops/LiveOpRewards.h"

#include "content/data/liveops/LiveOpEventDefinition.h"
#include "content/data/liveops/LiveOpIdentifiers.h"
#include "liveops/LiveOpEvent.h"

namespace mirrowen {

ApplyRewardData liveOpGrant(const LiveOpEvent& event, const Rewards& rewards, const std::string& what) {
  const LiveOpEventId* id = event.LiveOpId();
  return ApplyRewardData(rewards,
                         id ? RewardContext("lop_" + id->m_Id) : RewardContext::LiveOpUnknown(),
                         RewardReason(event.eventDefinition().m_Id),
                         event.schedule().OccurrenceId() + "_" + what,
                         event.instanceId());
}

}  // namespace mirrowen
