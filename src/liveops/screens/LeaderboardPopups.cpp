/*
 * Takes an event's ranking from the invitation to the podium. The first DoShow of a
 * LeaderboardPopup starts Load, which fetches the ranking and hands it to the subclass's Populate;
 * later shows only fill in again what the feature already holds. The invitation isn't one of these
 * popups: it joins through its own coroutines and, once closed, queues the popup of the running
 * phase. The ceremony picks up the prize's flight in Populate and plays it in DoCompleteClose, and
 * AddPodium queues what comes after it.
 */
#include "liveops/screens/LeaderboardPopups.h"

#include <algorithm>
#include <utility>

#include "content/data/liveops/LeaderboardFeatureDefinitions.h"
#include "content/data/liveops/LiveOpPhaseAssetSets.h"
#include "content/data/liveops/LiveOpPhaseDefinitions.h"
#include "content/data/rewards/RewardDefinition.h"
#include "engine/ComponentType.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/Panel.h"
#include "engine/canvas/Theme.h"
#include "foundation/Injection.h"
#include "liveops/ILiveOpEvent.h"
#include "liveops/features/LeaderboardFeatures.h"
#include "liveops/screens/LeaderboardList.h"
#include "liveops/screens/LeaderboardPlayer.h"
#include "liveops/screens/LiveOpBoardButtons.h"
#include "liveops/screens/LiveOpOfflinePopup.h"
#include "liveops/screens/ProfilePopups.h"
#include "meta/hud/RewardImageDisplay.h"
#include "meta/rewards/MergerRewardUISequenceQueue.h"
#include "meta/rewards/MergerUIRewardController.h"
#include "services/IServiceManager.h"
#include "services/ISocialProfileService.h"
#include "ui/localisation/Loc.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

SCREEN_TYPE(LeaderboardPopup, AbstractLiveOpPhasePopup, (m_loadingIcon, m_main))
SCREEN_TYPE(LeaderboardLiveOpStartingPopup, LiveOpForeshadowingPopup, (m_loadingIndicator), (Enlist))
SCREEN_TYPE(LeaderboardLiveOpRunningPopup, LeaderboardPopup, (m_list, m_info, m_goalScore), (OnInfoButton))
SCREEN_TYPE(LeaderboardCeremonyPopup,
            LeaderboardPopup,
            (m_podiumHolder, m_playerInfo, m_step, m_congratsText, m_rewards),
            (OnCollectPrize))
SCREEN_TYPE(LeaderboardPodiumPopup, LeaderboardPopup, (m_places, m_playerPodium))

// ---- What they have in common

static LocalLeaderboardLiveOpFeature* featureOf(const Weak<AbstractLiveOpPhase>& phase) {
  // Null both when the phase is gone and when its event has no ranking, so callers need one test
  // for the two.
  return phase ? phase->liveOpEvent().TryGetFeatureProcessor<LocalLeaderboardLiveOpFeature>() : nullptr;
}

LocalLeaderboardLiveOpFeature* LeaderboardPopup::feature() const { return featureOf(m_phase); }

bool LeaderboardPopup::isOver() const { return m_phase && m_phase->phaseId() == LiveOpPhaseId::Complete; }

void LeaderboardPopup::OnInitialise() {
  needFeature<LocalLeaderboardLiveOpFeature>();
  needFeature<RankedRewardsLiveOpFeature>();
}

// Also whenever another popup on it closes, where the player may have bought points.
void LeaderboardPopup::DoShow() {
  AbstractLiveOpPhasePopup::DoShow();
  // The flag is set before the request goes out, so being shown again while it is under way starts
  // no second one.
  if (!std::exchange(m_hasAsked, true)) {
    (void)Load();
  } else if (const ILeaderboard* known = feature() && !isOver() ? feature()->leaderboard() : nullptr) {
    // Skipped after the end: a popup that was covered and is shown again then keeps what Load
    // filled in.
    Populate(*known);
  }
}

// Where there is no ranking, nobody else does.
void LeaderboardPopup::markAsSeen() {
  if (!isOver() || !feature()) AbstractLiveOpPhasePopup::markAsSeen();
}

// Each round sends one request, Complete() after the end and Load() before it. Success fills the
// popup and ends the loop. A failure asks the player, and only his yes leads to another round;
// otherwise the popup closes.
Async<> LeaderboardPopup::Load() {
  do {
    // Looked up anew in each round, because the phase is held weakly and may be gone after a wait.
    if (!feature()) co_return;
    setActive(m_loadingIcon, true);
    if (m_main) m_main->m_interactable = false;
    const auto ranking = co_await answerOf(isOver() ? feature()->Complete() : feature()->Load());
    setActive(m_loadingIcon, false);
    // After a failure the button stays locked while the player is asked.
    if (m_main) m_main->m_interactable = ranking->isSuccess();
    // If the phase went away during the wait, even a good answer isn't shown: Ask gets null, says
    // no, and the popup closes.
    if (m_phase && ranking->isSuccess()) co_return Populate(*ranking->GetResponseData());
  } while (co_await LiveOpOfflinePopup::Ask(m_phase.get()));
  Close();
}

