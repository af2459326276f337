/*
 * Keeps the active A/B test states along with a history of past ones. AddTestState() checks and
 * stamps a state, then puts it in three places: the active list, the lookup by test id and the
 * history. Removing a state touches the active list alone, so GetPastTestState() can still find
 * it. Reset() and LoadFromDto() carry the history across the base class's own call.
 */
#include "save/player/ABTestModel.h"

#include <algorithm>

#include "foundation/Log.h"
#include "foundation/MoravelStringUtil.h"
#include "state/TimeUtil.h"

namespace mirrowen {

// A default DateTime counts as no time. A time that is set stays, so loading doesn't make an old
// state look new.
static void stamp(TestStateDto& state) {
  if (state.m_timestamp == DateTime()) state.m_timestamp = TimeUtil::now();
}

TestStateDto* ABTestModel::GetTestState(const std::string& testId) const {
  const auto& states = GetAllTestStates();
  const auto found = std::ranges::find(states, testId, [](const auto& state) { return state->m_testId; });
  return found == states.end() ? nullptr : found->get();
}

TestStateDto* ABTestModel::GetPastTestState(const std::string& testId) const {
  const auto found = m_pastTestLookup.find(testId);
  return found == m_pastTestLookup.end() ? nullptr : found->second.get();
}

void ABTestModel::AddTestState(const Ref<TestStateDto>& state) {
  if (MoravelStringUtil::IsBlank(state->m_testId))
    return Log::Error("Trying to track Test State without a test Id");
  // A pending state may still lack its variant.
  if (MoravelStringUtil::IsBlank(state->m_variantId) && !state->m_pending) {
    return Log::Error("Trying to track Test State without a variant Id. Test id " + state->m_testId);
  }
  if (GetTestState(state->m_testId)) {
    return Log::Error("Test State already tracked. Test id " + state->m_testId);
  }
  stamp(*state);
  edit().m_activeStates.push_back(state);
  m_pastTestLookup[state->m_testId] = state;
  remember(state);
}

void ABTestModel::remember(const Ref<TestStateDto>& state) {
  const auto isKnown = [&](const Ref<TestStateDto>& known) { return known->Equals(*state); };
  if (std::ranges::none_of(saved().m_pastStates, isKnown)) m_record->m_pastStates.push_back(state);
}

void ABTestModel::RemoveTestState(const TestStateDto& state) {
  auto& states = edit().m_activeStates;
  const auto found = std::ranges::find_if(states, [&](const auto& s) { return s->Equals(state); });
  if (found != states.end()) states.erase(found);
}

void ABTestModel::UpdateState(const Ref<TestStateDto>& state) {
  const Ref<TestStateDto> active(GetTestState(state->m_testId));
  if (active != state) {
    // The old state has to go first, since AddTestState() refuses a test that is active.
    if (active) RemoveTestState(*active);
    AddTestState(state);
  }
  // Needed also when the active object itself is passed in after its fields were changed: nothing
  // above runs then.
  RegisterChange();
}

void ABTestModel::Reset() {
  auto history = saved().m_pastStates;
  KeptSubModel::Reset();
  history.swap(m_record->m_pastStates);
  m_pastTestLookup.clear();
}

void ABTestModel::SaveToDto(PlayerModelDto& dto) {
  // Newest first: times 3, 9, 5 are saved as 9, 5, 3. Equal times keep their order.
  std::ranges::stable_sort(
      m_record->m_pastStates, std::greater(), [](const auto& state) { return state->m_timestamp; });
  KeptSubModel::SaveToDto(dto);
}

void ABTestModel::LoadFromDto(const PlayerModelDto& dto) {
  auto history = saved().m_pastStates;
  KeptSubModel::LoadFromDto(dto);
  // After the swap the record holds the history known before, and the local variable that of the
  // loaded save, which the last loop merges in.
  history.swap(m_record->m_pastStates);
  m_pastTestLookup.clear();
  for (const Ref<TestStateDto>& state : saved().m_activeStates) {
    // Stamped before times are compared below, where a state without one could lose to an older
    // state of the history.
    stamp(*state);
    if (!MoravelStringUtil::IsBlank(state->m_testId) &&
        m_pastTestLookup.emplace(state->m_testId, state).second)
      remember(state);
  }
  for (const Ref<TestStateDto>& state : history) {
    if (MoravelStringUtil::IsBlank(state->m_testId)) continue;
    Ref<TestStateDto>& newest = m_pastTestLookup[state->m_testId];
    // Only a later time displaces an entry: if the active state has 5, a past one with 8 wins,
    // another with 5 doesn't.
    if (!newest || state->m_timestamp > newest->m_timestamp) newest = state;
    remember(state);
  }
}

}  // namespace mirrowen
