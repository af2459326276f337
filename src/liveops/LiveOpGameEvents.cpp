#include "liveops/LiveOpGameEvents.h"

#include "content/data/liveops/LiveOpEventDefinition.h"
#include "liveops/ILiveOpsManager.h"
#include "liveops/LiveOpEvent.h"
#include "services/AnalyticsEvents.h"

namespace mirrowen {

void trackMilestone(const ILiveOpEvent& event, const char* context) {
  const auto* goals = event.TryGetFeatureProcessor<ILiveOpFeatureGoalProvider>();
  trackMilestone(event, goals ? goals->activeGoalIndex().value_or(-1) : -1, context);
}

void trackMilestone(const ILiveOpEvent& event, int32_t milestoneIndex, const char* context) {
  LiveOpsMilestoneCompleteEvent told;
  told.eventId = event.eventDefinition().m_Id;
  told.instanceId = event.instanceId();
  const auto* run = dynamic_cast<const LiveOpEvent*>(&event);
  if (run) told.iterationId = run->schedule().TrackingId();
  const ILiveOpPhase* phase = event.GetCurrentPhase();
  told.phaseId = int32_t(phase ? phase->phaseId() : LiveOpPhaseId::None);
  told.milestoneIndex = milestoneIndex;
  const auto* ranking = event.TryGetFeatureProcessor<ILeaderboardLiveOpFeature>();
  if (ranking) told.leaderboardRank = ranking->playerRank().value_or(0);
  told.context = context;
  track(told);
}

}  // namespace mirrowen
