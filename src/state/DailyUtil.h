#pragma once

#include <cstdint>

namespace mirrowen {

class DailyScheduleDefinition;

// Counts the days of daily quests, prices and limits. They begin at the player's midnight, or where the
// schedule in content moves it, and only the server's time counts: nobody gains a day by changing the
// device's clock.
class DailyUtil {
 public:
  // Since the start of 2020. -1 while the server's time is not known, 0 for a schedule without cycles.
  static int32_t CalculateCyclesSinceOrigin(const DailyScheduleDefinition* schedule);
};

}  // namespace mirrowen
