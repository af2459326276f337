/*
 * Holds a shortcut's event weakly, and lets the shortcut show only while the event is there and
 * its logic runs.
 */
#include "board/hud/LiveOpTimerCoreDeeplinkItem.h"

#include "liveops/screens/LiveOpView.h"
#include "meta/hud/LiveOpsTimer.h"

namespace mirrowen {

COMPONENT_TYPE(LiveOpTimerCoreDeeplinkItem, AbstractCoreDeeplinkItem, (m_timer))

void LiveOpTimerCoreDeeplinkItem::SetLiveOp(ILiveOpEvent& event) {
  m_liveOpEvent = &event;
  LiveOpView::show(object(), event);
}

bool LiveOpTimerCoreDeeplinkItem::ShouldBeShown() const {
  return m_liveOpEvent && m_liveOpEvent->IsRunningEventLogic();
}

void LiveOpTimerCoreDeeplinkItem::DoShow() {
  AbstractCoreDeeplinkItem::DoShow();
  ILiveOpPhase* phase = m_liveOpEvent ? m_liveOpEvent->GetCurrentPhase() : nullptr;
  // Takes the phase of this moment; one that changes while the item stays up reaches the timer
  // with the next show.
  if (m_timer && phase) m_timer->Initialise(*phase);
}

void LiveOpTimerCoreDeeplinkItem::DoHide() {
  AbstractCoreDeeplinkItem::DoHide();
  if (m_timer) m_timer->Cleanup();
}

}  // namespace mirrowen
