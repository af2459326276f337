/*
 * Does the arithmetic for time spans and dates, both counted in 64-bit ticks. Results that would
 * overflow end at the nearest limit: spans at the ends of int64_t, dates through the DateTime
 * constructor, which clamps to the first and last date. Calendar dates are converted by way of
 * days since 1970, shifted by unixEpochTicks.
 */
#include "engine/Time.h"

#include <chrono>
#include <cmath>

namespace engine {

static constexpr int64_t unixEpochTicks = 719'162 * TimeSpan::TicksPerDay;

static int64_t saturatedSum(int64_t a, int64_t b) {
  int64_t sum;
  if (!__builtin_add_overflow(a, b, &sum)) return sum;
  // A sum overflows only when both have the same sign, so the sign of b tells the direction.
  return b > 0 ? INT64_MAX : INT64_MIN;
}

TimeSpan TimeSpan::fromSeconds(double seconds) {
  const double ticks = std::round(seconds * TicksPerSecond);
  // Not a number fails both comparisons below and would reach the cast, which is undefined for it.
  if (std::isnan(ticks)) return TimeSpan();
  // This is 2^63, the first double too large for int64_t; INT64_MAX itself has no exact double.
  if (ticks >= 9.2233720368547758e18) return max();
  if (ticks <= -9.2233720368547758e18) return min();
  return TimeSpan(int64_t(ticks));
}

TimeSpan operator+(TimeSpan a, TimeSpan b) { return TimeSpan(saturatedSum(a.m_ticks, b.m_ticks)); }

TimeSpan operator-(TimeSpan a, TimeSpan b) {
  int64_t difference;
  if (!__builtin_sub_overflow(a.m_ticks, b.m_ticks, &difference)) return TimeSpan(difference);
  return b.m_ticks < 0 ? TimeSpan::max() : TimeSpan::min();
}

TimeSpan roundUp(TimeSpan time, TimeSpan unit) {
  if (time <= TimeSpan()) return TimeSpan();
  // The unit must be above zero. With 61 s and a unit of 60 s, 1 s is over: 61 - 1 + 60 gives 120
  // s.
  const TimeSpan over(time.ticks() % unit.ticks());
  return over > TimeSpan() ? time - over + unit : time;
}

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second, DateTimeKind kind) {
  using namespace std::chrono;
  // A day past the end of its month runs on into the next: April 31 becomes May 1.
  const sys_days days = std::chrono::year(year) / month / day;
  const int64_t ticks = unixEpochTicks + days.time_since_epoch().count() * TimeSpan::TicksPerDay +
                        (int64_t(hour) * 3600 + minute * 60 + second) * TimeSpan::TicksPerSecond;
  *this = DateTime(ticks, kind);
}

DateTime DateTime::fromUnixSeconds(int64_t seconds) {
  // Keeps the multiplication below from overflowing; what still lies outside the dates is clamped
  // by the constructor.
  constexpr int64_t limit = MaxTicks / TimeSpan::TicksPerSecond;
  if (seconds > limit) return DateTime(MaxTicks, DateTimeKind::Utc);
  if (seconds < -limit) return DateTime(0, DateTimeKind::Utc);
  return DateTime(unixEpochTicks + seconds * TimeSpan::TicksPerSecond, DateTimeKind::Utc);
}

int64_t DateTime::unixSeconds() const {
  const int64_t ticks = m_ticks - unixEpochTicks;
  // Division cuts towards zero, so a negative remainder takes one off: a tick before 1970 gives 0
  // - 1 = -1.
  return ticks / TimeSpan::TicksPerSecond - (ticks % TimeSpan::TicksPerSecond < 0);
}

DateTime::Civil DateTime::civil() const {
  using namespace std::chrono;
  // Rounds down in the same way, so a tick before 1970 falls on 1969-12-31.
  const year_month_day date{sys_days(days(int((m_ticks - unixEpochTicks) / TimeSpan::TicksPerDay) -
                                          ((m_ticks - unixEpochTicks) % TimeSpan::TicksPerDay < 0)))};
  return {int(date.year()), int(unsigned(date.month())), int(unsigned(date.day()))};
}

DateTime operator+(DateTime date, TimeSpan span) {
  return DateTime(saturatedSum(date.m_ticks, span.ticks()), date.m_kind);
}

DateTime operator-(DateTime date, TimeSpan span) {
  // Subtracts as spans to saturate first; the constructor then clamps to a date.
  return DateTime((TimeSpan(date.m_ticks) - span).ticks(), date.m_kind);
}

}  // namespace engine
