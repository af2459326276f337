/*
 * Answers questions about an event and its phases from their virtual getters, opens what a tap
 * should lead to, and finds an event by its run. Nothing is stored, so each call looks at the
 * phases anew.
 */
#include "liveops/ILiveOpEvent.h"

#include <algorithm>

#include "board/BoardEvents.h"
#include "board/managers/IBoardOwner.h"
#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/liveops/LiveOpEventDefinition.h"
#include "content/data/liveops/LiveOpIdentifiers.h"
#include "engine/EnumNames.h"
#include "foundation/MetaBus.h"
#include "liveops/ILiveOpsManager.h"

namespace mirrowen {

std::string ILiveOpPhase::toldName() const { return std::string(enumName<LiveOpPhaseId>(int32_t(toldId()))); }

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

// Relies on the order of LiveOpPhaseState: what comes after WaitingToStart counts as started. The
// running phase is looked up by id, so it needn't be the current one.
bool ILiveOpEvent::WasEventStartedByPlayer() const {
  const ILiveOpPhase* running = GetPhase(LiveOpPhaseId::Running);
  return running && running->state() > LiveOpPhaseState::WaitingToStart;
}

bool ILiveOpEvent::HasQueuedPopup() const {
  return std::ranges::any_of(GetAllPhases(), &ILiveOpPhase::isStartPopupQueued);
}

// Needs a current phase. A running event whose board has no screen of its own falls through to the
// popup, and without a popup nothing happens.
void ILiveOpEvent::Open() const {
  ILiveOpPhase& phase = *GetCurrentPhase();
  const BoardDefinition* content = board() ? board()->definition() : nullptr;
  if (phase.phaseId() == LiveOpPhaseId::Running && content && content->m_gamplayScreen) {
    tellMeta(GameEvents::RequestPlayCore(board()->boardId()));
  } else if (!phase.phasePopup().empty()) {
    phase.ShowPhasePopup();
  }
}

ILiveOpEvent* ILiveOpsManager::GetRunningEventByInstanceId(const std::string& instanceId) const {
  // Keeps an empty id from matching an event whose own id is empty.
  if (instanceId.empty()) return nullptr;
  for (ILiveOpEvent* event : GetLiveOpEvents()) {
    if (event->instanceId() == instanceId) return event;
  }
  return nullptr;
}

}  // namespace mirrowen
