#pragma once

#include "foundation/ExecutionQueue.h"

namespace mirrowen {

// What a phase shows, one thing after the other: one runs, and at most one waits.
class LiveOpPhaseActionControl final : public Object {
 public:
  bool HasPendingAction() const { return bool(m_pending); }
  bool HasCurrentAction() const { return bool(m_current); }
  bool HasAnyAction() const { return m_pending || m_current; }

  // In place of one that waits already; refused while one runs and one waits.
  void SetPendingAction(const Ref<AbstractQueueItem>& action);
  // Starts what waits, unless something runs.
  void ProcessAction();
  // Ends what runs and forgets what waits.
  void Cancel();

 private:
  Ref<AbstractQueueItem> m_current, m_pending;
};

}  // namespace mirrowen