// ---- Joining

void LeaderboardLiveOpStartingPopup::OnInitialise() {
  LiveOpForeshadowingPopup::OnInitialise();
  needFeature<LocalLeaderboardLiveOpFeature>();
}

void LeaderboardLiveOpStartingPopup::Enlist() {
  // Further taps do nothing until join() has run to its end and cleared the flag.
  if (!std::exchange(m_isJoining, true)) (void)join();
}

Async<> LeaderboardLiveOpStartingPopup::join() {
  const auto* profiles = IServiceManager::Find<ISocialProfileService>();
  if (profiles && profiles->HasSocialProfile()) {
    co_await enlist();
  } else if (m_phase) {
    // The editor gets enlist() as a callback. It holds a Ref to the invitation, which therefore
    // lives as long as the callback does.
    co_await ProfilePopup::Edit(m_phase.get(), [invitation = Ref(this)] { return invitation->enlist(); });
  }
  // Reached whether or not the player has joined; m_hasJoined alone decides what DoCompleteClose
  // does next.
  m_isJoining = false;
  Close();
}

// Nobody but this popup can say that the player takes part.
Async<> LeaderboardLiveOpStartingPopup::enlist() {
  bool mayJoin = true;
  // Ends when the player has joined, when he doesn't want to try again, or when the phase or its
  // ranking is gone.
  while (mayJoin && featureOf(m_phase) && !m_hasJoined) {
    setActive(m_loadingIndicator, true);
    m_hasJoined = (co_await answerOf(featureOf(m_phase)->Enlist()))->isSuccess();
    setActive(m_loadingIndicator, false);
    // The offline popup comes only after a failure, since a success skips the right-hand side.
    // Failure, yes, success: mayJoin stays true through both rounds, and m_hasJoined ends the
    // loop.
    mayJoin = m_hasJoined || co_await LiveOpOfflinePopup::Ask(m_phase.get());
  }
}

// It goes on with the list of those who take part.
void LeaderboardLiveOpStartingPopup::DoCompleteClose() {
  // Taking the flag back to false lets one joining queue the next popup only once. Closed without
  // having joined, the invitation queues nothing.
  ILiveOpPhase* running = m_phase && std::exchange(m_hasJoined, false)
                              ? m_phase->liveOpEvent().GetPhase(LiveOpPhaseId::Running)
                              : nullptr;
  if (running) running->QueueStartPopup();
  LiveOpForeshadowingPopup::DoCompleteClose();
}

// ---- The list

void LeaderboardLiveOpRunningPopup::OnInitialise() {
  LeaderboardPopup::OnInitialise();
  setActive(m_info, !InfoPopupOf(m_phase->liveOpEvent()).empty());
  if (!m_list) return;
  m_list->onEditDetails.set(*this, [this] { (void)editDetails(); });
}

void LeaderboardLiveOpRunningPopup::Populate(const ILeaderboard& ranking) {
  if (m_list) m_list->SetLeaderboard(ranking, m_phase->liveOpEvent());
  // Only a ranking with a target has a number to show; without one the label keeps its text.
  if (m_goalScore && ranking.targetScore()) m_goalScore->m_text = std::to_string(*ranking.targetScore());
}

// For any popup that comes before it, too.
void LeaderboardLiveOpRunningPopup::DoHide() {
  if (m_list) m_list->HideTooltips();
  LeaderboardPopup::DoHide();
}

void LeaderboardLiveOpRunningPopup::OnInfoButton() {
  if (m_phase) ShowInfoPopup(m_phase->liveOpEvent());
}

Async<> LeaderboardLiveOpRunningPopup::editDetails() {
  if (!m_phase) co_return;
  // Only a yes from the editor fetches the ranking again, with the same wheel and the same
  // question on failure as the first time.
  if (co_await ProfilePopup::Edit(m_phase.get())) co_await Load();
}

// ---- The end

void LeaderboardCeremonyPopup::OnInitialise() {
  LeaderboardPopup::OnInitialise();
  // Hidden until Populate has the result, so that the podium isn't seen unfilled during the wait.
  setActive(m_podiumHolder, false);
  if (m_congratsText) m_congratsText->m_text.clear();
  if (m_rewards) m_rewards->Clear();
}

