/*
 * Decides for four late phases of an event when each is over and what it still puts before the
 * player. Three of them end themselves in DefaultUpdateActions(): they complete when nothing is
 * left to wait for, and otherwise go on as usual or queue one action. The shop's phase ends in
 * OnUpdate() instead. The classes have no fields of their own, so each decision is made afresh
 * from the event's features, the player's model and the mark that the start popup was seen.
 */
#include "liveops/phases/ClosingPhases.h"

#include <algorithm>

#include "content/data/cutscenes/CutsceneContent.h"
#include "content/data/liveops/LiveOpEventDefinition.h"
#include "content/data/liveops/LiveOpPhaseDefinitions.h"
#include "content/data/map/MapAreaDefinitions.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/data/store/StoreOfferId.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "liveops/LiveOpEvent.h"
#include "liveops/features/CommunityGoalFeatures.h"
#include "liveops/features/GoalListFeatures.h"
#include "liveops/features/SeasonPassLiveOpFeature.h"
#include "liveops/features/ShopGoalListLiveOpFeature.h"
#include "liveops/screens/LiveOpPhasePopups.h"
#include "meta/cutscenes/CutsceneQueueItem.h"
#include "meta/map/MapArea.h"
#include "meta/map/MapManager.h"
#include "save/player/PlayerModel.h"
#include "save/records/economy/LiveOpPhaseRecords.h"
#include "store/IBank.h"
#include "store/IStoreProduct.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

const RecordType& CommunityResultPendingLiveOpPhase::dtoType() const {
  return CommunityResultPendingPhaseDto::Record;
}

static void reportMissing(const std::string& what, const LiveOpEvent& event) {
  Log::Error(what + " (" + event.eventDefinition().m_Id + ")");
}

// Only reports the lack. The phase runs on, and its end depends on isResultFinal() alone.
void CommunityResultPendingLiveOpPhase::OnActivate(bool) {
  if (!m_event.TryGetFeatureProcessor<CommunityGoalLiveOpFeature>())
    reportMissing("No community goal processor found in event", m_event);
}

bool CommunityResultPendingLiveOpPhase::isResultFinal() const {
  // Asks all features, not just the community goal, so a single one that still waits holds the
  // phase open. With no features the result counts as final.
  return std::ranges::all_of(m_event.features().all(),
                             [](const auto& feature) { return feature->IsResultFinal(); });
}

void CommunityResultPendingLiveOpPhase::DefaultUpdateActions() {
  if (isResultFinal()) return Complete();
  AbstractLiveOpPhase::DefaultUpdateActions();
}

// ---- The shop

const RecordType& SpendBufferLiveOpPhase::dtoType() const { return SpendBufferLiveOpPhaseDto::Record; }

// The buffer counts from the event's end, not from when this phase began: an end at noon with a
// buffer of 24 hours closes the shop at noon the next day.
DateTime SpendBufferLiveOpPhase::CalculateEndDate() const {
  return m_event.GetEndDate() + static_cast<const SpendBufferPhaseDefinition&>(definition()).m_bufferTime;
}

// An event without a shop feature counts as one where nothing can be bought.
bool SpendBufferLiveOpPhase::canBuy() const {
  const auto* shop = m_event.TryGetFeatureProcessor<ShopGoalListLiveOpFeature>();
  return shop && shop->CanBuyProducts();
}

void SpendBufferLiveOpPhase::OnActivate(bool) {
  if (!m_event.TryGetFeatureProcessor<ShopGoalListLiveOpFeature>())
    reportMissing("SpendBufferLiveOpPhase: Could not find ShopGoalListLiveOpFeature", m_event);
  // The features have to run for the shop to work in this phase. OnDeactivate() is the counterpart
  // and stops them again.
  m_event.features().Activate();
}

void SpendBufferLiveOpPhase::OnDeactivate() { m_event.features().Deactivate(); }

void SpendBufferLiveOpPhase::DefaultUpdateActions() {
  // With nothing left to buy the phase queues nothing more, and leaves the ending to OnUpdate().
  if (canBuy()) AbstractLiveOpPhase::DefaultUpdateActions();
}

void SpendBufferLiveOpPhase::OnUpdate() {
  const auto* popups = Injection::Get<MoravelUIPopupController>();
  // An open popup, whichever it is, puts off the early end, so the shop doesn't close under the
  // player's eyes. Without a popup controller he counts as not looking.
  const bool isLooking = popups && popups->HasAnyActivePopups();
  if (!canBuy() && !isLooking) Complete(true);
}

