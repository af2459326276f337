#pragma once

#include <cstdint>

#include "engine/Time.h"
#include "foundation/Engine.h"

namespace mirrowen {

class DailyScheduleDefinition;

// Counts the days of daily quests, prices and limits. They begin at the player's midnight, or where the
// schedule in content moves it, and only the server's time counts: nobody gains a day by changing the
// device's clock.
class DailyUtil {
 public:
  // Since the start of 2020. -1 while the server's time is not known, 0 for a schedule without cycles.
  static int32_t CalculateCyclesSinceOrigin(const DailyScheduleDefinition* schedule);
  // The same for prices, which fall at midnight also without a connection: the server's time counts on, by a
  // clock that nobody can set.
  static int32_t CalculateCyclesForPrices(const DailyScheduleDefinition* schedule);
  // Whether a new day has begun since one on record. Who travels west may come back to the day before, but
  // one that lies further ahead was noted by a clock that was wrong, and nobody waits for that day to come.
  static bool HasBegunSince(int32_t recorded, int32_t today);
  // True for what the server says, false for a guess by the device's clock while it is not known.
  static bool GetTimeUntilNextCycle(const DailyScheduleDefinition* schedule, TimeSpan& remaining);

  // When the next cycle begins, in UTC; by the device's clock while the server's time is not known. The first
  // date there is for a schedule without cycles.
  static DateTime GetNextCycleStartTime(const DailyScheduleDefinition* schedule);
  // When one of the cycles since the start of 2020 begins.
  static DateTime GetTimeForCycles(const DailyScheduleDefinition* schedule, int32_t cycles);

  // The same with a beginning, a time and a time zone of the caller's. -1 for a schedule without cycles.
  static int32_t CalculateCyclesSince(const DailyScheduleDefinition* schedule,
                                      DateTime origin,
                                      DateTime now,
                                      TimeSpan zone);
  // When a cycle begins, in UTC; the first date there is for a schedule without cycles.
  static DateTime GetTimeForCycles(const DailyScheduleDefinition* schedule,
                                   int32_t cycles,
                                   DateTime origin,
                                   TimeSpan zone);
  // How far the cycles are moved to begin at the player's midnight.
  static TimeSpan GetLocalTimeOffset(const DailyScheduleDefinition* schedule);

  // Whether the time was learned lately enough to count days by it.
  static bool HasValidServerTime();
};

}  // namespace mirrowen
