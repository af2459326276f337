#pragma once

#include <map>

#include "save/KeptSubModel.h"
#include "save/records/player/PlayerModelDto.h"
#include "save/records/player/TutorialAndABTestRecords.h"

namespace mirrowen {

// Which variant of which A/B test the player is in, and has ever been in. A test has at most one active
// state. What was read once stays in the history, also when another save is loaded.
class ABTestModel final : public KeptSubModel<&PlayerModelDto::m_abTest> {
 public:
  const std::vector<Ref<TestStateDto>>& GetAllTestStates() const { return saved().m_activeStates; }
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

  std::map<std::string, Ref<TestStateDto>> m_pastTestLookup;
};

}  // namespace mirrowen
