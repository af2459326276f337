#include "liveops/ILiveOpEvent.h"

#include <algorithm>

#include "content/data/liveops/LiveOpEventDefinition.h"
#include "content/data/liveops/LiveOpIdentifiers.h"
#include "liveops/ILiveOpsManager.h"

namespace mirrowen {

const LiveOpEventId* ILiveOpEvent::LiveOpId() const { return eventDefinition().m_LiveOpId.value(); }

ILiveOpPhase* ILiveOpEvent::GetPhase(LiveOpPhaseId id) const {
  const auto phases = GetAllPhases();
  const auto found =
      std::ranges::find_if(phases, [id](const ILiveOpPhase* phase) { return phase->phaseId() == id; });
  return found == phases.end() ? nullptr : *found;
}

bool ILiveOpEvent::isIn(LiveOpPhaseId id) const {
  const ILiveOpPhase* phase = GetCurrentPhase();
  return phase && phase->phaseId() == id;
}

bool ILiveOpEvent::IsRunningEventLogic() const {
  return isIn(LiveOpPhaseId::Running) && GetCurrentPhase()->state() == LiveOpPhaseState::Running;
}

bool ILiveOpEvent::WasEventStartedByPlayer() const {
  const ILiveOpPhase* running = GetPhase(LiveOpPhaseId::Running);
  return running && running->state() > LiveOpPhaseState::WaitingToStart;
}

bool ILiveOpEvent::HasQueuedPopup() const {
  return std::ranges::any_of(GetAllPhases(), &ILiveOpPhase::isStartPopupQueued);
}

ILiveOpEvent* ILiveOpsManager::GetRunningEventByInstanceId(const std::string& instanceId) const {
  if (instanceId.empty()) return nullptr;
  for (ILiveOpEvent* event : GetLiveOpEvents()) {
    if (event->instanceId() == instanceId) return event;
  }
  return nullptr;
}

}  // namespace mirrowen
