/*
 * Drives a HUD card for players at the end of content and ties it to the event that goes with it.
 * Changes at either manager call CheckVisibility, while ShouldBeShown decides whether the card has
 * a place. Event changes and DoShow run through followEvent first, which hands the event to the
 * base class, switches the timer and ends in UpdateRank. The rank seen last is kept between these
 * calls, so that a climb can be told from a first rank.
 */
#include "board/hud/EndOfContentDeeplinkItem.h"

#include "content/data/liveops/LiveOpEventDefinition.h"
#include "content/data/shared/EntrypointDefinitions.h"
#include "engine/canvas/Label.h"
#include "foundation/Injection.h"
#include "liveops/ILiveOpsManager.h"
#include "liveops/LiveOpExtensionMethods.h"
#include "meta/hud/LiveOpsTimer.h"
#include "meta/story/EndOfContentManager.h"
#include "meta/story/MetaEndOfContent.h"
#include "ui/localisation/Ordinal.h"

namespace mirrowen {

COMPONENT_TYPE(EndOfContentDeeplinkItem,
               LiveOpTimerCoreDeeplinkItem,
               (m_rank, m_rankDisplay, m_prevRankDisplay, m_stars, m_animator))

void EndOfContentDeeplinkItem::ActivateListeners() {
  DeactivateListeners();
  Injection::Need<EndOfContentManager>().onEndOfContentChange.add(m_changes, [this] { CheckVisibility(); });
  Injection::Need<ILiveOpsManager>().onEventChange.add(m_changes, [this](ILiveOpEvent&) {
    followEvent();
    CheckVisibility();
  });
}

// An event that has a card of its own beside the customers needs no second one.
bool EndOfContentDeeplinkItem::ShouldBeShown() const {
  const ILiveOpEvent* event = EndOfContentLiveOpEvent();
  const bool hasOwnCard =
      event && event->IsRunningEventLogic() &&
      GetSkinItemOrDefault<DeeplinkDefinition>(event->eventDefinition().m_skinDeeplink, nullptr);
  return EndOfContentManager::IsAtEndOfContent() && !hasOwnCard;
}

void EndOfContentDeeplinkItem::DoShow() {
  // The event is set before the base class shows the card, so that timer and rank are already
  // those of the current one.
  followEvent();
  LiveOpTimerCoreDeeplinkItem::DoShow();
}

void EndOfContentDeeplinkItem::followEvent() {
  ILiveOpEvent* event = EndOfContentLiveOpEvent();
  if (event) SetLiveOp(*event);
  if (m_timer) m_timer->object().setActive(event && event->IsRunningEventLogic());
  UpdateRank();
}

void EndOfContentDeeplinkItem::UpdateRank() {
  const ILiveOpEvent* event = GetLiveOp();
  const auto* leaderboard = event ? event->TryGetFeatureProcessor<ILeaderboardLiveOpFeature>() : nullptr;
  const int32_t rank = leaderboard ? leaderboard->playerRank().value_or(-1) : -1;
  setActive(m_rank, rank > 0);
  auto* counter = m_stars ? m_stars->find<BaseLayerElement>() : nullptr;
  if (counter) rank > 0 ? counter->Show() : counter->Hide();
  if (m_rankDisplay) m_rankDisplay->m_text = GetOrdinalString(rank);
  // Only a climb plays: going from 7 to 4 sets the trigger, going from 4 to 7 does not. A first
  // rank stays quiet too, as m_previousRank starts at -1 and returns there when the rank is gone.
  if (rank > 0 && rank < m_previousRank) {
    if (m_prevRankDisplay) m_prevRankDisplay->m_text = GetOrdinalString(m_previousRank);
    if (m_animator) m_animator->setTrigger("RankUp");
  }
  m_previousRank = rank;
}

void EndOfContentDeeplinkItem::OnDeeplinkButtonClicked() { MetaEndOfContent::ShowAppropriatePopup(); }

}  // namespace mirrowen
