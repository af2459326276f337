/*
 * Keeps an event's timers on another screen set to its current phase and hides them while it has
 * none; the purchase button does nothing without a season pass feature.
 */
#include "liveops/screens/LiveOpsInjectedInterfaceElement.h"

#include "engine/ComponentType.h"
#include "liveops/features/SeasonPassLiveOpFeature.h"
#include "meta/hud/LiveOpsTimer.h"

namespace mirrowen {

SCREEN_TYPE(LiveOpsInjectedInterfaceElement, LiveOpView, (m_timers), (AttemptSeasonPassPurchase))

void LiveOpsInjectedInterfaceElement::Refresh() {
  ILiveOpPhase* phase = liveOp()->GetCurrentPhase();
  for (const Weak<LiveOpsTimer>& timer : m_timers) {
    if (!timer) continue;
    timer->object().setActive(phase);
    if (phase) timer->Initialise(*phase);
  }
}

void LiveOpsInjectedInterfaceElement::AttemptSeasonPassPurchase() {
  const auto* season = feature<SeasonPassLiveOpFeature>();
  if (season) season->ShowPremiumPassBuyPopup();
}

}  // namespace mirrowen
