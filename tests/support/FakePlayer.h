#pragma once

#include "save/IPlayerModel.h"

namespace mirrowen {

// A player of whom nothing is known but what a test says.
class FakePlayer : public Object, public IPlayerModel {
 public:
  int32_t CurrentPlayerLevel() const override { return level; }
  std::string CurrentStoryAddress() const override { return storyAddress; }
  bool IsNewPlayer() const override { return isNew; }
  std::string InstallVersion() const override { return {}; }
  DateTime InstallTime() const override { return installTime; }
  bool HasSeenEndOfContent() const override { return hasSeenEndOfContent; }
  std::string ApplyStringReplacements(std::string text) const override { return text + words; }
  const TestStateDto* GetTestState(const std::string&) const override { return nullptr; }
  const TestStateDto* GetPastTestState(const std::string&) const override { return testState; }
  int32_t DailyQuestStreakStartDay() const override { return streakStartDay; }
  int32_t DailyQuestsCompletedToday() const override { return 0; }

  bool isNew = true;
  int32_t level = 1;
  std::string storyAddress;
  DateTime installTime;
  bool hasSeenEndOfContent = false;
  const TestStateDto* testState = nullptr;  // of any test, in the past
  int32_t streakStartDay = 0;
  // Stands behind every text that the player's own words are filled into.
  std::string words;
};

}  // namespace mirrowen
