/*
 * Answers the content's conditions on A/B tests and player segments. addAnalyticsConditions
 * registers one function per condition type with the resolver, which calls it when such a
 * condition comes up. Both answer false when what they need is missing, whichever way the
 * condition is put.
 */
#include "analytics/ABTestManager.h"
#include "analytics/PlayerSegmentsManager.h"
#include "content/data/conditions/ContentConditions.h"
#include "content/data/conditions/PlayerConditions.h"
#include "engine/Unicode.h"
#include "foundation/Injection.h"
#include "foundation/MoravelStringUtil.h"
#include "save/IPlayerModel.h"
#include "save/records/player/TutorialAndABTestRecords.h"
#include "state/conditions/ConditionResolvers.h"
#include "state/conditions/DataConditionalResolver.h"

namespace mirrowen {

// Asks the manager first, then the player model for a current state and at last for a past one. So
// a test that has ended can still count as one the player was assigned to.
static const TestStateDto* findTestState(const std::string& testId) {
  const ABTestManager* manager = Injection::Get<ABTestManager>();
  if (const TestStateDto* state = manager ? manager->GetTestState(testId) : nullptr) return state;
  const IPlayerModel* player = Injection::Get<IPlayerModel>();
  if (!player) return nullptr;
  const TestStateDto* state = player->GetTestState(testId);
  return state ? state : player->GetPastTestState(testId);
}

static bool resolveABTest(const ABTestCondition& condition) {
  // Without a test id even NeverBeenAssignedTo is false.
  if (MoravelStringUtil::IsBlank(condition.m_abTestId)) return false;
  const TestStateDto* state = findTestState(condition.m_abTestId);
  const bool isSameVariant = state && lowerCase(state->m_variantId) == lowerCase(condition.m_abTestVariantId);
  // A blank variant in the condition stands for any variant.
  const bool isAnyVariant = MoravelStringUtil::IsBlank(condition.m_abTestVariantId);
  switch (condition.m_logic) {
    // An assignment that is still pending does not count here, and only for its own variant below.
    case ABTestConditionLogic::NeverBeenAssignedTo:
      // With "red" still pending, this is true for "red". Below, BeenAssignedTo is true for "red"
      // as well, but false for a blank variant.
      return !state || state->m_pending || !(isAnyVariant || isSameVariant);
    case ABTestConditionLogic::BeenAssignedTo:
      return state && (isAnyVariant ? !state->m_pending : isSameVariant);
  }
  return false;
}

static bool resolveSegment(const SegmentCondition& condition) {
  const auto* segments = Injection::Get<PlayerSegmentsManager>();
  const AbstractPlayerSegmentDefinition* segment = condition.m_segment.value();
  const auto isInSegment = segments && segment ? segments->IsInSegment(*segment) : std::nullopt;
  // Not knowing is no answer: UserIsNotAssigned is false too when the manager, the segment or its
  // result is missing.
  if (!isInSegment) return false;
  switch (condition.m_logic) {
    case SegmentConditionLogic::UserIsAssigned:
      return *isInSegment;
    case SegmentConditionLogic::UserIsNotAssigned:
      return !*isInSegment;
  }
  return false;
}

void addAnalyticsConditions(DataConditionalResolver& resolver) {
  resolver.AddResolver<ABTestCondition>(resolveABTest);
  resolver.AddResolver<SegmentCondition>(resolveSegment);
}

}  // namespace mirrowen
