#include "meta/IdentifiedVariablesManager.h"

#include "content/framework/IdentifiedVariablesContext.h"
#include "foundation/Injection.h"
#include "state/conditions/ConditionUpdater.h"

namespace mirrowen {

void IdentifiedVariablesManager::Initialize() {
  auto& variables = IdentifiedVariablesContext::InitializeGlobalContext();
  variables.OnIdentifiedVariableModifiersChanged.add(*this, [](VeskVariableIdentifier*) {
    if (auto* conditions = Injection::Get<ConditionUpdater>(InjectionContext::Meta))
      conditions->EvaluateAll();
  });
}

void IdentifiedVariablesManager::UnsubscribeFromEvents() {
  if (auto* variables = IdentifiedVariablesContext::GlobalContext()) {
    variables->OnIdentifiedVariableModifiersChanged.remove(*this);
  }
}

void IdentifiedVariablesManager::Destroy() { IdentifiedVariablesContext::DisposeGlobalContext(); }

}  // namespace mirrowen
