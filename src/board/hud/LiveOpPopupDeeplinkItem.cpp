/*
 * Opens the popup of the event's current phase on a tap, if that phase names one, and checks its
 * visibility whenever the manager reports a phase change, whichever event it concerns.
 */
#include "board/hud/LiveOpPopupDeeplinkItem.h"

#include "foundation/Injection.h"
#include "liveops/ILiveOpsManager.h"

namespace mirrowen {

COMPONENT_TYPE(LiveOpPopupDeeplinkItem, LiveOpTimerCoreDeeplinkItem, ())

void LiveOpPopupDeeplinkItem::ActivateListeners() {
  DeactivateListeners();
  if (auto* liveOps = Injection::Get<ILiveOpsManager>())
    liveOps->onEventPhaseChange.add(m_changes, [this](ILiveOpEvent&) { CheckVisibility(); });
}

void LiveOpPopupDeeplinkItem::OnDeeplinkButtonClicked() {
  ILiveOpPhase* phase = GetLiveOp() ? GetLiveOp()->GetCurrentPhase() : nullptr;
  if (phase && !phase->phasePopup().empty()) phase->ShowPhasePopup();
}

}  // namespace mirrowen
