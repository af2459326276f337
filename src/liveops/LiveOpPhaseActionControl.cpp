/*
 * Moves an action from the waiting place to the running one, which is emptied when the action
 * reports its end. That end starts nothing: what waits needs another ProcessAction.
 */
#include "liveops/LiveOpPhaseActionControl.h"

#include <utility>

#include "engine/TypeName.h"
#include "foundation/Log.h"

namespace mirrowen {

void LiveOpPhaseActionControl::SetPendingAction(const Ref<AbstractQueueItem>& action) {
  if (m_current && m_pending) {
    const auto nameOf = [](const AbstractQueueItem& item) { return typeName(typeid(item)); };
    Log::Error("LiveOpPhaseActionControl: Already has an action and a pending action. Current: " +
               nameOf(*m_current) + ", pending: " + nameOf(*m_pending) +
               ", trying to set: " + nameOf(*action) + ".");
    return;
  }
  m_pending = action;
}

void LiveOpPhaseActionControl::ProcessAction() {
  if (m_current || !m_pending) return;
  m_current = std::exchange(m_pending, nullptr);
  // Keeps the action alive through Start, even if it ends in there and m_current lets go of it.
  const Ref<AbstractQueueItem> action = m_current;
  action->onComplete.add(*this, [this](AbstractQueueItem& ended) {
    if (m_current == &ended) m_current.reset();
  });
  action->Start();
}

void LiveOpPhaseActionControl::Cancel() {
  m_pending.reset();
  // Emptied first, so an end reported during Cancel finds nothing to clear.
  const Ref<AbstractQueueItem> action = std::exchange(m_current, nullptr);
  if (!action) return;
  action->Cancel();
}

}  // namespace mirrowen
