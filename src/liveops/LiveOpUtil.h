#pragma once

#include "engine/Time.h"
#include "foundation/Engine.h"

namespace mirrowen {

class LiveOpRepeatingSchedule;

// What time it is for live events.
class LiveOpUtil {
 public:
  // True for the server's time that is at most some minutes old: only then does an event start or end for
  // good. Else the best guess there is, and the server is asked again.
  static bool GetCurrentTime(DateTime& time);
  static DateTime now();

  // One of the times for which a repeating schedule starts its event, counted from 0.
  struct Iteration {
    int32_t index = 0;
    DateTime start;
  };
  // The one that runs then, or else whichever starts nearest to it.
  static Iteration FindClosestScheduleIteration(const LiveOpRepeatingSchedule& schedule, DateTime time);
  // The last one for an index that doesn't come any more.
  static Iteration FindScheduleIteration(const LiveOpRepeatingSchedule& schedule, int32_t index);
};

}  // namespace mirrowen
