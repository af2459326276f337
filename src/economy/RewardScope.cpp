/*
 * Counts the living scopes that prioritise: with two nested ones the count is 2, and ending the
 * inner one leaves 1, so the flag still holds.
 */
#include "economy/RewardScope.h"

namespace mirrowen {

static int32_t prioritising;

static bool prioritises(RewardScopeFlags flags) {
  return int32_t(flags) & int32_t(RewardScopeFlags::PrioritiseInItemQueue);
}

RewardScope::RewardScope(RewardScopeFlags flags) : m_flags(flags) { prioritising += prioritises(m_flags); }

RewardScope::~RewardScope() { prioritising -= prioritises(m_flags); }

RewardScopeFlags RewardScope::Flags() {
  return prioritising > 0 ? RewardScopeFlags::PrioritiseInItemQueue : RewardScopeFlags::None;
}

}  // namespace mirrowen
