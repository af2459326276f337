/*
 * Runs an event's ranking from joining to podium and pays the prize for the player's place. Scores
 * go from the tracker through PushScore to the local leaderboards, where the ranking is found by
 * m_leaderboardId. Enlist sets that id, Activate starts the pushing, and Complete asks for the
 * final places; its success leads to onCompleted, which has the prize granted or shown. The
 * rewards feature holds the prize's flight until somebody takes it. Flags on the event's phase
 * tell a first result from a later one.
 */
#include "liveops/features/LeaderboardFeatures.h"

#include <algorithm>

#include "content/data/liveops/LeaderboardRewardSettings.h"
#include "content/data/liveops/LiveOpContentComponents.h"
#include "content/data/liveops/LiveOpEventDefinition.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/data/rewards/RewardItems.h"
#include "economy/RewardsManager.h"
#include "foundation/CallFunctionQueueItem.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "liveops/EventCutscenes.h"
#include "liveops/LiveOpEvent.h"
#include "liveops/LiveOpRewards.h"
#include "liveops/LiveOpsManager.h"
#include "liveops/features/LiveOpFeatures.h"
#include "liveops/leaderboards/LocalLeaderboards.h"
#include "liveops/screens/LeaderboardPopups.h"
#include "meta/IRewardPresenter.h"
#include "meta/map/PrizePreview.h"
#include "meta/rewards/MergerUIRewardController.h"
#include "save/player/PlayerModel.h"
#include "save/records/economy/LiveOpResultRecords.h"
#include "services/AnalyticsEvents.h"
#include "services/IServerTimeService.h"
#include "services/IServiceManager.h"

