/*
 * Gathers the goodbyes of several events into one text and one list of reward flights, and opens a
 * single popup with them. Include decides whether an event joins, Say adds its part, and Show
 * opens the popup once no event in the shared list is ending any more. The collected text doubles
 * as the mark that a farewell has begun.
 */
#include "liveops/LiveOpFarewells.h"

#include <algorithm>

#include "content/data/liveops/LiveOpEventDefinition.h"
#include "foundation/Injection.h"
#include "liveops/ILiveOpsManager.h"
#include "liveops/LiveOpEvent.h"
#include "liveops/features/CommunityGoalFeatures.h"
#include "liveops/screens/LiveOpPhasePopups.h"
#include "meta/MetaPriorityManager.h"
#include "meta/rewards/MergerUIRewardController.h"
#include "ui/localisation/Loc.h"

namespace mirrowen {

// Its time is up, and nothing but its end is left. What all players have reached together has an end of its
// own, so has a ranking with the player on its podium, and one that can't be asked for now waits.
static bool isEnding(const LiveOpEvent& event) {
  // The phase is used unchecked, so each event in the list must have a current one.
  const AbstractLiveOpPhase& phase = *event.GetCurrentPhase();
  const auto& features = event.features().all();
  const auto isReady = [](const Ref<AbstractLiveOpFeature>& feature) { return feature->IsReadyToEnd(); };
  if (!event.WasEventStartedByPlayer() || event.TryGetFeatureProcessor<CommunityGoalLiveOpFeature>() ||
      !std::ranges::all_of(features, isReady))
    return false;
  const auto* ranking = event.TryGetFeatureProcessor<ILeaderboardLiveOpFeature>();
  // No rank counts as the worst: ranks 1 to 3 keep their own end, while rank 4 or none at all
  // joins in.
  if (ranking && ranking->playerRank().value_or(INT32_MAX) <= 3) return false;
  // A spend buffer would still follow the play, so the event isn't at its end then.
  if (phase.phaseId() == LiveOpPhaseId::Running)
    return phase.GetTimeUntilEnd() <= TimeSpan() && !event.GetPhase(LiveOpPhaseId::SpendBuffer);
  return phase.phaseId() == LiveOpPhaseId::CollectRewards ||
         (phase.phaseId() == LiveOpPhaseId::Complete && phase.CanShowEntrypoint());
}

bool LiveOpFarewells::Include(const LiveOpEvent& event) const {
  if (!isEnding(event)) return false;
  // Once one has spoken, an ending event joins even if no other is left, and wherever the player
  // is.
  if (HaveBegun()) return true;
  const auto* priorities = Injection::Get<MetaPriorityManager>();
  if (!priorities || hasAny(priorities->GetMetaIdleFlags(), MetaIdleFlags::Core)) return false;
  // The event itself is left out, or it would pass for its own company.
  return std::ranges::any_of(
      m_events, [&event](const auto& other) { return other.get() != &event && isEnding(*other); });
}

void LiveOpFarewells::Say(const LiveOpEvent& event, const Ref<MergerRewardUISequenceQueue>& flight) {
  std::string words = Loc::Translate(event.eventDefinition().m_Name);
  if (const auto* ranking = event.TryGetFeatureProcessor<ILeaderboardLiveOpFeature>()) {
    words = Loc::DoReplacement(Loc::GetTranslationById("events-over-rank"), "EVENT", words);
    words = Loc::DoReplacement(words, "RANK", std::to_string(ranking->playerRank().value_or(0)));
  }
  // The break goes only between entries: "A", then "A\nB".
  m_words += (HaveBegun() ? "\n" : "") + words;
  if (!flight) return;
  m_flights.push_back(flight);
  if (auto* rewards = Injection::Get<MergerUIRewardController>()) rewards->KeepForLater(*flight);
}

void LiveOpFarewells::Show() {
  const auto isStillToCome = [](const Ref<LiveOpEvent>& event) { return isEnding(*event); };
  if (!HaveBegun() || std::ranges::any_of(m_events, isStillToCome)) return;
  // Both are emptied before the popup opens, so HaveBegun is false again and the next group starts
  // afresh. The popup's callback holds copies of its own.
  const auto words = std::exchange(m_words, {});
  const auto flights = std::exchange(m_flights, {});
  auto* popups = Injection::Get<MoravelUIPopupController>();
  if (!popups) return;
  popups->ShowPopup<LiveOpFarewellsPopup>(
      guidOfPath("templates/LiveOpFarewellsPopup"),
      [words, flights](LiveOpFarewellsPopup& popup) { popup.SetFarewells(words, flights); });
}

}  // namespace mirrowen
