/*
 * Turns times into numbered cycles of a schedule, and numbers back into times. Both directions
 * count from firstDay, moved by the schedule's own offset and by the zone from GetLocalTimeOffset,
 * and they must use the same three to agree. The public counts differ in how old the server's time
 * may be, while the functions for the next start fall back on the device's clock. A schedule that
 * is null or not refreshed by time has no settings, and each function has its own answer for that.
 */
#include "state/DailyUtil.h"

#include <cmath>

#include "content/data/currency/DailyScheduleDatabase.h"
#include "engine/Math.h"
#include "state/TimeUtil.h"

namespace mirrowen {

// Cycle 0 starts here. Another date would renumber the cycles, and counts already in saves would
// no longer match.
static const DateTime firstDay(2020, 1, 1);

// Null for a schedule without cycles.
static const DailyScheduleRefreshSettings* settingsOf(const DailyScheduleDefinition* schedule) {
  return schedule && schedule->m_refreshType == RefreshType::Time
             ? schedule->m_dailyScheduleRefreshSetting.get()
             : nullptr;
}

static std::optional<DateTime> validServerTime() {
  return TimeUtil::freshServerTime(TimeSpan::fromMinutes(15));
}

bool DailyUtil::HasValidServerTime() { return validServerTime().has_value(); }

// An offset of more than three quarters of a cycle is brought within half a cycle: it would move them by
// whole ones.
TimeSpan DailyUtil::GetLocalTimeOffset(const DailyScheduleDefinition* schedule) {
  // With cycles of 12 hours, a player 10 hours ahead of UTC is 0.83 cycles ahead, which becomes
  // -0.17, so -2 hours. With cycles of a day, even 14 hours are just 0.58 and stay as they are.
  const auto* settings = settingsOf(schedule);
  if (!settings) return TimeSpan();
  const double cycle = settings->m_cycleTime.totalSeconds();
  float cycles = float(TimeUtil::localOffset().totalSeconds() / cycle);
  if (std::abs(cycles) > 0.75f) cycles = cycles + 0.5f - std::floor(cycles + 0.5f) - 0.5f;
  return TimeSpan::fromSeconds(roundToInt(float(cycle * cycles)));
}

int32_t DailyUtil::CalculateCyclesSince(const DailyScheduleDefinition* schedule,
                                        DateTime origin,
                                        DateTime now,
                                        TimeSpan zone) {
  // With cycles of a day, no offset and a zone of +2 hours, 22:30 UTC on 2 January 2020 is 48.5
  // hours after the origin, so cycle 2. Rounding down makes times before the origin negative
  // instead of part of cycle 0. The cycle's length is a divisor and must not be zero.
  const auto* settings = settingsOf(schedule);
  if (!settings) return -1;
  const TimeSpan since = now + zone - (origin + settings->m_offsetTime);
  // In single precision, like all the counts in players' saves.
  return roundToInt(std::floor(float(since.totalSeconds() / settings->m_cycleTime.totalSeconds())));
}

static int32_t cyclesAt(const DailyScheduleDefinition* schedule, std::optional<DateTime> now) {
  // Checked before the time, so that a schedule without cycles gives 0 even while the server's
  // time is unknown.
  if (!settingsOf(schedule)) return 0;
  const TimeSpan zone = DailyUtil::GetLocalTimeOffset(schedule);
  return now ? DailyUtil::CalculateCyclesSince(schedule, firstDay, *now, zone) : -1;
}

int32_t DailyUtil::CalculateCyclesSinceOrigin(const DailyScheduleDefinition* schedule) {
  return cyclesAt(schedule, validServerTime());
}

int32_t DailyUtil::CalculateCyclesForPrices(const DailyScheduleDefinition* schedule) {
  // Any age will do, but the time must have been synced in this session; until then this too gives
  // -1.
  return cyclesAt(schedule, TimeUtil::freshServerTime(TimeSpan::max()));
}

bool DailyUtil::HasBegunSince(int32_t recorded, int32_t today) {
  // With 100 on record, 101 and 98 count as new days, 100 and 99 do not. An unknown today of -1
  // never does, while a record of -1 gives way to day 0.
  return today > recorded || (today >= 0 && today < recorded - 1);
}

DateTime DailyUtil::GetTimeForCycles(const DailyScheduleDefinition* schedule,
                                     int32_t cycles,
                                     DateTime origin,
                                     TimeSpan zone) {
  const auto* settings = settingsOf(schedule);
  if (!settings) return DateTime();
  const float seconds = float(cycles) * float(settings->m_cycleTime.totalSeconds());
  // Undoes CalculateCyclesSince: what was added there, the zone, is taken off here to get back to
  // UTC.
  return origin + settings->m_offsetTime + TimeSpan::fromSeconds(std::nearbyint(seconds)) - zone;
}

DateTime DailyUtil::GetTimeForCycles(const DailyScheduleDefinition* schedule, int32_t cycles) {
  return GetTimeForCycles(schedule, cycles, firstDay, GetLocalTimeOffset(schedule));
}

static DateTime nextCycleAfter(const DailyScheduleDefinition* schedule, DateTime now) {
  const TimeSpan zone = DailyUtil::GetLocalTimeOffset(schedule);
  // Without cycles the count is -1, so this asks for cycle 0 and still gets the empty DateTime.
  return DailyUtil::GetTimeForCycles(schedule,
                                     DailyUtil::CalculateCyclesSince(schedule, firstDay, now, zone) + 1);
}

DateTime DailyUtil::GetNextCycleStartTime(const DailyScheduleDefinition* schedule) {
  return nextCycleAfter(schedule, validServerTime().value_or(TimeUtil::deviceTime()));
}

bool DailyUtil::GetTimeUntilNextCycle(const DailyScheduleDefinition* schedule, TimeSpan& remaining) {
  const auto serverTime = validServerTime();
  // One `now` serves for finding the next start and for the subtraction, so the server's and the
  // device's clock are never mixed in one result.
  const DateTime now = serverTime.value_or(TimeUtil::deviceTime());
  remaining = nextCycleAfter(schedule, now) - now;
  return serverTime.has_value();
}

}  // namespace mirrowen