namespace mirrowen {

static LocalLeaderboards& leaderboards() { return Injection::Need<LocalLeaderboards>(); }

static void trackLeague(const LiveOpEvent& event, const ILeaderboard& ranking, const char* context) {
  if (ranking.league().empty() || ranking.league() == "None") return;
  track(LeagueChangeEvent{event.eventDefinition().m_Id,
                          event.instanceId(),
                          event.schedule().TrackingId(),
                          ranking.GetPlayerEntry().rank,
                          ranking.league(),
                          context});
}

// ---- The ranking

void LocalLeaderboardLiveOpFeature::Initialize() {
  m_tracker = m_event.features().find<TrackerLiveOpFeature>(FeatureId());
  if (!m_tracker) Log::Error("Tracker not found (" + m_event.eventDefinition().m_Id + ")");
  // The signal serves more than one ranking, so changes of others are dropped by id. Being tied to
  // this object and not to m_whileActive, it is also heard while the event isn't active.
  leaderboards().onLeaderboardUpdate.add(*this, [this](ILeaderboard& changed) {
    if (changed.leaderboardId() != m_leaderboardId) return;
    RegisterChange();
    // Once: an event that goes on to its date all the same is taken up again, and asks for the ranking.
    if (IsLogicComplete() && !std::exchange(m_isWon, true)) onFeatureLogicFinished.raise(*this);
  });
  // Also for an ending that had to wait.
  if (auto* time = IServiceManager::Find<IServerTimeService>())
    time->onServerTimeReceived.add(*this, [this](DateTime) { m_waitsForConnection = false; });
}

// The event's component comes before the feature's own definition, even if its reference gives
// null: the feature's isn't tried then. Callers therefore check for null.
const LocalLeaderboardDefinition* LocalLeaderboardLiveOpFeature::leaderboardDefinition() const {
  const auto* ofEvent = m_event.eventDefinition().GetComponent<LeaderboardDataComponent>();
  return ofEvent ? ofEvent->m_leaderboardDefinition.value() : definition().m_leaderboardDefinition.value();
}

const ILeaderboard* LocalLeaderboardLiveOpFeature::leaderboard() const {
  return leaderboards().Find(m_leaderboardId);
}

std::optional<int32_t> LocalLeaderboardLiveOpFeature::playerRank() const {
  const ILeaderboard* ranking = leaderboard();
  return ranking ? std::optional(ranking->GetPlayerEntry().rank) : std::nullopt;
}

std::string LocalLeaderboardLiveOpFeature::league() const {
  const ILeaderboard* ranking = leaderboard();
  return ranking ? ranking->league() : "";
}

// Only while it is played: the player's score is what he has, and that may be spent or taken later.
void LocalLeaderboardLiveOpFeature::Activate() {
  // This comes first because it may set the id under which PushScore sends. The load is asked for
  // last, when the score is already in.
  restoreLeaderboard();
  PushScore();
  (void)Load();
  if (!m_tracker) return;
  m_tracker->onTrackerUpdate.add(m_whileActive, [this](int32_t) {
    PushScore();
    (void)Load();
  });
}

// Sets the sum instead of adding to it, so a repeated call changes nothing. Activate, Enlist,
// Complete and CreateResult rely on that.
void LocalLeaderboardLiveOpFeature::PushScore() const {
  if (m_tracker) leaderboards().SetScore(m_leaderboardId, m_tracker->GetScoreAwarded());
}

void LocalLeaderboardLiveOpFeature::restoreLeaderboard() {
  const LocalLeaderboardDefinition* ranking = leaderboardDefinition();
  if (leaderboard() || !ranking) return;
  Log::Error("MetaStateInitializeLiveOpDependencies: Resolving a missing leaderboard for live op " +
             m_event.eventDefinition().m_Id + " " + m_event.instanceId());
  if (m_leaderboardId.empty()) {
    Log::Error(
        "MetaStateInitializeLiveOpDependencies: LeaderboardID was null, emergency rerolling a new one");
    m_leaderboardId = Guid::unique().toString();
  }
  const ILiveOpPhase* played = m_event.GetPhase(LiveOpPhaseId::Running);
  leaderboards().Restore(m_leaderboardId,
                         *ranking,
                         m_event.GetStartDate(),
                         m_event.GetEndDate(),
                         played ? played->startDate() : m_event.GetStartDate());
  RegisterChange();
}

using LeaderboardRequest = LocalLeaderboardLiveOpFeature::LeaderboardRequest;

static bool isUnderWay(const LeaderboardRequest& request) { return request && !request->isComplete(); }

// Only a request that still runs is shared. After it has ended, a further call joins anew and its
// success replaces the id; IsReadyToStart tells whether there is one already.
LeaderboardRequest LocalLeaderboardLiveOpFeature::Enlist() {
  if (isUnderWay(m_enlistRequest)) return m_enlistRequest;
  const LocalLeaderboardDefinition* ranking = leaderboardDefinition();
  if (!ranking) {
    Log::Error("LocalLeaderboardService: Null leaderboard definition passed to leaderboard with context " +
               m_event.schedule().OccurrenceId() + " (" + m_event.eventDefinition().m_Id + ")");
    return failedRequest<Ref<ILeaderboard>>(FrameworkError::NotSupported);
  }
  m_enlistRequest = leaderboards().Enlist(*ranking, m_event.GetStartDate(), m_event.GetEndDate());
  m_enlistRequest->OnSuccess(*this, [this](ServiceRequest<Ref<ILeaderboard>>& joined) {
    m_leaderboardId = joined.GetResponseData()->leaderboardId();
    PushScore();
    const auto* liveOps = Injection::Get<ILiveOpsManager>();
    // The start in a league is reported only if this live op has no earlier result. At the end of
    // a round onCompleted reports the league itself.
    const bool isFirst = liveOps && m_event.LiveOpId() && liveOps->GetResults(*m_event.LiveOpId()).empty();
    if (isFirst) trackLeague(m_event, *joined.GetResponseData(), LeagueChangeEventContext::Start);
    RegisterChange();
  });
  return m_enlistRequest;
}

LeaderboardRequest LocalLeaderboardLiveOpFeature::Load() {
  const ILiveOpPhase* phase = m_event.GetCurrentPhase();
  if (!phase || phase->phaseId() < LiveOpPhaseId::Running)
    return failedRequest<Ref<ILeaderboard>>(FrameworkError::NotInitialised);
  if (!isUnderWay(m_loadRequest)) m_loadRequest = leaderboards().Load(m_leaderboardId);
  return m_loadRequest;
}

LeaderboardRequest LocalLeaderboardLiveOpFeature::Complete() {
  // A request that runs or has worked is handed back as it is, so its result isn't handled twice.
  // Only a failed one is replaced by a new try.
  if (m_completeRequest && !m_completeRequest->isError()) return m_completeRequest;
  restoreLeaderboard();
  // The places are settled by the next call, so the player's last score must be in before it.
  PushScore();
  const LeaderboardRequest request = m_completeRequest = leaderboards().Complete(m_leaderboardId);
  request->OnSuccess(*this, [this](ServiceRequest<Ref<ILeaderboard>>& result) {
    onCompleted(*result.GetResponseData());
    // While the town is left, events aren't saved any more, but what they pay is.
    Injection::Need<LiveOpsManager>().PushPendingChanges();
  });
  // This makes IsReadyToEnd false until the server's time arrives, which Initialize listens for.
  // The flag isn't saved, so a new run starts without the wait.
  request->OnError(*this, [this](ServiceRequest<Ref<ILeaderboard>>&) { m_waitsForConnection = true; });
  return request;
}

bool LocalLeaderboardLiveOpFeature::IsLogicComplete() const {
  const ILeaderboard* ranking = leaderboard();
  return ranking && ranking->IsTargetScoreReached();
}

// Builds one of three queues. If the ceremony is over, only what follows it is left. If the result
// is already in, the ceremony and the rest are queued together. Otherwise the queue holds just the
// ceremony at first, and onCompleted adds the rest through m_ending when the places are known.
Ref<AbstractQueueItem> LocalLeaderboardLiveOpFeature::MakeEnding(AbstractLiveOpPhase& phase) {
  if (m_hasReceivedReward && playerRank()) return makeRest(phase, *playerRank());
  const auto ending = make<CancellableExecutionQueue>();
  ending->ignoreFailedItems = true;
  ending->Add(makePhasePopupItem<LeaderboardCeremonyPopup>(phase));
  // It must be set before Complete is asked, since onCompleted looks here for a ceremony to
  // continue. Being weak, it doesn't keep the queue alive.
  m_ending = ending.get();
  if (m_completeRequest && m_completeRequest->isSuccess() && playerRank()) {
    // What follows stands in one that still waits for its turn, and the player has asked for it before.
    ending->Add(makeRest(phase, *playerRank()));
  } else {
    (void)Complete();
  }
  return ending;
}

// The prize is paid with the result, whatever the player sees of it: the game may be killed while he looks.
void LocalLeaderboardLiveOpFeature::onCompleted(const ILeaderboard& ranking) {
  AbstractLiveOpPhase* phase = m_event.GetCurrentPhase();
  if (!phase || phase->phaseId() != LiveOpPhaseId::Complete) return;
  const int32_t rank = ranking.GetPlayerEntry().rank;
  auto* prizes = m_event.TryGetFeatureProcessor<RankedRewardsLiveOpFeature>();
  if (!prizes)
    Log::Error("CompleteLeaderboardEventFlow: Could not find RankedRewardsLiveOpFeature (" +
               m_event.eventDefinition().m_Id + ")");
  auto& farewells = Injection::Need<LiveOpsManager>().farewells;
  // Others were about to end when its place was asked for, whatever has become of them since. On a board it
  // waits for the town, unless they have begun.
  const bool endsWithOthers = !m_ending && rank > 3 && (farewells.HaveBegun() || phase->mayTell(0));
  // The start popup's flag stands for the payment. Unset, the prize is granted, the flag set and
  // the league reported in one go. Set, the prize was dealt with before: it is only shown, and
  // that only if the phase has more to show and the ceremony isn't over. Otherwise the method
  // ends.
  if (!phase->seenStartPopup()) {
    if (prizes) prizes->ApplyReward(rank);
    phase->SetStartPopupSeen();
    // The third place is the border: rank 2 is reported as promoted, rank 3 as remaining, rank 4
    // as demoted.
    trackLeague(m_event,
                ranking,
                rank < 3   ? LeagueChangeEventContext::Promoted
                : rank > 3 ? LeagueChangeEventContext::Demoted
                           : LeagueChangeEventContext::Remains);
  } else if (!phase->hasMoreToShow() || m_hasReceivedReward) {
    return;
  } else if (prizes) {
    prizes->ShowReward(rank);
  }
  // From rank 4 down, with no ceremony waiting, the player takes leave of this event along with
  // others. The flight goes with the farewell, so it is taken here instead of put off.
  if (endsWithOthers) {
    KeepClosingScene(m_event);
    return farewells.Say(m_event, prizes ? prizes->TakeFlight() : nullptr);
  }
  if (m_ending) return m_ending->Add(makeRest(*phase, rank));
  // Where nobody waits for the result, the ceremony comes as soon as the player has time for it, and the
  // prize with it.
  if (prizes) prizes->PutOffFlight(rank);
  // This keeps the way to ShowReward open: a later result finds the start popup seen, and without
  // this flag it would return there with nothing shown.
  phase->setHasMoreToShow(true);
}

// The prize is noted as taken first, so a rest that is broken off isn't followed by a second
// ceremony: MakeEnding then starts straight with this queue. Next come the landing, the prize in
// town, the outro and the podium, in that order.
Ref<AbstractQueueItem> LocalLeaderboardLiveOpFeature::makeRest(AbstractLiveOpPhase& phase, int32_t rank) {
  const auto rest = make<CancellableExecutionQueue>();
  rest->ignoreFailedItems = true;
  rest->Add(make<CallFunctionQueueItem>(
      [self = Weak(this)] {
        if (!self) return;
        self->m_hasReceivedReward = true;
        self->RegisterChange();
      },
      "Noting that the prize was taken:"));
  // The ceremony lets the prize fly, and nothing is to open under it. It lands whoever breaks off the rest.
  rest->Add(make<ArrivalQueueItem>());
  const auto* prizes = m_event.TryGetFeatureProcessor<RankedRewardsLiveOpFeature>();
  const Ref<RewardDefinition> prize = prizes ? prizes->GetReward(rank) : nullptr;
  const auto* look = prize ? townPrizeAmong(prize->m_rewardItems) : nullptr;
  if (look) rest->Add(make<PrizeInTown>(*look, "Leaderboard"));
  rest->Add(make<EventCutscene>(m_event, CutscenePlacement::Outro));
  AddPodium(phase, rank, *rest);
  return rest;
}

Ref<AbstractLiveOpResultDto> LocalLeaderboardLiveOpFeature::CreateResult() const {
  const auto result = make<LiveOpResultLeaderboardDto>();
  result->m_leaderboardId = m_leaderboardId;
  PushScore();  // the ceremony may have begun in an earlier run
  const LocalLeaderboard* ranking = leaderboards().Find(m_leaderboardId);
  if (!ranking) {
    Log::Error(
        "[LocalLeaderboardLiveOpFeature] Trying to create result with a null leaderboard, data will be "
        "missing");
    result->m_rankReached = -1;
    result->m_score = -1;
    return result;
  }
  result->m_rankReached = ranking->GetPlayerEntry().rank;
  result->m_score = ranking->GetPlayerEntry().score;
  result->m_leaderboardLeague = ranking->league();
  for (const LeaderboardEntry& entry : ranking->GetEntries()) {
    const std::string opponent = ranking->GetDefinitionId(entry);
    // Entries without a definition id are passed over before the limit is checked, so they don't
    // use up a place. With a, one without an id, b, c, d, e and f, the result holds a to e.
    if (opponent.empty()) continue;
    if (result->m_topPlayers.size() == 5) break;
    const auto& player = result->m_topPlayers.emplace_back(make<LocalLeaderboardResultPlayer>());
    player->m_id = opponent;
    player->m_displayName = entry.playerName;
    player->m_avatarUrl = entry.avatarUrl;
    player->m_score = entry.score;
  }
  return result;
}

void LocalLeaderboardLiveOpFeature::save(LocalLeaderboardLiveOpFeatureDto& record) const {
  record.m_leaderboardId = m_leaderboardId;
  record.m_hasReceivedReward = m_hasReceivedReward;
}

void LocalLeaderboardLiveOpFeature::load(const LocalLeaderboardLiveOpFeatureDto& record) {
  m_leaderboardId = record.m_leaderboardId;
  m_hasReceivedReward = record.m_hasReceivedReward;
}

void ForgetOldLeaderboards() {
  const auto* liveOps = Injection::Get<ILiveOpsManager>();
  // Until the events are loaded the list below would lack their ids, and KeepOnly would drop
  // rankings that are still in use.
  if (!liveOps || !liveOps->areEventsLoaded()) return;
  std::vector<std::string> ids;
  for (const ILiveOpEvent* event : liveOps->GetLiveOpEvents()) {
    const auto* feature = event->TryGetFeatureProcessor<LocalLeaderboardLiveOpFeature>();
    if (feature && feature->leaderboard()) ids.push_back(feature->leaderboard()->leaderboardId());
  }
  leaderboards().KeepOnly(ids);
}

// ---- The prizes

Ref<RewardDefinition> RankedRewardsLiveOpFeature::GetReward(int32_t rank) const {
  // The list has to rise by rank, for the search runs from its end and takes the first threshold
  // that isn't above the rank. With thresholds 1, 2 and 4, rank 3 gets the prize of 2 and rank 9
  // that of 4. A rank below the lowest threshold gets null.
  const auto& settings = definition().m_rewardSettings;
  const auto setting = std::find_if(settings.rbegin(), settings.rend(), [rank](const auto& one) {
    return one && one->m_highestRankToGetThisReward <= rank;
  });
  return setting == settings.rend() ? nullptr : (*setting)->m_rewards;
}

VeskAssetReferenceWrapper* RankedRewardsLiveOpFeature::GetRewardContainerIcon(int32_t rank) const {
  const auto& settings = definition().m_rewardSettings;
  for (auto next = settings.rbegin(); next != settings.rend(); ++next) {
    const Ref<LeaderboardRewardSetting>& setting = *next;
    // The rank must match exactly here. With thresholds 1, 2 and 4, rank 3 has a prize but no
    // picture.
    if (!setting || setting->m_highestRankToGetThisReward != rank) continue;
    if (setting->m_skinnedContainerIcon.hasReference()) return setting->m_skinnedContainerIcon.AssetWrapper();
    if (setting->m_containerIcon) return setting->m_containerIcon.get();
  }
  return nullptr;
}

// It plays once the player is in town.
static void waitInTown(const LiveOpEvent& event, const Rewards& rewards) {
  for (const Ref<RewardItem>& item : rewards) {
    const auto* cutscene = dynamic_cast<const RewardItemCutscene*>(item.get());
    if (!cutscene || !cutscene->m_cutscene.hasReference()) continue;
    const auto waiting = make<PendingMetaRewardItemDto>();
    waiting->m_cutscene = CmsId(cutscene->m_cutscene.rowId(), cutscene->m_cutscene.guid());
    Injection::Need<PlayerModel>().pendingMetaRewardsModel.AddPendingReward(waiting,
                                                                            event.eventDefinition().m_Id);
  }
}

void RankedRewardsLiveOpFeature::ApplyReward(int32_t rank) {
  if (m_hasReceivedReward) return;
  // Marked before the prize is looked up, so a place without one is settled too. This flag lives
  // for one run only; across runs it is the start popup check in onCompleted that prevents a
  // second grant.
  MarkRewardAsReceived();
  const Ref<RewardDefinition> reward = GetReward(rank);
  if (!reward) return;
  waitInTown(m_event, reward->m_rewardItems);
  const ApplyRewardData prize = liveOpGrant(m_event, reward->m_rewardItems, "rank" + std::to_string(rank));
  m_flight =
      Injection::Need<RewardsManager>().ApplyRewardWithRewardUIQueue(prize, {}, FlySourceType::UI).flight;
}

void RankedRewardsLiveOpFeature::MarkRewardAsReceived() {
  m_hasReceivedReward = true;
  RegisterChange();
}

// Asks the presenter and not RewardsManager, so the items are shown without being granted again.
// Marking them makes a later ApplyReward in this run do nothing.
void RankedRewardsLiveOpFeature::ShowReward(int32_t rank) {
  MarkRewardAsReceived();
  auto* presenter = Injection::Get<IRewardPresenter>();
  const Ref<RewardDefinition> reward = GetReward(rank);
  if (presenter && reward) m_flight = presenter->QueueRewards(reward->m_rewardItems, {}, FlySourceType::UI);
}

// Were it kept until then, the counters would stand still.
void RankedRewardsLiveOpFeature::PutOffFlight(int32_t rank) {
  auto* presenter = Injection::Get<IRewardPresenter>();
  if (!presenter || !m_flight) return;
  presenter->Drop(std::exchange(m_flight, nullptr));
  m_unseenRank = rank;
}

Ref<MergerRewardUISequenceQueue> RankedRewardsLiveOpFeature::TakeFlight() {
  // A flight that was put off is queued anew from its rank. The exchanges empty both members, so a
  // second call returns null instead of playing it twice.
  if (const auto rank = std::exchange(m_unseenRank, std::nullopt)) ShowReward(*rank);
  return std::exchange(m_flight, nullptr);
}

}  // namespace mirrowen
