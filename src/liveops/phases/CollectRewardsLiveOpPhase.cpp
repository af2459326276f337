/*
 * Winds up an event: clears its items off the boards, lets its features have their last say, and
 * hands out what the player earned but didn't collect. DefaultUpdateActions() is called repeatedly
 * and passes one gate after another until it reaches giveMissedRewards(). There the rewards are
 * granted together and shown by the shared farewells, by the popup at the event's end, or by this
 * phase's own popup. The first two ways complete the phase at once. After its own popup the phase
 * stays open, and a later pass completes it once nothing more is missed.
 */
#include <algorithm>

#include "board/GameEntityDtoUtil.h"
#include "board/managers/IBoardOwner.h"
#include "board/managers/MultipleBoardsManager.h"
#include "board/rules/EntityCleanupSolver.h"
#include "content/data/gameplay/BoardBehaviourComponents.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/EconomyAndRewardComponents.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/liveops/LiveOpEventDefinition.h"
#include "content/data/liveops/LiveOpIdentifiers.h"
#include "content/data/liveops/LiveOpPhaseDefinitions.h"
#include "content/data/liveops/SmallLiveOpFeatures.h"
#include "content/data/map/ShopItemDefinition.h"
#include "content/data/rewards/GoodCauseRewards.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/data/rewards/RewardItems.h"
#include "economy/RewardItemExtensions.h"
#include "economy/RewardsManager.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "liveops/LiveOpEvent.h"
#include "liveops/LiveOpRewards.h"
#include "liveops/LiveOpsManager.h"
#include "liveops/features/CommunityGoalFeatures.h"
#include "liveops/features/GoalListFeatures.h"
#include "liveops/features/LiveOpFeatures.h"
#include "liveops/phases/LiveOpPhases.h"
#include "liveops/screens/LiveOpPhasePopups.h"
#include "meta/IRewardPresenter.h"
#include "meta/rewards/MergerRewardUISequenceQueue.h"
#include "save/player/PlayerModel.h"
#include "save/records/board/BoardItemSaveRecords.h"
#include "save/records/economy/LiveOpPhaseRecords.h"

