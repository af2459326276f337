/*
 * Lets a state of a machine work through its tasks: full ones are enabled and disabled with it,
 * and each frame ends by asking whether the state is done. Tasks are held weakly; one that is gone
 * casts to null and is skipped.
 */
#include "foundation/ModuleState.h"

namespace mirrowen {

bool AbstractModuleState::AddTask(IModuleTask& task) {
  // Nested states get the offer even if this one refuses the task, and their answers don't count.
  if (m_nestedFsm) {
    for (const auto& state : m_nestedFsm->GetAllStates()) {
      if (auto* moduleState = dynamic_cast<AbstractModuleState*>(state.get())) moduleState->AddTask(task);
    }
  }
  if (!takeTask(task)) return false;
  if (dynamic_cast<IStateTask<>*>(&task) || dynamic_cast<IStateUpdateTask<>*>(&task)) {
    m_stateTasks.push_back(&task);
  }
  return true;
}

void AbstractModuleState::OnEnable() {
  // Reset on each entry, so that a state entered again runs its Execute calls anew.
  m_isNestedFsmComplete = false;
  m_isFirstFrame = true;
  for (const Weak<IModuleTask>& task : m_stateTasks) {
    if (auto* const full = dynamic_cast<IFullStateTask<>*>(task.get())) full->Enable();
  }
  AbstractNestedFsmState::OnEnable();
}

void AbstractModuleState::OnDisable() {
  for (const Weak<IModuleTask>& task : m_stateTasks) {
    if (auto* const full = dynamic_cast<IFullStateTask<>*>(task.get())) full->Disable();
  }
  AbstractNestedFsmState::OnDisable();
}

void AbstractModuleState::updateStateTasks() {
  m_hasRunningTasks = false;
  for (const Weak<IModuleTask>& task : m_stateTasks) {
    auto* const updated = dynamic_cast<IStateUpdateTask<>*>(task.get());
    if (!updated) continue;
    auto* const full = dynamic_cast<IFullStateTask<>*>(task.get());
    // Where updates() is true, updateTasks() has made this call already in the same frame.
    if (!updates(*task) && !(full && full->isCompleted())) updated->Update();
    // The task may have gone during its own Update, which would leave `full` dangling, so `task`
    // is asked first.
    if (task && full && !full->isCompleted()) m_hasRunningTasks = true;
  }
}

void AbstractModuleState::OnUpdate() {
  if (std::exchange(m_isFirstFrame, false)) {
    for (const Weak<IModuleTask>& task : m_stateTasks) {
      if (auto* const once = dynamic_cast<IStateTask<>*>(task.get())) once->Execute();
    }
  }
  updateTasks();
  updateStateTasks();
  AbstractNestedFsmState::OnUpdate();
  if (VerifyStateCompletion()) EndState();
}

}  // namespace mirrowen
