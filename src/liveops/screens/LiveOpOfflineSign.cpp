/*
 * Shows the sign in place of m_time while the current phase waits to complete; a first Refresh
 * that finds no such wait changes nothing.
 */
#include "liveops/screens/LiveOpOfflineSign.h"

#include "engine/ComponentType.h"

namespace mirrowen {

SCREEN_TYPE(LiveOpOfflineSign, LiveOpView, (m_time))

void LiveOpOfflineSign::Refresh() {
  const ILiveOpPhase* phase = liveOp()->GetCurrentPhase();
  const bool isOffline = phase && phase->state() == LiveOpPhaseState::WaitingToComplete;
  if (std::exchange(m_isOffline, isOffline) == isOffline) return;
  object().setActive(isOffline);
  setActive(m_time, !isOffline);
}

}  // namespace mirrowen
