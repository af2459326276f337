#include "save/player/ABTestModel.h"

#include <algorithm>

#include "foundation/Log.h"
#include "save/records/player/PlayerModelDto.h"
#include "save/records/player/TutorialAndABTestRecords.h"
#include "state/TimeUtil.h"

namespace mirrowen {

static bool isBlank(const std::string& text) { return text.find_first_not_of(" \t\r\n") == text.npos; }

static void stamp(TestStateDto& state) {
  if (state.m_timestamp == DateTime()) TimeUtil::GetCurrentTime(state.m_timestamp);
}

TestStateDto* ABTestModel::GetTestState(const std::string& testId) const {
  const auto found =
      std::ranges::find(m_testStateList, testId, [](const auto& state) { return state->m_testId; });
  return found == m_testStateList.end() ? nullptr : found->get();
}

TestStateDto* ABTestModel::GetPastTestState(const std::string& testId) const {
  const auto found = m_pastTestLookup.find(testId);
  return found == m_pastTestLookup.end() ? nullptr : found->second.get();
}

void ABTestModel::AddTestState(const Ref<TestStateDto>& state) {
  if (isBlank(state->m_testId)) return Log::Error("Trying to track Test State without a test Id");
  if (isBlank(state->m_variantId) && !state->m_pending) {
    return Log::Error("Trying to track Test State without a variant Id. Test id " + state->m_testId);
  }
  if (GetTestState(state->m_testId)) {
    return Log::Error("Test State already tracked. Test id " + state->m_testId);
  }
  stamp(*state);
  m_testStateList.push_back(state);
  m_pastTestLookup[state->m_testId] = state;
  remember(state);
  RegisterChange();
}

void ABTestModel::remember(const Ref<TestStateDto>& state) {
  const auto isKnown = [&](const Ref<TestStateDto>& known) { return known->Equals(*state); };
  if (std::ranges::none_of(m_testStateFullHistory, isKnown)) m_testStateFullHistory.push_back(state);
}

void ABTestModel::RemoveTestState(const TestStateDto& state) {
  const auto found = std::ranges::find_if(m_testStateList, [&](const auto& s) { return s->Equals(state); });
  if (found != m_testStateList.end()) m_testStateList.erase(found);
  RegisterChange();
}

void ABTestModel::UpdateState(const Ref<TestStateDto>& state) {
  const Ref<TestStateDto> active(GetTestState(state->m_testId));
  if (active != state) {
    if (active) RemoveTestState(*active);
    AddTestState(state);
  }
  RegisterChange();
}

void ABTestModel::Reset() {
  m_testStateList.clear();
  m_pastTestLookup.clear();
}

void ABTestModel::SaveToDto(PlayerModelDto& dto) {
  std::ranges::stable_sort(
      m_testStateFullHistory, std::greater(), [](const auto& state) { return state->m_timestamp; });
  dto.m_abTest = make<ABTestModelDto>();
  dto.m_abTest->m_activeStates = m_testStateList;
  dto.m_abTest->m_pastStates = m_testStateFullHistory;
}

void ABTestModel::LoadFromDto(const PlayerModelDto& dto) {
  Reset();
  if (!dto.m_abTest) return;
  for (const Ref<TestStateDto>& state : dto.m_abTest->m_activeStates) {
    if (!state) continue;
    m_testStateList.push_back(state);
    stamp(*state);
    if (!isBlank(state->m_testId) && m_pastTestLookup.emplace(state->m_testId, state).second) remember(state);
  }
  for (const Ref<TestStateDto>& state : dto.m_abTest->m_pastStates) {
    if (!state || isBlank(state->m_testId)) continue;
    Ref<TestStateDto>& newest = m_pastTestLookup[state->m_testId];
    if (!newest || state->m_timestamp > newest->m_timestamp) newest = state;
    remember(state);
  }
}

}  // namespace mirrowen
