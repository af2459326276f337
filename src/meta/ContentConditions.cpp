/*
 * Answers two kinds of conditions from the content: whether the player is at the end of it or has
 * seen that, and whether variables are modified. addContentConditions registers a function for
 * each kind with the resolver.
 */
#include "content/data/conditions/ContentConditions.h"

#include <algorithm>

#include "content/framework/IdentifiedVariablesContext.h"
#include "foundation/Injection.h"
#include "meta/story/EndOfContentManager.h"
#include "save/IPlayerModel.h"
#include "state/conditions/ConditionResolvers.h"
#include "state/conditions/DataConditionalResolver.h"

namespace mirrowen {

static bool resolveEndOfContent(const EndOfContentCondition& condition) {
  const IPlayerModel* player = Injection::Get<IPlayerModel>();
  // The flags are alternatives, and one that isn't set adds nothing.
  const bool holds = (condition.m_currentlyAtEndOfContent && EndOfContentManager::IsAtEndOfContent()) ||
                     (condition.m_currentlyAtEndOfContentDay && EndOfContentManager::IsAtEndOfContentDay()) ||
                     (condition.m_hasSeenEndOfContent && player && player->HasSeenEndOfContent());
  // Negation flips the whole result, so a condition with no flag set holds only if negated.
  return holds != condition.m_negateLogic;
}

static bool resolveVariables(const IdentifiedVariableCondition& condition) {
  const IdentifiedVariablesContext* context = IdentifiedVariablesContext::GlobalContext();
  // Without this check an empty list would hold, as all_of is true for no elements.
  if (condition.m_variableIdentifier.empty() || !context) return false;
  const bool modified = condition.m_logic == IdentifiedVariableConditionLogic::IsModified;
  return std::ranges::all_of(condition.m_variableIdentifier, [&](const auto& variable) {
    // All variables must agree: if one of two is modified, neither logic holds.
    return context->HasModifiersForVariable(variable.value()) == modified;
  });
}

void addContentConditions(DataConditionalResolver& resolver) {
  resolver.AddResolver<EndOfContentCondition>(resolveEndOfContent);
  resolver.AddResolver<IdentifiedVariableCondition>(resolveVariables);
}

}  // namespace mirrowen
