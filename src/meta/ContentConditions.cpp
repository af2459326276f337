#include "content/data/conditions/ContentConditions.h"

#include <algorithm>

#include "analytics/IABTestManager.h"
#include "content/framework/IdentifiedVariablesContext.h"
#include "engine/Unicode.h"
#include "foundation/Injection.h"
#include "foundation/MoravelStringUtil.h"
#include "meta/story/EndOfContentManager.h"
#include "save/IPlayerModel.h"
#include "save/records/player/TutorialAndABTestRecords.h"
#include "state/conditions/ConditionResolvers.h"
#include "state/conditions/DataConditionalResolver.h"

namespace mirrowen {

static const TestStateDto* findTestState(const std::string& testId) {
  const IABTestManager* manager = Injection::Get<IABTestManager>();
  if (const TestStateDto* state = manager ? manager->GetTestState(testId) : nullptr) return state;
  const IPlayerModel& player = Injection::Need<IPlayerModel>();
  const TestStateDto* state = player.GetTestState(testId);
  return state ? state : player.GetPastTestState(testId);
}

static bool resolveABTest(const ABTestCondition& condition) {
  if (MoravelStringUtil::IsBlank(condition.m_abTestId)) return false;
  const TestStateDto* state = findTestState(condition.m_abTestId);
  const bool isSameVariant = state && lowerCase(state->m_variantId) == lowerCase(condition.m_abTestVariantId);
  const bool isAnyVariant = MoravelStringUtil::IsBlank(condition.m_abTestVariantId);
  switch (condition.m_logic) {
    // An assignment that is still pending does not count here, and only for its own variant below.
    case ABTestConditionLogic::NeverBeenAssignedTo:
      return !state || state->m_pending || !(isAnyVariant || isSameVariant);
    case ABTestConditionLogic::BeenAssignedTo:
      return state && (isAnyVariant ? !state->m_pending : isSameVariant);
  }
  return false;
}

static bool resolveEndOfContent(const EndOfContentCondition& condition) {
  const IPlayerModel* player = Injection::Get<IPlayerModel>();
  const bool holds = (condition.m_currentlyAtEndOfContent && EndOfContentManager::IsAtEndOfContent()) ||
                     (condition.m_currentlyAtEndOfContentDay && EndOfContentManager::IsAtEndOfContentDay()) ||
                     (condition.m_hasSeenEndOfContent && player && player->HasSeenEndOfContent());
  return holds != condition.m_negateLogic;
}

static bool resolveVariables(const IdentifiedVariableCondition& condition) {
  const IdentifiedVariablesContext* context = IdentifiedVariablesContext::GlobalContext();
  if (condition.m_variableIdentifier.empty() || !context) return false;
  const bool modified = condition.m_logic == IdentifiedVariableConditionLogic::IsModified;
  return std::ranges::all_of(condition.m_variableIdentifier, [&](const auto& variable) {
    return context->HasModifiersForVariable(variable.value()) == modified;
  });
}

void addContentConditions(DataConditionalResolver& resolver) {
  resolver.AddResolver<ABTestCondition>(resolveABTest);
  resolver.AddResolver<EndOfContentCondition>(resolveEndOfContent);
  resolver.AddResolver<IdentifiedVariableCondition>(resolveVariables);
}

}  // namespace mirrowen
