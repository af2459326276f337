/*
 * Binds a live event to its button on the HUD and keeps look, timer and badges in step with the
 * event's phase. SetLiveOp listens to the event's onChange, and each change runs UpdateViewState,
 * which reads the current phase afresh. OnReturnToPool undoes the binding, so that the pooled
 * object can stand for another event.
 */
#include "meta/hud/LiveOpsEntryPoint.h"

#include "engine/animation/Animator.h"
#include "liveops/screens/LiveOpView.h"
#include "meta/hud/LiveOpsTimer.h"
#include "ui/widgets/BreadcrumbUIController.h"

namespace mirrowen {

COMPONENT_TYPE(LiveOpsEntryPoint,
               AbstractEntrypointItem,
               (m_timer, m_breadcrumbUIController, m_alertBadge, m_animator),
               (OnEntryPointButton))

void LiveOpsEntryPoint::SetLiveOp(ILiveOpEvent& liveOpEvent) {
  // Another event may follow without a return to the pool, and the former one must not go on
  // refreshing this view.
  if (m_liveOpEvent) m_liveOpEvent->onChange.remove(*this);
  m_liveOpEvent = &liveOpEvent;
  liveOpEvent.onChange.add(*this, [this](ILiveOpEvent&) { UpdateViewState(); });
  LiveOpView::show(object(), liveOpEvent);
  UpdateViewState();
}

void LiveOpsEntryPoint::OnReturnToPool() {
  AbstractEntrypointItem::OnReturnToPool();
  m_liveOpEvent.reset();
  if (m_timer) m_timer->Cleanup();
}

// Without a timer it counts as endless, so among entries with equal news it sorts behind those
// that end.
TimeSpan LiveOpsEntryPoint::GetTimeLeft() const { return m_timer ? m_timer->GetTimeLeft() : TimeSpan::max(); }

int32_t LiveOpsEntryPoint::GetBreadcrumbNumber() const {
  return m_liveOpEvent ? m_liveOpEvent->GetBreadcrumbNotifications() : 0;
}

static ILiveOpPhase* phaseOf(const Weak<ILiveOpEvent>& event) {
  return event ? event->GetCurrentPhase() : nullptr;
}

bool LiveOpsEntryPoint::HasAlertToShow() const {
  const ILiveOpPhase* phase = phaseOf(m_liveOpEvent);
  if (!phase) return false;
  // Foreshadowing alerts only until its popup was seen, the other three for as long as they last.
  return phase->phaseId() == LiveOpPhaseId::Starting || phase->phaseId() == LiveOpPhaseId::CollectRewards ||
         phase->phaseId() == LiveOpPhaseId::Complete ||
         (phase->phaseId() == LiveOpPhaseId::Foreshadowing && !phase->seenStartPopup());
}

// Null for what has no look of its own.
static const char* lookOf(const ILiveOpPhase& phase) {
  const LiveOpPhaseId id = phase.phaseId();
  if (id == LiveOpPhaseId::Foreshadowing) return "Foreshadowing";
  if (id == LiveOpPhaseId::Running && phase.seenStartPopup()) return "Active";
  return id == LiveOpPhaseId::Complete ? "Ended" : nullptr;
}

void LiveOpsEntryPoint::UpdateViewState() {
  ILiveOpPhase* phase = phaseOf(m_liveOpEvent);
  // Between two phases there is nothing to wait for.
  if (m_timer) m_timer->object().setActive(phase);
  if (!phase) return;
  // A Running phase whose start popup wasn't seen has no look, so the animator gets no trigger.
  if (m_animator && lookOf(*phase)) m_animator->setTrigger(lookOf(*phase));
  if (m_timer) m_timer->Initialise(*phase);
  // What was announced begins with the next quiet moment. Its button is already where it will be then.
  if (m_timer && m_liveOpEvent->isForeshadowing() && m_timer->GetTimeLeft() <= TimeSpan())
    m_timer->Initialise(m_liveOpEvent->GetEndDate());
  // Nor when it is over, and prizes wait.
  if (m_timer) m_timer->object().setActive(m_timer->GetTimeLeft() > TimeSpan());
  if (m_breadcrumbUIController) m_breadcrumbUIController->SetBreadcrumb(GetBreadcrumbNumber());
  // The number goes before the badge: with 2 notifications the badge stays off, with 0 it shows if
  // there is an alert.
  setActive(m_alertBadge, GetBreadcrumbNumber() == 0 && HasAlertToShow());
}

void LiveOpsEntryPoint::OnEntryPointButton() {
  if (phaseOf(m_liveOpEvent)) m_liveOpEvent->Open();
}

}  // namespace mirrowen
