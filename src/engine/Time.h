#pragma once

#include <compare>
#include <cstdint>

namespace engine {

// A length of time in ticks of 100 ns.
class TimeSpan {
 public:
  static constexpr int64_t TicksPerSecond = 10'000'000;
  static constexpr int64_t TicksPerMinute = 60 * TicksPerSecond;
  static constexpr int64_t TicksPerHour = 60 * TicksPerMinute;
  static constexpr int64_t TicksPerDay = 24 * TicksPerHour;

  constexpr TimeSpan() = default;
  constexpr explicit TimeSpan(int64_t ticks) : m_ticks(ticks) {}
  static constexpr TimeSpan max() { return TimeSpan(INT64_MAX); }
  static constexpr TimeSpan min() { return TimeSpan(INT64_MIN); }

  // Rounded to the tick and kept within what a TimeSpan can hold; not a number gives zero.
  static TimeSpan fromSeconds(double seconds);
  static TimeSpan fromMinutes(double minutes) { return fromSeconds(minutes * 60); }
  static TimeSpan fromHours(double hours) { return fromSeconds(hours * 3600); }
  static TimeSpan fromDays(double days) { return fromSeconds(days * 86400); }

  constexpr int64_t ticks() const { return m_ticks; }
  constexpr double totalSeconds() const { return double(m_ticks) / TicksPerSecond; }
  constexpr double totalHours() const { return double(m_ticks) / TicksPerHour; }
  constexpr double totalDays() const { return double(m_ticks) / TicksPerDay; }

  // The parts as a clock shows them; all negative for a negative span.
  constexpr int days() const { return int(m_ticks / TicksPerDay); }
  constexpr int hours() const { return int(m_ticks / TicksPerHour % 24); }
  constexpr int minutes() const { return int(m_ticks / TicksPerMinute % 60); }
  constexpr int seconds() const { return int(m_ticks / TicksPerSecond % 60); }

  // Sums saturate: no span from content can wrap around.
  friend TimeSpan operator+(TimeSpan a, TimeSpan b);
  friend TimeSpan operator-(TimeSpan a, TimeSpan b);
  friend constexpr auto operator<=>(TimeSpan, TimeSpan) = default;

 private:
  int64_t m_ticks = 0;
};

// To the next multiple of a unit. A time that is over rounds to none.
TimeSpan roundUp(TimeSpan time, TimeSpan unit);

enum class DateTimeKind : uint8_t { Unspecified, Utc, Local };

// A moment between the years 1 and 9999, in ticks since 0001-01-01 00:00, which knows whether its clock value
// is UTC or local. Comparing and subtracting look at the clock value alone.
class DateTime {
 public:
  static constexpr int64_t MaxTicks = 3'155'378'975'999'999'999;

  constexpr DateTime() = default;
  // Ticks out of range are brought to the nearest date.
  constexpr explicit DateTime(int64_t ticks, DateTimeKind kind = DateTimeKind::Unspecified)
      : m_ticks(ticks < 0          ? 0
                : ticks > MaxTicks ? MaxTicks
                                   : ticks),
        m_kind(kind) {}
  DateTime(int year,
           int month,
           int day,
           int hour = 0,
           int minute = 0,
           int second = 0,
           DateTimeKind kind = DateTimeKind::Utc);
  static constexpr DateTime min() { return DateTime(); }
  static constexpr DateTime max() { return DateTime(MaxTicks); }

  static DateTime fromUnixSeconds(int64_t seconds);
  int64_t unixSeconds() const;

  constexpr int64_t ticks() const { return m_ticks; }
  constexpr DateTimeKind kind() const { return m_kind; }
  constexpr DateTime withKind(DateTimeKind kind) const { return DateTime(m_ticks, kind); }

  struct Civil {
    int year, month, day;
  };
  Civil civil() const;
  constexpr TimeSpan timeOfDay() const { return TimeSpan(m_ticks % TimeSpan::TicksPerDay); }
  constexpr DateTime date() const { return DateTime(m_ticks - m_ticks % TimeSpan::TicksPerDay, m_kind); }

  // Sums stay within the first and the last date.
  friend DateTime operator+(DateTime date, TimeSpan span);
  friend DateTime operator-(DateTime date, TimeSpan span);
  friend constexpr TimeSpan operator-(DateTime a, DateTime b) { return TimeSpan(a.m_ticks - b.m_ticks); }
  friend constexpr bool operator==(DateTime a, DateTime b) { return a.m_ticks == b.m_ticks; }
  friend constexpr auto operator<=>(DateTime a, DateTime b) { return a.m_ticks <=> b.m_ticks; }

 private:
  int64_t m_ticks = 0;
  DateTimeKind m_kind = DateTimeKind::Unspecified;
};

}  // namespace engine
