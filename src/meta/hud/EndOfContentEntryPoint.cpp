/*
 * Keeps a button for the end of the story in step with the event that runs there. Initialise and
 * every event change lead to followEvent, which takes over a new event, hides the timer when there
 * is none and refreshes rank and stars. A tap leaves the choice of popup to MetaEndOfContent.
 */
#include "meta/hud/EndOfContentEntryPoint.h"

#include "economy/CurrencyManager.h"
#include "economy/CurrencyStat.h"
#include "engine/canvas/Label.h"
#include "foundation/Injection.h"
#include "liveops/ILiveOpsManager.h"
#include "meta/hud/LiveOpsTimer.h"
#include "meta/story/MetaEndOfContent.h"
#include "ui/localisation/Ordinal.h"

namespace mirrowen {

COMPONENT_TYPE(EndOfContentEntryPoint,
               LiveOpsEntryPoint,
               (m_ranking, m_rankDisplay, m_starsDisplay),
               (ShowEvent))

void EndOfContentEntryPoint::Initialise() {
  Injection::Need<ILiveOpsManager>().onEventChange.add(*this, [this](ILiveOpEvent&) { followEvent(); });
  // An event that is already on sends no change, so it is picked up here.
  followEvent();
}

void EndOfContentEntryPoint::followEvent() {
  ILiveOpEvent* event = EndOfContentLiveOpEvent();
  if (m_timer && !event) m_timer->object().setActive(false);
  // Only a different event is set; a change within the same one just refreshes the ranking.
  if (event && event != liveOpEvent()) SetLiveOp(*event);
  showRanking();
}

TimeSpan EndOfContentEntryPoint::GetTimeLeft() const {
  const TimeSpan left = LiveOpsEntryPoint::GetTimeLeft();
  // Zero or less becomes the longest time, so the button never counts as run out: 5 minutes stay 5
  // minutes, 0 becomes the maximum.
  return left > TimeSpan() ? left : TimeSpan::max();
}

void EndOfContentEntryPoint::showRanking() const {
  const ILiveOpEvent* event = EndOfContentLiveOpEvent();
  const auto* ranking = event && event->IsRunningEventLogic()
                            ? event->TryGetFeatureProcessor<ILeaderboardLiveOpFeature>()
                            : nullptr;
  // No event, no leaderboard and no rank yet all end as 0, which hides the ranking below.
  const int32_t rank = ranking ? ranking->playerRank().value_or(0) : 0;
  const auto* currencies = Injection::Get<CurrencyManager>();
  const CurrencyStat* stars = currencies ? currencies->GetCurrency(CurrencyId::Stars) : nullptr;
  setActive(m_ranking, rank > 0);
  if (m_rankDisplay) m_rankDisplay->m_text = GetOrdinalString(rank);
  // The cast drops a fraction, so 12.7 reads 12; without a currency manager it reads 0.
  if (m_starsDisplay) m_starsDisplay->m_text = std::to_string(stars ? int64_t(stars->GetValue()) : 0);
}

void EndOfContentEntryPoint::ShowEvent() { MetaEndOfContent::ShowAppropriatePopup(); }

}  // namespace mirrowen
