#pragma once

#include <map>

#include "state/models/AbstractPersistentModel.h"

namespace mirrowen {

class PlayerModelDto;
class TestStateDto;

// Which variant of which A/B test the player is in, and has ever been in. A test has at most one active
// state.
class ABTestModel final : public AbstractPersistentSubModel<PlayerModelDto> {
 public:
  const std::vector<Ref<TestStateDto>>& GetAllTestStates() const { return m_testStateList; }
  // Null where there is none.
  TestStateDto* GetTestState(const std::string& testId) const;
  // The newest one known, active or past.
  TestStateDto* GetPastTestState(const std::string& testId) const;

  // What has no test, no variant, or a test that is active already, is refused with an error.
  void AddTestState(const Ref<TestStateDto>& state);
  void RemoveTestState(const TestStateDto& state);
  // In place of the state that its test has.
  void UpdateState(const Ref<TestStateDto>& state);

  void Reset() override;
  void SaveToDto(PlayerModelDto& dto) override;
  void LoadFromDto(const PlayerModelDto& dto) override;

 private:
  void remember(const Ref<TestStateDto>& state);

  std::vector<Ref<TestStateDto>> m_testStateList;
  std::vector<Ref<TestStateDto>> m_testStateFullHistory;  // outlasts a reload of the save
  std::map<std::string, Ref<TestStateDto>> m_pastTestLookup;
};

}  // namespace mirrowen
