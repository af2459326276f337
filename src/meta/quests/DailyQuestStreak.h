#pragma once

#include <cstdint>

namespace mirrowen {

class DailyQuestMilestoneDefinition;

// The days in a row on which the player did enough of the day's quests, as his progress knows them. Gifts
// wait along the way. After the last one they begin anew, for as long as the streak lasts.
//
// Days are counted as in DailyUtil.
class DailyQuestStreak {
 public:
  bool HasCounted(int32_t day) const;
  // Up to that day, and with it once it counts.
  int32_t GetDays(int32_t today) const;

  // Null where the content has none.
  const DailyQuestMilestoneDefinition* GetNextMilestone() const;
  bool CanClaimNextMilestone(int32_t today) const;
  // On which day of the streak it waits, this time.
  int32_t GetDayOf(const DailyQuestMilestoneDefinition& milestone) const;
  // This time.
  bool HasClaimed(const DailyQuestMilestoneDefinition& milestone) const;
  bool HasClaimedToday() const;

  // A day was missed before that one.
  bool IsOver(int32_t today) const;
  // A new day: the streak ends when one was missed.
  void BeginDay(int32_t today);
  // The clock had run ahead, to that day. What it ended goes on.
  void ReturnTo(int32_t today, int32_t ahead);
  void CountDay(int32_t day);
  void SetNextMilestoneClaimed();
  // For analytics; the contexts are those of QuestEventContext, and "Failed".
  void Track(const char* context, int32_t day) const;

 private:
  int32_t daysOfRounds() const;
};

}  // namespace mirrowen
