/*
 * Turns the state of an event into analytics records. tellOf fills the fields that both kinds of
 * record share, the track functions add what is particular to theirs and send it, and trackRewards
 * ties such reports to the signals of a goal.
 */
#include "liveops/LiveOpGameEvents.h"

#include "content/data/liveops/LiveOpEventDefinition.h"
#include "liveops/ILiveOpsManager.h"
#include "liveops/LiveOpEvent.h"
#include "liveops/features/LiveOpGoal.h"
#include "services/AnalyticsEvents.h"

namespace mirrowen {

void trackMilestone(const ILiveOpEvent& event, const char* context) {
  const auto* goals = event.TryGetFeatureProcessor<ILiveOpFeatureGoalProvider>();
  // An index of -1 stands for an event without goals.
  trackMilestone(event, goals ? goals->GetMilestoneIndex() : -1, context);
}

// What both kinds of milestones tell of their event.
template <class Told>
static Told tellOf(const ILiveOpEvent& event, const char* context) {
  Told told;
  told.eventId = event.eventDefinition().m_Id;
  told.instanceId = event.instanceId();
  // Only a LiveOpEvent has a schedule to tell of; for others the iteration keeps its default. The
  // template's id steps in where the definition has none.
  if (const auto* run = dynamic_cast<const LiveOpEvent*>(&event)) {
    told.iterationId = run->schedule().TrackingId();
    if (told.eventId.empty()) told.eventId = run->schedule().TemplateId();
  }
  const ILiveOpPhase* phase = event.GetCurrentPhase();
  told.phaseId = int32_t(phase ? phase->toldId() : LiveOpPhaseId::None);
  told.context = context;
  return told;
}

void trackMilestone(const ILiveOpEvent& event, int32_t milestoneIndex, const char* context) {
  auto told = tellOf<LiveOpsMilestoneCompleteEvent>(event, context);
  told.milestoneIndex = milestoneIndex;
  const auto* ranking = event.TryGetFeatureProcessor<ILeaderboardLiveOpFeature>();
  if (ranking) {
    // A ranking without a rank for the player is told as 0.
    told.leaderboardRank = ranking->playerRank().value_or(0);
    told.leaderboardLeague = ranking->league();
  }
  track(std::move(told));
}

void trackCommunityMilestone(const ILiveOpEvent& event, int32_t milestoneIndex) {
  auto told = tellOf<LiveOpsCommunityGoalAcknowledgedEvent>(event, "goalAcknowledged");
  told.communityGoalMilestone = milestoneIndex;
  track(std::move(told));
}

void trackRewards(ILiveOpGoal& goal, const ILiveOpEvent& event, const Object& owner) {
  // The handlers keep a reference to the event, so it must live as long as they can be called. The
  // goal's index is read when the signal comes, not when the handler is added.
  const auto tell = [&event](const char* context) {
    return [&event, context](ILiveOpGoal& reached) { trackMilestone(event, reached.goalIndex(), context); };
  };
  goal.onRewardAcknowledged.add(owner, tell(LiveOpsMilestoneCompleteEventContext::EventGoalAcknowledged));
  goal.onRewardCollected.add(owner, tell(LiveOpsMilestoneCompleteEventContext::EventGoalCollected));
  // Only a tier has a second, premium reward with a signal of its own.
  if (auto* tier = dynamic_cast<RewardTierGoal*>(&goal))
    tier->onPremiumRewardCollected.add(owner,
                                       tell(LiveOpsMilestoneCompleteEventContext::EventPremiumGoalCollected));
}

}  // namespace mirrowen
