/*
 * Builds the phase objects of an event from its content and defines what many of them do while
 * they are current. CreateEventPhases copies each definition and passes it to the table in kinds,
 * which picks the class. After that the hooks carry the work: OnActivate gives entry rewards and
 * subscribes to features, DefaultUpdateActions queues what is to be shown or completes the phase,
 * and ShowPhasePopup answers the player's own request. The seen flag of the start popup and
 * hasJustStarted tell a first entry from a later one, so that one-time work isn't repeated.
 */
#include "liveops/phases/LiveOpPhases.h"

#include <algorithm>

#include "board/managers/IBoardManager.h"
#include "board/managers/IBoardOwner.h"
#include "board/orders/AbstractOrdersManager.h"
#include "content/CMSService.h"
#include "content/data/liveops/LiveOpEventComponents.h"
#include "content/data/liveops/LiveOpEventDefinition.h"
#include "content/data/liveops/LiveOpPhaseDefinitions.h"
#include "content/data/liveops/SmallLiveOpFeatures.h"
#include "content/data/orders/CustomerOrderDefinition.h"
#include "content/data/orders/PlayerLevels.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/framework/KindsOf.h"
#include "content/framework/VeskItemUtil.h"
#include "economy/CurrencyManager.h"
#include "economy/CurrencyStat.h"
#include "economy/RewardsManager.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "liveops/EventCutscenes.h"
#include "liveops/LiveOpEvent.h"
#include "liveops/LiveOpRewards.h"
#include "liveops/LiveOpsManager.h"
#include "liveops/features/CommunityGoalFeatures.h"
#include "liveops/features/GoalListFeatures.h"
#include "liveops/features/LeaderboardFeatures.h"
#include "liveops/features/LiveOpFeatures.h"
#include "liveops/phases/ClosingPhases.h"
#include "liveops/screens/LiveOpPhasePopups.h"
#include "meta/rewards/MergerRewardUISequenceQueue.h"
#include "save/records/economy/LiveOpPhaseRecords.h"

