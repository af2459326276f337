/*
 * Keeps the modifier lists in force and answers which modifiers apply to a variable. Registering
 * and removing both run through one function, which changes the shared list first and tells
 * listeners afterwards. Queries walk that list from front to back, so the order of registration is
 * the order of application.
 */
#include "content/framework/IdentifiedVariablesContext.h"

#include <algorithm>

#include "content/framework/Fields.h"
#include "foundation/CollectionUtil.h"

namespace mirrowen {

MIRROWEN_NO_TABLE(IIdentifiedVariableModifiersList)

static Ref<IdentifiedVariablesContext> globalContext;

IdentifiedVariablesContext* IdentifiedVariablesContext::GlobalContext() { return globalContext.get(); }

IdentifiedVariablesContext& IdentifiedVariablesContext::InitializeGlobalContext() {
  // A second call puts an empty context in place of the old one, so lists registered there no
  // longer count for global reads.
  globalContext = make<IdentifiedVariablesContext>();
  return *globalContext;
}

void IdentifiedVariablesContext::DisposeGlobalContext() { globalContext.reset(); }

void IdentifiedVariablesContext::change(const std::vector<Ref<IIdentifiedVariableModifiersList>>& lists,
                                        bool isRegistered) {
  std::vector<VeskVariableIdentifier*> changed;
  for (const auto& list : lists) {
    const auto at = std::find(m_allModifiers.begin(), m_allModifiers.end(), list);
    // A list named twice in one call is passed over the second time, because the search sees the
    // change just made.
    if (!list || (at != m_allModifiers.end()) == isRegistered) continue;
    if (isRegistered) {
      m_allModifiers.push_back(list);
    } else {
      m_allModifiers.erase(at);
    }
    VeskVariableIdentifier* identifier = list->VariableId();
    if (!contains(changed, identifier)) changed.push_back(identifier);
  }
  // Raised after the whole batch, so a listener that reads a variable gets its final modifiers.
  for (VeskVariableIdentifier* identifier : changed) onIdentifiedVariableModifiersChanged.raise(identifier);
}

std::vector<const IVariableModifier*> IdentifiedVariablesContext::GetModifiersForVariable(
    const VeskVariableIdentifier* identifier) const {
  std::vector<const IVariableModifier*> modifiers;
  if (!identifier) return modifiers;
  for (const auto& list : m_allModifiers) {
    if (list->VariableId() != identifier) continue;
    const auto own = list->Modifiers();
    modifiers.insert(modifiers.end(), own.begin(), own.end());
  }
  return modifiers;
}

bool IdentifiedVariablesContext::HasModifiersForVariable(const VeskVariableIdentifier* identifier) const {
  return !GetModifiersForVariable(identifier).empty();
}

}  // namespace mirrowen
