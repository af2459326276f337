/*
 * Prepares what events give and teaches the rewards manager the kinds of reward that belong to
 * events. Points go to the goals of the running event that they name; the three season kinds go to
 * the pass of the running season, each with a check whether it is still missing and a grant that
 * marks it as bought. Both steps look the season up anew, so neither relies on what the other
 * found.
 */
#include "liveops/LiveOpRewards.h"

#include "content/CMSService.h"
#include "content/data/liveops/LiveOpEventDefinition.h"
#include "content/data/liveops/LiveOpIdentifiers.h"
#include "content/data/liveops/LiveOpItemDefinitions.h"
#include "content/data/liveops/LiveOpsDatabase.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/data/rewards/RewardItems.h"
#include "economy/RewardsManager.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "liveops/LiveOpEvent.h"
#include "liveops/LiveOpExtensionMethods.h"
#include "liveops/LiveOpsManager.h"
#include "liveops/features/GoalListFeatures.h"
#include "liveops/features/SeasonPassLiveOpFeature.h"
#include "services/WalletEventData.h"

namespace mirrowen {

// With "x" as the event's id, "d" as the occurrence and "goal" as `what`, the context is "lop_x"
// and the grant is told apart by "d_goal". An event without such an id falls back to the unknown
// context.
ApplyRewardData liveOpGrant(const LiveOpEvent& event, const Rewards& rewards, const std::string& what) {
  const LiveOpEventId* id = event.LiveOpId();
  return ApplyRewardData(rewards,
                         id ? RewardContext("lop_" + id->m_Id) : RewardContext::LiveOpUnknown(),
                         RewardReason(event.eventDefinition().m_Id),
                         event.schedule().OccurrenceId() + "_" + what,
                         event.instanceId());
}

void applyEventItems(const LiveOpEventDefinition& event, RewardDefinition* reward) {
  const auto* items = event.GetComponent<LiveOpItemDefinitionsComponent>();
  if (!items || !reward) return;
  // The test does the work, too: each item is asked to take on the event's data, and one that
  // can't is erased. This changes the given reward itself. Empty entries stay, and without the
  // component nothing is touched.
  std::erase_if(reward->m_rewardItems, [items](const Ref<RewardItem>& item) {
    return item && !item->AttemptToApplyAnyCustomDataToReward(*items);
  });
}

// Null, with an error, while there is no season.
static SeasonPassLiveOpFeature* seasonPass() {
  // A season without the pass feature gives null as well, with an error of its own, so callers
  // need to test only the pointer.
  const ILiveOpEvent* season = RunningSeason();
  if (!season) {
    Log::Error("[RewardsManager] - Attempting to reward Season Premium Pass while no season active.");
    return nullptr;
  }
  auto* pass = season->TryGetFeatureProcessor<SeasonPassLiveOpFeature>();
  if (!pass) Log::Error("RewardsManager: Could not find SeasonPassLiveOpFeature");
  return pass;
}

static void grantPoints(RewardItemLiveOpPoints& points, const ApplyRewardData&, WalletEventData&) {
  // Returns nothing, so that each failed check below can log and leave in one statement.
  const auto refuse = [&points](const std::string& why) {
    Log::Error("[RewardsManager] - Attempting to reward LiveOp points but " + why + " (" + points.m_LiveOpId +
               ")");
  };
  // Needs the content to be loaded. An id that it doesn't know becomes null and ends as an event
  // that doesn't exist.
  const ILiveOpEvent* event =
      RunningEvent(CMS::liveOps()->m_eventIds->GetById(CmsId::parse(points.m_LiveOpId)));
  if (!event) return refuse("LiveOp does not exist!");
  if (!event->IsRunningEventLogic()) return refuse("LiveOp !IsRunningEventLogic()");
  auto* goals = event->TryGetFeatureProcessor<CollectionGoalListLiveOpFeature>();
  if (!goals) return refuse("there is no tracker feature");
  goals->AddProgress(points.m_rewardAmount);
}

// All that it brought is given: there is nothing left that a pass could add to.
static bool isPaidOut(const ILiveOpEvent& season) {
  // While rewards are collected, the season counts as paid out only from the moment its start
  // popup was seen; before that a pass can still be added.
  const ILiveOpPhase& phase = *season.GetCurrentPhase();
  return phase.phaseId() == LiveOpPhaseId::Complete ||
         (phase.phaseId() == LiveOpPhaseId::CollectRewards && phase.seenStartPopup());
}

// A pass waits for its season, with all that belongs to it. A second one, paid for before the first had come,
// waits for the next, and so does one whose payment comes in when the season only says goodbye.
template <class T, bool (SeasonPassLiveOpFeature::*isOwned)() const>
static bool isMissing(const T&, const ApplyRewardData&) {
  // The order matters: a pass that was found proves that there is a season, which the last check
  // dereferences. `isOwned` picks which of the three possessions is asked for.
  const SeasonPassLiveOpFeature* pass = seasonPass();
  return pass && !(pass->*isOwned)() && !isPaidOut(*RunningSeason());
}

void addLiveOpRewards(RewardsManager& rewards) {
  // Points come without a check, so it is grantPoints that turns them down.
  rewards.AddKind<RewardItemLiveOpPoints>(nullptr, grantPoints);
  rewards.AddKind<RewardItemSeasonPremiumPass>(
      isMissing<RewardItemSeasonPremiumPass, &SeasonPassLiveOpFeature::hasPremiumPass>,
      [](RewardItemSeasonPremiumPass&, const ApplyRewardData&, WalletEventData&) {
        if (auto* pass = seasonPass()) pass->SetPremiumPassBought();
      });
  // Asks for the plus pass alone, so this check doesn't refuse it for a premium pass owned
  // already.
  rewards.AddKind<RewardItemSeasonPremiumPassPlus>(
      isMissing<RewardItemSeasonPremiumPassPlus, &SeasonPassLiveOpFeature::hasPremiumPassPlus>,
      [](RewardItemSeasonPremiumPassPlus&, const ApplyRewardData&, WalletEventData&) {
        if (auto* pass = seasonPass()) pass->SetPremiumPlusPassBought();
      });
  rewards.AddKind<RewardItemSeasonExtraStorage>(
      isMissing<RewardItemSeasonExtraStorage, &SeasonPassLiveOpFeature::hasExtraStorage>,
      [](RewardItemSeasonExtraStorage&, const ApplyRewardData&, WalletEventData&) {
        if (auto* pass = seasonPass()) pass->SetExtraStorageBought();
      });
}

}  // namespace mirrowen
