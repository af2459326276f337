#pragma once

#include <cstdint>
#include <string>

#include "engine/Time.h"
#include "foundation/Engine.h"

namespace mirrowen {

class TestStateDto;

// What the rest of the game asks about the player. Found in the shell's context.
class IPlayerModel {
 public:
  // The first level is 1.
  virtual int32_t CurrentPlayerLevel() const = 0;
  // Where the player stands in the story, as "3.Intro" or "3.5"; empty before it begins.
  virtual std::string CurrentStoryAddress() const = 0;

  // Until the player has seen the town, and in the very first session.
  virtual bool IsNewPlayer() const = 0;
  virtual std::string InstallVersion() const = 0;
  virtual DateTime InstallTime() const = 0;
  virtual bool HasSeenEndOfContent() const = 0;

  // Fills the gaps of a text that ask for what the player has typed, such as "[DOGNAME]".
  virtual std::string ApplyStringReplacements(std::string text) const = 0;

  // The player's state in an A/B test that runs, or in a past one; null when there never was any.
  virtual const TestStateDto* GetTestState(const std::string& testId) const = 0;
  virtual const TestStateDto* GetPastTestState(const std::string& testId) const = 0;

  // The daily cycle in which the streak of daily quests began, and how many quests are done in this one.
  virtual int32_t DailyQuestStreakStartDay() const = 0;
  virtual int32_t DailyQuestsCompletedToday() const = 0;

 protected:
  ~IPlayerModel() = default;
};

}  // namespace mirrowen