void LeaderboardCeremonyPopup::Populate(const ILeaderboard& ranking) {
  const ILiveOpEvent& event = m_phase->liveOpEvent();
  const LeaderboardEntry& player = ranking.GetPlayerEntry();
  const bool winsForTown =
      player.rank == 1 && event.TryGetFeatureProcessor<MetaRewardForWinnerLiveOpFeature>();
  setActive(m_podiumHolder, true);
  // The crown goes by the rank in this ranking, not by an earlier event.
  if (m_playerInfo) m_playerInfo->SetPlayer(player, ranking.targetScore(), player.rank == 1, winsForTown);
  const char* steps[] = {"#FFD046", "#C6D4E6", "#F4AE7C", "#E6DCCB"};
  // Ranks 1 to 3 have a colour each and all later ones share the fourth: rank 2 takes index 1,
  // rank 27 is clamped to 4 and takes index 3. The clamp also keeps a rank below 1 inside the
  // array.
  if (m_step) m_step->m_color = Theme::current().color(steps[std::clamp(player.rank, 1, 4) - 1]);
  if (m_congratsText) {
    const std::string text = Loc::GetTranslationById("ui-endofcontent-finished-youplaced");
    // Placeholder 0 takes the rank and placeholder 1 the number of entries: for second of 30 they
    // get "2" and "30".
    m_congratsText->m_text = Loc::DoReplacement(Loc::DoReplacement(text, "0", std::to_string(player.rank)),
                                                "1",
                                                std::to_string(ranking.GetEntries().size()));
  }
  auto* prizes = event.TryGetFeatureProcessor<RankedRewardsLiveOpFeature>();
  const Ref<RewardDefinition> reward = prizes ? prizes->GetReward(player.rank) : nullptr;
  if (m_rewards) {
    // Cleared first, so a rank without a reward leaves the panel empty.
    m_rewards->Clear();
    if (reward) m_rewards->SetRewards(reward->m_rewardItems);
  }
  // From here on the popup holds the flight, until DoCompleteClose hands it over.
  if (prizes) m_flight = prizes->TakeFlight();
}

void LeaderboardCeremonyPopup::OnCollectPrize() {
  // Has to come before Close, because closing is what plays the flight.
  if (m_flight && m_rewards) m_flight->ResetPosition(m_rewards->cells(), false);
  Close();
}

// Also when the popup was closed by somebody else: counters wait for what flies.
void LeaderboardCeremonyPopup::DoCompleteClose() {
  if (m_flight) m_flight->BlockTouches();  // the podium comes next
  // The exchange empties m_flight, so closing again finds nothing to play. The temporary Ref holds
  // the flight until Play returns.
  MergerUIRewardController::Play(std::exchange(m_flight, nullptr).get());
  LeaderboardPopup::DoCompleteClose();
}

void LeaderboardPodiumPopup::Populate(const ILeaderboard& ranking) {
  const ILiveOpEvent& event = m_phase->liveOpEvent();
  const std::vector<LeaderboardEntry>& entries = ranking.GetEntries();
  const bool winsForTown = event.TryGetFeatureProcessor<MetaRewardForWinnerLiveOpFeature>();
  for (size_t i = 0; i < m_places.size(); ++i) {
    if (!m_places[i]) continue;
    // Places are filled by index, so this counts on the entries being in order of rank. With three
    // places and two entries the third is switched off.
    m_places[i]->object().setActive(i < entries.size());
    if (i < entries.size())
      m_places[i]->SetPlayer(entries[i], ranking.targetScore(), i == 0, i == 0 && winsForTown);
  }
  if (!m_playerPodium) return;
  const LeaderboardEntry& player = ranking.GetPlayerEntry();
  m_playerPodium->SetEntry(player, ranking, fullQueue(ranking), event);
  // Shown only to a player who has no place above: with three places, rank 3 hides the row and
  // rank 4 shows it.
  m_playerPodium->object().setActive(player.rank > int32_t(m_places.size()));
}

static void addPopup(AbstractLiveOpPhase& phase,
                     VeskAssetReferenceWrapper* popup,
                     AbstractExecutionQueue& queue) {
  if (popup) queue.Add(make<ShowPopupQueueItem<LeaderboardPopup>>(assetGuid(Ref(popup)), about(phase)));
}

void AddPodium(AbstractLiveOpPhase& phase, int32_t rank, AbstractExecutionQueue& queue) {
  const AbstractLiveOpExtraAssets* assets = phase.definition().m_extraPhaseAssets.get();
  const auto add = [&](bool isOnlyForWinners, auto* podium, auto* list) {
    // With the flag set, rank 3 gets podium and list, rank 4 only the list; without it everybody
    // gets both. The 3 stands by itself and doesn't follow the number of places in the podium
    // popup.
    if (rank <= 3 || !isOnlyForWinners) addPopup(phase, podium, queue);
    addPopup(phase, list, queue);
  };
  // Sets with fixed assets and with those of a skin say the same.
  if (const auto* fixed = dynamic_cast<const LeaderboardCompletedPhaseAssets*>(assets))
    add(fixed->m_showPodiumOnlyIfPlayer, fixed->m_podiumPopup.get(), fixed->m_leaderboardPopup.get());
  // Without extra assets both casts give null, and nothing is queued.
  if (const auto* skinned = dynamic_cast<const LeaderboardCompletedPhaseSkinnedAssets*>(assets))
    add(skinned->m_showPodiumOnlyIfPlayer,
        skinned->m_podiumPopup.AssetWrapper(),
        skinned->m_leaderboardPopup.AssetWrapper());
}

}  // namespace mirrowen