// ---- The new place

const RecordType& UnlockNewMapAreaPhase::dtoType() const { return UnlockNewMapAreaPhaseDto::Record; }

// It is there from now on, whatever becomes of the scene.
void UnlockNewMapAreaPhase::DefaultUpdateActions() {
  const auto& content = static_cast<const UnlockNewMapAreaPhaseDefinition&>(definition());
  const MapAreaDefinition* place = content.m_mapArea.value();
  auto& upgrades = Injection::Need<PlayerModel>().mapUpgrades;
  // This is also the way out after the work is done: the first call adds the record below, and the
  // next finds the place unlocked and completes.
  if (!place || upgrades.CheckIfMapAreaIsUnlocked(*place)) return Complete();
  upgrades.AddMapAreaRecord(*place);
  auto* map = Injection::Get<MapManager>();
  // The map may not be there, or may not have this area. The record is enough then, and only the
  // visible area goes without its change.
  if (MapArea* area = map ? map->areaIndex().GetObject(*place) : nullptr) area->SetIsLocked(false, false);
  if (CutsceneDefinition* scene = content.m_cutscene.value())
    actionControl.SetPendingAction(make<CutsceneQueueItem>(*scene));
}

// ---- The last chance

const RecordType& LastChancePurchaseLiveOpsPhase::dtoType() const {
  return LastChancePurchaseLiveOpPhaseDto::Record;
}

const LastChancePurchasePhaseDefinition& LastChancePurchaseLiveOpsPhase::content() const {
  return static_cast<const LastChancePurchasePhaseDefinition&>(definition());
}

// Gathers the premium rewards of completed tiers, one after the other and not merged. If tiers 1
// to 3 of 5 are completed and tier 2 has no premium reward, the result holds the items of 1 and 3.
Rewards LastChancePurchaseLiveOpsPhase::GetRewards() const {
  Rewards rewards;
  const auto* tiers = m_event.TryGetFeatureProcessor<RewardTiersLiveOpFeature>();
  if (!tiers) return rewards;
  for (const ILiveOpGoal* goal : tiers->Goals()) {
    const auto* tier = dynamic_cast<const RewardTierGoal*>(goal);
    const Ref<RewardDefinition> premium = tier && tier->IsCompleted() ? tier->premiumReward() : nullptr;
    if (premium) rewards.insert(rewards.end(), premium->m_rewardItems.begin(), premium->m_rewardItems.end());
  }
  return rewards;
}

void LastChancePurchaseLiveOpsPhase::OnActivate(bool) {
  const auto* bank = Injection::Get<IBank>();
  const StoreOfferId* offer = content().m_productId.value();
  // Without a bank nothing can be said about the offer, so nothing is logged.
  if (bank && (!offer || !bank->FindOffer(*offer)))
    reportMissing("LastChancePurchaseLiveOpsPhase: The store has no product for the offer " +
                      (offer ? offer->id() : "that the phase should name"),
                  m_event);
}

// All conditions must hold at once, and they are checked anew on each update. Buying the pass
// therefore makes this false, and the phase ends.
bool LastChancePurchaseLiveOpsPhase::hasOffer() const {
  const auto* pass = m_event.TryGetFeatureProcessor<SeasonPassLiveOpFeature>();
  const StoreOfferId* offer = content().m_productId.value();
  if (!pass || pass->hasPremiumPass() || !m_event.WasEventStartedByPlayer()) return false;
  const auto* bank = Injection::Get<IBank>();
  if (!bank || !offer || !bank->FindOffer(*offer)) return false;
  // The minimum itself is enough: with a minimum of 5, five reached tiers qualify and four don't.
  // Even then there must be something to gain.
  return pass->GetReachedTiers() >= content().m_minimumMilestoneReached && !GetRewards().empty();
}

void LastChancePurchaseLiveOpsPhase::DefaultUpdateActions() {
  if (seenStartPopup() || phasePopup().empty() || !hasOffer()) return Complete();
  // Not the moment to speak; the phase stays open and a later update tries again.
  if (!mayTell(2)) return;
  const auto popup = makePhasePopupItem<AbstractLiveOpPhasePopup>(*this);
  // Marked when the queued item completes, not when it is queued, so a popup that never got its
  // turn isn't taken for seen. The next update then completes the phase.
  popup->onComplete.add(*this, [this](AbstractQueueItem&) { SetStartPopupSeen(); });
  actionControl.SetPendingAction(popup);
}

}  // namespace mirrowen
