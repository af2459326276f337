/*
 * Opens the global variables context for the length of the meta game. Whenever a variable's
 * modifiers change, it has the stat timers verified first and then every condition evaluated,
 * whichever variable it was.
 */
#include "meta/IdentifiedVariablesManager.h"

#include "content/framework/IdentifiedVariablesContext.h"
#include "economy/TimersManager.h"
#include "foundation/Injection.h"
#include "state/conditions/ConditionUpdater.h"

namespace mirrowen {

void IdentifiedVariablesManager::Initialize() {
  auto& variables = IdentifiedVariablesContext::InitializeGlobalContext();
  variables.onIdentifiedVariableModifiersChanged.add(*this, [](VeskVariableIdentifier*) {
    Injection::Need<TimersManager>().VerifyStatTimers();
    Injection::Need<ConditionUpdater>().EvaluateAll();
  });
}

void IdentifiedVariablesManager::Destroy() { IdentifiedVariablesContext::DisposeGlobalContext(); }

}  // namespace mirrowen
