/*
 * Tells what time live events go by, and turns a moment or a number into one start of a repeating
 * schedule, which lies a whole number of intervals after the schedule's start date.
 */
#include "liveops/LiveOpUtil.h"

#include <algorithm>
#include <cmath>

#include "content/data/liveops/LiveOpSchedules.h"
#include "state/TimeUtil.h"

namespace mirrowen {

bool LiveOpUtil::GetCurrentTime(DateTime& time) {
  const auto trusted = TimeUtil::freshServerTime(TimeSpan::fromMinutes(5));
  time = trusted ? *trusted : TimeUtil::now();
  return trusted.has_value();
}

DateTime LiveOpUtil::now() {
  DateTime time;
  GetCurrentTime(time);
  return time;
}

static LiveOpUtil::Iteration iterationOf(const LiveOpRepeatingSchedule& schedule, int32_t index) {
  return {index,
          schedule.m_startDate + TimeSpan::fromSeconds(schedule.m_repeatInterval.totalSeconds() * index)};
}

LiveOpUtil::Iteration LiveOpUtil::FindClosestScheduleIteration(const LiveOpRepeatingSchedule& schedule,
                                                               DateTime time) {
  // Also keeps an interval of zero out of the division below.
  if (time < schedule.m_startDate || schedule.m_repeatInterval <= TimeSpan()) return iterationOf(schedule, 0);
  time = std::min(time, schedule.m_endDate);
  const float passed =
      float((time - schedule.m_startDate).totalSeconds()) / float(schedule.m_repeatInterval.totalSeconds());
  const Iteration before = iterationOf(schedule, int32_t(std::floor(passed)));
  const Iteration nearest = iterationOf(schedule, int32_t(std::nearbyint(passed)));
  // With an event of 3 days every 7, day 30 gives 4.29 and number 4 still runs; day 33 gives 4.71,
  // number 4 is over, and number 5 is the nearest.
  const bool isRunning = time < before.start + schedule.GetEventDurationTime();
  const Iteration chosen = isRunning ? before : nearest;
  // Rounding up can go past the end date: if that lies 4.8 intervals in, number 5 would start too
  // late and 4 is taken.
  return chosen.index > 0 && chosen.start > schedule.m_endDate ? iterationOf(schedule, chosen.index - 1)
                                                               : chosen;
}

LiveOpUtil::Iteration LiveOpUtil::FindScheduleIteration(const LiveOpRepeatingSchedule& schedule,
                                                        int32_t index) {
  const Iteration wanted = iterationOf(schedule, index);
  return wanted.start > schedule.m_endDate ? FindClosestScheduleIteration(schedule, schedule.m_endDate)
                                           : wanted;
}

}  // namespace mirrowen