namespace mirrowen {

// Built on the first call and shared by IsPhasePlayed and CreateEventPhases, so both go by the
// same list: a new kind of phase entered here is known to both. Two definitions may share a class,
// as the two for collecting rewards do.
static const auto& kinds() {
  static const auto kinds =
      KindsOf<AbstractLiveOpPhase, AbstractLiveOpPhaseDefinition, LiveOpEvent&>()
          .Add<ForeshadowingPhaseDefinition, ForeshadowingLiveOpPhase>()
          .Add<StartingPhaseDefinition, StartingLiveOpPhase>()
          .Add<RunningPhaseDefinition>([](auto& definition, LiveOpEvent& event) -> Ref<AbstractLiveOpPhase> {
            // The choice falls once, when the phase is created, so the event's features must exist
            // before CreateEventPhases runs. A goal list that came later would leave the event
            // with the plain running phase.
            if (event.TryGetFeatureProcessor<CollectionGoalListLiveOpFeature>())
              return make<RunningLiveOpPhase_GoalCollection>(event, Ref(&definition));
            return make<RunningLiveOpPhase>(event, Ref(&definition));
          })
          .Add<CompletedPhaseDefinition, CompletedLiveOpPhase>()
          .Add<CollectRewardsPhaseDefinition, CollectRewardsLiveOpPhase>()
          .Add<CollectCommunityRewardPhaseDefinition, CollectRewardsLiveOpPhase>()
          .Add<ResetCurrencyPhaseDefinition, ResetCurrencyLiveOpPhase>()
          .Add<CommunityResultPendingPhaseDefinition, CommunityResultPendingLiveOpPhase>()
          .Add<SpendBufferPhaseDefinition, SpendBufferLiveOpPhase>()
          .Add<UnlockNewMapAreaPhaseDefinition, UnlockNewMapAreaPhase>()
          .Add<LastChancePurchasePhaseDefinition, LastChancePurchaseLiveOpsPhase>();
  return kinds;
}

bool IsPhasePlayed(const VeskItem& definition) { return kinds().Plays(definition); }

std::vector<Ref<AbstractLiveOpPhase>> CreateEventPhases(LiveOpEvent& event) {
  std::vector<Ref<AbstractLiveOpPhase>> phases;
  const LiveOpEventDefinition& content = event.eventDefinition();
  for (const Ref<AbstractLiveOpPhaseDefinition>& definition : content.GetPhases()) {
    // Skins resolve through the event, also for what it inherits.
    const Ref<AbstractLiveOpPhaseDefinition> copy = VeskItemUtil::Duplicate(*definition);
    // The registry and the parent are set on the copy, so the definition held by the event's
    // content isn't changed by these two calls. Both come before Create, which hands the copy to
    // the new phase.
    CMSService::SharedRegistry().PropagateRegistry(*copy);
    copy->CmsSetParent(const_cast<LiveOpEventDefinition*>(&content));
    const Ref<AbstractLiveOpPhase> phase = kinds().Create(*copy, event);
    if (!phase) {
      Log::Error("Unrecognised phase in live op definition " + content.m_Id +
                 ". Phase definition = " + std::string(definition->recordType().name));
      // An unknown kind ends the list instead of being skipped, so no later phase runs without the
      // one before it. Of a known, an unknown and another known definition, only the first becomes
      // a phase.
      break;
    }
    phases.push_back(phase);
  }
  return phases;
}

// ---- Before it is played

DateTime ForeshadowingLiveOpPhase::CalculateEndDate() const { return m_event.GetStartDate(); }
const RecordType& ForeshadowingLiveOpPhase::dtoType() const { return ForeshadowingLiveOpPhaseDto::Record; }

const RecordType& ResetCurrencyLiveOpPhase::dtoType() const { return ResetCurrencyLiveOpPhaseDto::Record; }

// The popup that nobody sees keeps a phase that is loaded again from doing it twice.
void ResetCurrencyLiveOpPhase::DefaultUpdateActions() {
  auto* currencies = Injection::Get<CurrencyManager>();
  // The flag is set after the loop, once all settings are handled. If the phase is entered again
  // with the flag set, it leaves the currencies alone, so what the player has earned since isn't
  // wiped.
  if (!seenStartPopup() && currencies) {
    for (const auto& setting : static_cast<const ResetCurrencyPhaseDefinition&>(definition()).m_currency) {
      CurrencyStat* stat = setting ? currencies->GetCurrency(setting->m_currency) : nullptr;
      // A null setting, or one whose currency has no stat, is passed over, and the rest are still
      // applied.
      if (!stat) continue;
      if (setting->m_behaviour == CurrencyResetBehaviour::Default) {
        stat->Reset();
      } else if (setting->m_behaviour == CurrencyResetBehaviour::Zero) {
        stat->SetValue(0, false);
      }
    }
    SetStartPopupSeen();
  }
  // Reached with or without a reset. The phase refuses to complete automatically, so it is this
  // call that moves the event on.
  Complete();
}

// Who comes late to some events still has all their time.
static DateTime endOfPlay(const AbstractLiveOpPhase& phase, const LiveOpEvent& event) {
  const LiveOpEventDefinition& content = event.eventDefinition();
  // The duration counts from the phase's own start. With ForceFromStart and 48 hours, a phase
  // begun on the 3rd at noon ends on the 5th at noon, even when the event's end comes earlier. As
  // long as the phase waits to start, the event's end is used instead.
  const bool hasOwnTime = content.m_durationType == LiveOpEventDurationOption::ForceFromStart &&
                          phase.state() > LiveOpPhaseState::WaitingToStart;
  return hasOwnTime ? phase.startDate() + content.m_eventDuration : event.GetEndDate();
}

DateTime StartingLiveOpPhase::CalculateEndDate() const { return endOfPlay(*this, m_event); }
const RecordType& StartingLiveOpPhase::dtoType() const { return StartingLiveOpPhaseDto::Record; }

// Gives nothing, and logs nothing, when the event has no reward or there is no rewards manager, so
// callers needn't check the definition they pass.
static void grant(const LiveOpEvent& event, const Ref<RewardDefinition>& reward, const char* what) {
  auto* rewards = Injection::Get<RewardsManager>();
  if (rewards && reward) rewards->ApplyReward(liveOpGrant(event, reward->m_rewardItems, what));
}

void StartingLiveOpPhase::OnActivate(bool hasJustStarted) {
  const auto* reward = m_event.eventDefinition().GetComponent<LiveOpStartingPhaseRewardComponent>();
  // OnComplete tests the same flag the other way round, so the start reward is given at one end of
  // the phase or the other, not at both. Without hasJustStarted, each later activation would give
  // it again.
  if (hasJustStarted && reward && !reward->m_rewardOnPhaseComplete) {
    grant(m_event, reward->m_rewardDefinition, "eventstart");
  }
}

Ref<AbstractQueueItem> StartingLiveOpPhase::MakeNextStep() {
  return make<EventCutscene>(m_event, CutscenePlacement::Intro);
}

// The player asks for it: the whole invitation, as it comes by itself. Nothing else comes before its end.
void StartingLiveOpPhase::ShowPhasePopup() {
  // Who was in town when it ended still has its button for a moment.
  if (GetTimeUntilEnd() <= TimeSpan()) return;
  if (phasePopup().empty()) return AbstractLiveOpPhase::ShowPhasePopup();
  Injection::Need<LiveOpsManager>().SetCurrentlyProcessedEvent(m_event);
  TryImmediateProcessAction(makeStart());
}

void StartingLiveOpPhase::OnComplete() {
  const auto* reward = m_event.eventDefinition().GetComponent<LiveOpStartingPhaseRewardComponent>();
  if (reward && reward->m_rewardOnPhaseComplete) grant(m_event, reward->m_rewardDefinition, "eventstart");
}

void StartingLiveOpPhase::DefaultUpdateActions() {
  if (!phasePopup().empty()) {
    // The order matters: what is left to show comes first, then the introduction, and only a later
    // pass with both done reaches the features below. Without a popup the features are asked
    // straight away.
    if (hasMoreToShow()) return queueStartPopupNow();
    if (!seenStartPopup()) return introduceEvent();
  }
  const auto& features = m_event.features().all();
  // One feature that isn't ready holds the phase back. An event without features completes at
  // once, since all_of is true for an empty list.
  if (std::ranges::all_of(features, [](const auto& feature) { return feature->IsReadyToStart(); }))
    Complete();
}

// ---- While it is played

const RecordType& RunningLiveOpPhase::dtoType() const { return RunningLiveOpPhaseDto::Record; }
DateTime RunningLiveOpPhase::CalculateEndDate() const { return endOfPlay(*this, m_event); }

bool RunningLiveOpPhase::RequireEndDateForCompletion() const {
  // The cast holds because kinds creates this class and its goal variant only for a
  // RunningPhaseDefinition. Another definition mapped to it would break this line and
  // onGoalAcknowledged.
  return static_cast<const RunningPhaseDefinition&>(definition()).m_requireEndDateForCompletion;
}

// It may have ended behind a popup, and goes only once it is quiet. The button of a ranking waits for the
// ceremony.
bool RunningLiveOpPhase::CanShowEntrypoint() const {
  return GetTimeUntilEnd() > TimeSpan() || m_event.TryGetFeatureProcessor<ILeaderboardLiveOpFeature>();
}

AutoUnloadRule RunningLiveOpPhase::popupUnloadRule() const {
  return m_event.TryGetFeatureProcessor<ISeasonPassLiveOpFeature>() ? AutoUnloadRule::DontAutoUnload
                                                                    : AutoUnloadRule::UnloadOnClose;
}

void RunningLiveOpPhase::OnActivate(bool hasJustStarted) {
  // Features are activated on every entry, but hear OnEventStarted only on the first, and then
  // when all of them are already active.
  m_event.features().Activate();
  m_event.onAllLogicFinished.add(m_whileActive, [this] { TryComplete(); });
  if (!hasJustStarted) return;
  for (const Ref<AbstractLiveOpFeature>& feature : m_event.features().all()) feature->OnEventStarted();
}

void RunningLiveOpPhase::DefaultUpdateActions() {
  AbstractLiveOpPhase::DefaultUpdateActions();
  // The phase's own actions have the first turn. A feature's action is fetched only when the
  // control holds none, so it doesn't push out one that is already there.
  if (actionControl.HasAnyAction()) return;
  if (const Ref<AbstractQueueItem> action = m_event.features().TakePendingAction())
    actionControl.SetPendingAction(action);
}

void RunningLiveOpPhase::OnDeactivate() { m_event.features().Deactivate(); }

// The phase is chosen for its CollectionGoalListLiveOpFeature, but this asks for another
// interface, so null is possible. OnActivate then stops before it subscribes anything, which is
// why acknowledgeByItself can use the result unchecked.
IRewardBehaviourLiveOpFeature* RunningLiveOpPhase_GoalCollection::goals() const {
  return m_event.TryGetFeatureProcessor<IRewardBehaviourLiveOpFeature>();
}

static const RewardBehaviourLiveOpFeatureDefinition* behaviourOf(const LiveOpEvent& event) {
  const auto* feature = event.TryGetFeatureProcessor<RewardBehaviourLiveOpFeature>();
  return feature ? &feature->definition() : nullptr;
}

bool RunningLiveOpPhase_GoalCollection::CanStartEvent() const {
  return m_event.TryGetFeatureProcessor<IShopGoalListLiveOpFeature>();
}

bool RunningLiveOpPhase_GoalCollection::RequireEndDateForCompletion() const {
  // An early end needs three things: the content allows it, all features are done, and no active
  // goal still has an unacknowledged reward. With the logic complete but the last reward not yet
  // acknowledged, this stays true and the phase waits for its date.
  if (RunningLiveOpPhase::RequireEndDateForCompletion() || !m_event.features().IsAllLogicComplete())
    return true;
  const ILiveOpGoal* next = goals() ? goals()->GetActiveGoal() : nullptr;
  return next && !next->HasRewardBeenAcknowledged();
}

void RunningLiveOpPhase_GoalCollection::OnActivate(bool hasJustStarted) {
  RunningLiveOpPhase::OnActivate(hasJustStarted);
  if (!goals()) {
    Log::Error("RunningLiveOpPhase_GoalCollection: Could not find RewardBehaviourLiveOpFeature");
    return;
  }
  if (const ILiveOpGoal* goal = goals()->GetActiveGoal(); !goal || goal->HasRewardBeenAcknowledged()) {
    TryComplete();
    // TryComplete may have ended the phase just now. Going on would subscribe a phase that is
    // already over to its goals.
    if (state() != LiveOpPhaseState::Running) return;
  }
  for (ILiveOpFeatureGoalProvider* provider : goals()->GoalProviders()) {
    for (ILiveOpGoal* goal : provider->Goals()) {
      goal->onRewardAcknowledged.add(m_whileActive, [this](ILiveOpGoal&) { onGoalAcknowledged(); });
      // Collecting a reward can end the phase only where each goal pays its own. Under another
      // behaviour the acknowledgement alone is acted on.
      goal->onRewardCollected.add(m_whileActive, [this](ILiveOpGoal&) {
        const auto* behaviour = behaviourOf(m_event);
        if (behaviour && behaviour->m_rewardBehaviour == RewardBehaviour::EachGoal) TryComplete();
      });
    }
  }
  goals()->onGoalComplete.add(m_whileActive, [this](ILiveOpGoal&) { acknowledgeByItself(); });
  // Goals completed before the handler above was added won't call it any more, so they are caught
  // up with here.
  acknowledgeByItself();
}

// Where rewards are only collected at the end, nothing is shown before.
void RunningLiveOpPhase_GoalCollection::acknowledgeByItself() {
  const auto* behaviour = behaviourOf(m_event);
  if (!behaviour || behaviour->m_collectionBehaviour != CollectionBehaviour::OnEventEnd) return;
  // The inner loop ends only because an acknowledged goal is no longer returned as unacknowledged.
  // With three finished goals waiting, all three are acknowledged before TryComplete is asked
  // once.
  for (ILiveOpFeatureGoalProvider* provider : goals()->GoalProviders()) {
    while (provider->GetCompleteUnacknowledgedGoal()) provider->AcknowledgeCompleteGoal();
  }
  TryComplete();
}

void RunningLiveOpPhase_GoalCollection::onGoalAcknowledged() {
  const auto* feature = m_event.TryGetFeatureProcessor<RewardBehaviourLiveOpFeature>();
  const auto& content = static_cast<const RunningPhaseDefinition&>(definition());
  if (!feature || feature->IsLogicComplete() || !content.m_showPhasePopupOnProgression) return;
  // An action that already waits goes first, and this popup is then dropped, not kept for later.
  // Two goals acknowledged in quick succession can therefore share one popup.
  if (phasePopup().empty() || actionControl.HasPendingAction()) return;
  actionControl.SetPendingAction(
      makePhasePopupItem<AbstractLiveOpPhasePopup>(*this, [](AbstractLiveOpPhasePopup& popup) {
        // Only LiveOpsRunningPopup can mark a goal as just completed. An event with another popup
        // class shows it unchanged.
        if (auto* running = dynamic_cast<LiveOpsRunningPopup*>(&popup)) running->SetHasJustCompletedGoal();
      }));
}

// A board whose customers have nothing left to order must not hold the player up.
void RunningLiveOpPhase_GoalCollection::OnUpdate() {
  const IBoardManager* board = m_event.board() ? m_event.board()->boardManagerReference() : nullptr;
  AbstractOrdersManager* orders = board ? board->orders() : nullptr;
  ILiveOpFeatureGoalProvider* provider = goals() ? goals()->CurrentGoalProvider() : nullptr;
  const ILiveOpGoal* goal = provider ? provider->CurrentGoal() : nullptr;
  // The goal is pushed on only when no order is active, none is generated and no predefined one
  // follows. If any of these could still bring an order, the player can finish by himself and
  // nothing is done.
  if (!goal || !orders || !orders->GetCurrentActiveOrders().empty()) return;
  if (orders->GetCurrentProceduralOrdersMode() != PlayerLevelProceduralOrderMode::Disabled) return;
  if (orders->GetNextPredefinedOrder()) return;
  Log::Error(
      "Goal completion not successful at some point, moving the player to the end of the goal. Send Debug "
      "Report and pray to gods it'll tell us something. Event " +
      m_event.eventDefinition().m_Id + " has no order left for its goal " +
      std::to_string(goal->goalIndex()));
  // Adds just what is missing: a goal that needs 20 and stands at 14 gets 6.
  provider->AddProgress(goal->GetRequiredAmount() - goal->GetCompletedAmount());
}

// ---- After it was played

const RecordType& CompletedLiveOpPhase::dtoType() const { return CompletedLiveOpPhaseDto::Record; }

// What was reached is shown whatever the phase says, and a ranking is paid with its end.
bool CompletedLiveOpPhase::waitsForPopup() const {
  // The entrypoint, automatic completion and the update all go by this answer. A ranking waits
  // even without a popup, since it has its own ending, while other events need one. An event with
  // goals waits even if the content doesn't ask for a popup at the start, and one the player never
  // started doesn't wait at all.
  const bool isRanking = m_event.TryGetFeatureProcessor<ILeaderboardLiveOpFeature>();
  const bool hasGoals = m_event.TryGetFeatureProcessor<ILiveOpFeatureGoalProvider>() ||
                        m_event.TryGetFeatureProcessor<CommunityGoalLiveOpFeature>();
  return (!seenStartPopup() || hasMoreToShow()) &&
         (isRanking || hasGoals || definition().m_showPhasePopupOnStart) &&
         (isRanking || !phasePopup().empty()) && m_event.WasEventStartedByPlayer();
}

bool CompletedLiveOpPhase::CanCompleteAutomatically() const {
  // DefaultUpdateActions can mark the popup as seen before it queues the ending, so waitsForPopup
  // may be false with that scene still to come. The check for actions keeps the phase alive until
  // it is over.
  return !waitsForPopup() && !actionControl.HasAnyAction();
}

void CompletedLiveOpPhase::OnActivate(bool hasJustStarted) {
  const auto* reward = m_event.eventDefinition().GetComponent<LiveOpCompletedPhaseRewardComponent>();
  if (hasJustStarted && reward && m_event.WasEventStartedByPlayer())
    grant(m_event, reward->m_rewardDefinition, "eventend");
  // Whether there is a podium is asked for before the ceremony, which may have to wait for the next start.
  const auto* ranking = m_event.TryGetFeatureProcessor<LocalLeaderboardLiveOpFeature>();
  if (ranking && !hasJustStarted) ranking->PushScore();
}

Ref<AbstractQueueItem> CompletedLiveOpPhase::MakeNextStep() {
  return make<EventCutscene>(m_event, CutscenePlacement::Outro);
}

Ref<AbstractQueueItem> CompletedLiveOpPhase::makeEnding() {
  // The first feature that offers an ending wins, so the order of the features decides between
  // several. Null sends both callers on to the popup or what stands in for it.
  for (const Ref<AbstractLiveOpFeature>& feature : m_event.features().all()) {
    if (Ref<AbstractQueueItem> ending = feature->MakeEnding(*this)) return ending;
  }
  return nullptr;
}

void CompletedLiveOpPhase::DefaultUpdateActions() {
  const auto& features = m_event.features().all();
  const auto isReady = [](const Ref<AbstractLiveOpFeature>& feature) { return feature->IsReadyToEnd(); };
  if (!waitsForPopup() || !std::ranges::all_of(features, isReady)) return;
  const auto& farewells = Injection::Need<LiveOpsManager>().farewells;
  const bool isSaid = m_farewell == Farewell::Said;
  // Joining the common farewell is open only to an event that hasn't had its words yet and has
  // nothing more to show.
  const bool endsWithOthers = !isSaid && !hasMoreToShow() && farewells.Include(m_event);
  const bool isRanking = m_event.TryGetFeatureProcessor<ILeaderboardLiveOpFeature>();
  // Anything but Due counts as expected, and so does a common farewell that has already begun.
  // Such an ending goes ahead without asking mayTell. For the rest a ranking passes 0, even if it
  // could end with others, a common farewell 1 and any other ending 2.
  const bool isExpected = m_farewell != Farewell::Due || (endsWithOthers && farewells.HaveBegun());
  if (!isExpected && !mayTell(isRanking ? 0 : endsWithOthers ? 1 : 2)) return;
  if (endsWithOthers) return endWithOthers();
  // A ranking is paid by its own ending.
  if (isSaid && !isRanking) SetStartPopupSeen();
  if (const Ref<AbstractQueueItem> ending = makeEnding())
    return actionControl.SetPendingAction(toItsEnd(ending));
  if (!isSaid) return queueStartPopupNow();
  if (!isRanking) KeepClosingScene(m_event);
}

void CompletedLiveOpPhase::endWithOthers() {
  // Its place has to be known first.
  if (auto* ranking = m_event.TryGetFeatureProcessor<LocalLeaderboardLiveOpFeature>())
    return (void)ranking->Complete();
  auto* prizes = m_event.TryGetFeatureProcessor<CollectRewardItemsFromBoardLiveOpFeature>();
  Injection::Need<LiveOpsManager>().farewells.Say(m_event, prizes ? prizes->TakeFlight() : nullptr);
  KeepClosingScene(m_event);
  // The caller has made sure that nothing more is to be shown, so this flag is enough to make
  // waitsForPopup false and let the phase complete.
  SetStartPopupSeen();
}

// The player asks for it.
void CompletedLiveOpPhase::ShowPhasePopup() {
  // It only waits for the server's time, and has no prize for who took no part.
  if (!m_event.WasEventStartedByPlayer()) return;
  if (!waitsForPopup()) return AbstractLiveOpPhase::ShowPhasePopup();
  // As it comes by itself, with all that follows.
  if (const Ref<AbstractQueueItem> ending = makeEnding()) {
    TryImmediateProcessAction(toItsEnd(ending));
  } else if (phasePopup().empty()) {
    // Only a ranking gets here, as waitsForPopup lets no other event through without a popup.
    AbstractLiveOpPhase::ShowPhasePopup();
  } else {
    TryImmediateProcessAction(makeStart());
  }
}

}  // namespace mirrowen