namespace mirrowen {

const RecordType& CollectRewardsLiveOpPhase::dtoType() const { return CollectRewardsLiveOpPhaseDto::Record; }

// One class serves two kinds of phase. The type of the definition tells them apart, as phaseId()
// doesn't.
LiveOpPhaseId CollectRewardsLiveOpPhase::toldId() const {
  return dynamic_cast<const CollectCommunityRewardPhaseDefinition*>(&definition())
             ? LiveOpPhaseId::CommunityResultReward
             : phaseId();
}

// If the player did start the event, the end is left to giveMissedRewards().
bool CollectRewardsLiveOpPhase::CanCompleteAutomatically() const {
  return !m_event.WasEventStartedByPlayer();
}

void CollectRewardsLiveOpPhase::OnActivate(bool) {
  if (toldId() == LiveOpPhaseId::CommunityResultReward &&
      !m_event.TryGetFeatureProcessor<CommunityGoalLiveOpFeature>())
    Log::Error(
        "[CollectRewardsLiveOpPhase_CommunityReward] No CommunityGoalLiveOpLogicProcessor found for live op "
        "event " +
        m_event.eventDefinition().m_Id);
}

void CollectRewardsLiveOpPhase::DefaultUpdateActions() {
  // The flag is set before the work begins, so the boards are cleared once, however often updates
  // come.
  if (!std::exchange(m_collectedLiveOpBoardItems, true)) collectBoardItems();
  // What else the event has to say waits until the rewards have arrived.
  if (m_flight && m_flight->isRunning()) return;
  // The popup of a milestone counts as this phase's own: what was missed is still to be given then. After its
  // own nothing is left, unless a pass was paid for in the meantime.
  if (m_flight && seenStartPopup()) return giveMissedRewards();
  const auto& farewells = Injection::Need<LiveOpsManager>().farewells;
  // A ranking pays with its end: nothing was missed, and its button waits for the ceremony.
  const bool isRanking = m_event.TryGetFeatureProcessor<ILeaderboardLiveOpFeature>();
  // Any one of the four is enough to go on: a ranking, a player who asked, leave to speak, or
  // farewells that have begun. Otherwise a later update tries again.
  if (!isRanking && !m_isAskedFor && !mayTell(0) && !farewells.HaveBegun()) return;
  // One action for each call. Only when the features have none left does the phase get to the
  // missed rewards.
  if (const Ref<AbstractQueueItem> action = m_event.features().TakePendingAction())
    return actionControl.SetPendingAction(action);
  giveMissedRewards();
}

// What the item would have brought, had the player tapped it. Null for most.
static const RewardDefinition* rewardOf(const GameEntityDto& item) {
  const GameEntityDefinition* definition = GameEntityDtoUtil::FindGameEntityDefinition(&item);
  const auto* reward =
      definition ? definition->GetComponentDefinition<RewardComponent::Definition>() : nullptr;
  // Null at any missing link: no definition, no reward component, or a component that names no
  // reward.
  return reward ? reward->m_rewardDefinition.get() : nullptr;
}

// Items of the event go, and those that bring something bring it now.
void CollectRewardsLiveOpPhase::collectBoardItems() {
  const auto* boards = Injection::Get<MultipleBoardsManager>();
  const auto* solver = Injection::Get<EntityCleanupSolver>();
  auto* rewards = Injection::Get<RewardsManager>();
  // Checked before the cleanup, so no item leaves a board while there is nobody to pay for it.
  if (!boards || !solver || !rewards) return;
  for (BoardManager* board : boards->GetAllBoardManagers()) {
    for (const Ref<GameEntityDto>& item : solver->CleanupLiveOpEntities(*board, m_event)) {
      const RewardDefinition* reward = rewardOf(*item);
      if (!reward) continue;
      // Each item is granted by itself, under the event's id and this occurrence of it: three
      // items with a reward make three grants.
      rewards->ApplyReward(ApplyRewardData(*reward,
                                           RewardContext::BoardItem(),
                                           RewardReason(m_event.eventDefinition().m_Id),
                                           m_event.schedule().OccurrenceId()));
    }
  }
}

// Coins and their like that still lie on the event's own board, if the event pays for them.
static Rewards takeBoardRewards(const LiveOpEvent& event) {
  const IBoardOwner* owner = event.board();
  IBoardManager* board = owner ? owner->boardManagerReference() : nullptr;
  const auto* solver = Injection::Get<EntityCleanupSolver>();
  // The cleanup below takes the items away, so whether the event pays for them has to be known
  // first.
  if (!board || !solver || !event.TryGetFeatureProcessor<CollectRewardItemsFromBoardLiveOpFeature>())
    return {};
  Rewards rewards;
  for (const Ref<GameEntityDto>& item : solver->CleanupRewardEntities(*board)) {
    const RewardDefinition* reward = rewardOf(*item);
    if (reward) rewards.insert(rewards.end(), reward->m_rewardItems.begin(), reward->m_rewardItems.end());
  }
  return RewardItemExtensions::GroupRewards(rewards);
}

// What is shown in the town has to wait there until the player comes to see it: a thing, and the scene that
// comes with it. Returns the things.
static Rewards giveInTown(const LiveOpEvent& event, Rewards& rewards) {
  Rewards things;
  std::vector<Ref<PendingMetaRewardItemDto>> waiting;
  // Fills one half of the last waiting pair, and begins a new pair if that half is taken. Thing A,
  // scene a, thing B become (A, a) and (B); things A and B followed by scene b become (A) and (B,
  // b). A scene that comes before its thing is paired with it as well.
  const auto add = [&waiting](CmsId PendingMetaRewardItemDto::*part, const CmsId& id) {
    // An invalid id must not open a pair, or an empty one would be left waiting.
    if (!id.IsValid()) return;
    if (waiting.empty() || (waiting.back().get()->*part).IsValid())
      waiting.push_back(make<PendingMetaRewardItemDto>());
    waiting.back().get()->*part = id;
  };
  // The predicate does the sorting as well as the removing, and the pairs depend on the order of
  // the rewards. Things and scenes leave the list even if they refer to nothing; those then wait
  // nowhere.
  std::erase_if(rewards, [&](const Ref<RewardItem>& item) {
    const auto* shopItem = dynamic_cast<const RewardItemShopItem*>(item.get());
    const auto* cutscene = dynamic_cast<const RewardItemCutscene*>(item.get());
    if (shopItem && shopItem->m_shopItem.value()) {
      add(&PendingMetaRewardItemDto::m_shopItem, CmsId(*shopItem->m_shopItem.value()));
      things.push_back(item);
    }
    if (cutscene && cutscene->m_cutscene.hasReference())
      add(&PendingMetaRewardItemDto::m_cutscene,
          CmsId(cutscene->m_cutscene.rowId(), cutscene->m_cutscene.guid()));
    return shopItem || cutscene;
  });
  // Filed with the player under the event's id. From here on the returned things serve for
  // display.
  for (const Ref<PendingMetaRewardItemDto>& item : waiting)
    Injection::Need<PlayerModel>().pendingMetaRewardsModel.AddPendingReward(item,
                                                                            event.eventDefinition().m_Id);
  return things;
}

// It is gone with the event.
static bool isItemOf(const LiveOpEvent& event, const RewardItem& reward) {
  // One item of this event is enough for the whole reward to count as the event's. Empty entries
  // and items without the event component don't count.
  const auto* items = dynamic_cast<const RewardItemGameEntity*>(&reward);
  return items && std::ranges::any_of(items->m_items, [&event](const Ref<LevelLayoutItem>& item) {
           const GameEntityDefinition* definition = item ? item->GetGameEntityDefinition() : nullptr;
           const auto* ofEvent =
               definition ? definition->GetComponentDefinition<LiveOpItemComponent::Definition>() : nullptr;
           return ofEvent && ofEvent->m_liveOpId.value() == event.LiveOpId();
         });
}

void CollectRewardsLiveOpPhase::giveMissedRewards() {
  // Two lists: missed will be granted, while inTown holds what giveInTown() has already filed and
  // is merely shown.
  Rewards missed = takeBoardRewards(m_event), inTown;
  for (const Ref<AbstractLiveOpFeature>& feature : m_event.features().all()) {
    Rewards rewards = feature->TakeMissedRewards();
    // The filter further down dereferences the items, so null ones have to go first.
    std::erase(rewards, nullptr);
    // Takes the town's part out of rewards, so that it isn't granted a second time with the rest.
    const Rewards things = giveInTown(m_event, rewards);
    inTown.insert(inTown.end(), things.begin(), things.end());
    missed.insert(missed.end(), rewards.begin(), rewards.end());
  }
  // Letters are only good for who reads them.
  std::erase_if(missed, [this](const Ref<RewardItem>& item) {
    return isItemOf(m_event, *item) || dynamic_cast<const AbstractGoodCauseRewardItem*>(item.get());
  });
  missed = RewardItemExtensions::GroupRewards(missed);
  auto* end = dynamic_cast<CompletedLiveOpPhase*>(m_event.GetPhase(LiveOpPhaseId::Complete));
  // Passes on to the last phase that the player himself asked for this end.
  if (end && m_isAskedFor) end->SetAskedFor();
  auto* manager = Injection::Get<RewardsManager>();
  // Things for the town don't keep the phase open, as they already wait in the player's model.
  if (missed.empty() || !manager) {
    SetStartPopupSeen();
    return Complete();
  }
  // Built before the town's things join the list below, so the grant covers only what is still to
  // be given. What follows decides merely how it is shown.
  const ApplyRewardData grant = liveOpGrant(m_event, missed, "autoclaimed");
  const auto flight = manager->ApplyRewardWithRewardUIQueue(grant, {}, FlySourceType::UI, inTown).flight;
  // For the popup only, with the town's things in front. Done any earlier, this would put them
  // into the grant too.
  missed.insert(missed.begin(), inTown.begin(), inTown.end());
  if (flight) flight->LeavePacksClosed();
  auto& farewells = Injection::Need<LiveOpsManager>().farewells;
  // The event is told together with others. The last phase learns that its farewell has been said,
  // and this one has nothing left to do.
  if (farewells.Include(m_event)) {
    farewells.Say(m_event, flight);
    if (end) end->SetFarewellSaid();
    SetStartPopupSeen();
    return Complete();
  }
  if (phasePopup().empty()) {
    // The popup at the end of the event shows them, and comes at once.
    auto* collected = m_event.TryGetFeatureProcessor<CollectRewardItemsFromBoardLiveOpFeature>();
    // The feature gets the flight, since this phase completes now and won't follow it itself.
    if (collected) collected->SetFlight(flight);
    if (end) end->SetAskedFor();
    SetStartPopupSeen();
    return Complete();
  }
  // Kept for the coming updates: they hold still while it runs, and afterwards know by it that
  // rewards were already sent.
  m_flight = flight;
  if (end) end->SetFarewellSaid();
  // The list and the flight are captured as copies, so they last even if the popup is built after
  // this method has returned.
  const auto popup = makePhasePopupItem<LiveOpMissedRewardsPopup>(
      *this, [missed, flight](LiveOpMissedRewardsPopup& popup) { popup.SetRewards(missed, {flight}); });
  // Tied to the popup before that is queued, so the rewards can't set off ahead of it.
  if (flight) flight->WaitFor(*popup);
  actionControl.SetPendingAction(popup);
}

}  // namespace mirrowen
