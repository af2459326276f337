/*
 * Turns the system's clocks and time zone into the engine's ticks of 100 nanoseconds.
 */
#include "engine/Clock.h"

#include <chrono>
#include <ctime>

namespace engine {

using Ticks = std::chrono::duration<int64_t, std::ratio<1, TimeSpan::TicksPerSecond>>;

DateTime DeviceClock::utcNow() const {
  const auto sinceEpoch = std::chrono::system_clock::now().time_since_epoch();
  return DateTime::fromUnixSeconds(0) + TimeSpan(std::chrono::duration_cast<Ticks>(sinceEpoch).count());
}

TimeSpan DeviceClock::steadyNow() const {
  // The steady clock of the standard library stands still while the device sleeps.
  timespec time{};
  // Counts on through sleep, and setting the date doesn't move it.
  clock_gettime(CLOCK_BOOTTIME, &time);
  return TimeSpan(time.tv_sec * TimeSpan::TicksPerSecond + time.tv_nsec / 100);
}

TimeSpan DeviceClock::localOffset(DateTime utc) const {
  // The offset is looked up for the given moment, not for now, since summer time may differ
  // between them.
  const time_t seconds = utc.unixSeconds();
  tm local{};
  localtime_r(&seconds, &local);
  return TimeSpan(local.tm_gmtoff * TimeSpan::TicksPerSecond);
}

}  // namespace engine
