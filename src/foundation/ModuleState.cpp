#include "foundation/ModuleState.h"

namespace mirrowen {

bool AbstractModuleState::AddTask(IModuleTask& task) {
  if (m_nestedFsm) {
    for (const auto& state : m_nestedFsm->GetAllStates()) {
      if (auto* moduleState = dynamic_cast<AbstractModuleState*>(state.get())) moduleState->AddTask(task);
    }
  }
  return takeTask(task);
}

void AbstractModuleState::OnEnable() {
  m_isNestedFsmComplete = false;
  AbstractNestedFsmState::OnEnable();
}

void AbstractModuleState::OnUpdate() {
  updateTasks();
  AbstractNestedFsmState::OnUpdate();
  if (VerifyStateCompletion()) EndState();
}

}  // namespace mirrowen
