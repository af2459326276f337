/*
 * Turns dates and spans into text and back. The writers share `clock`, which prints the part below
 * a day without a sign, so each caller adds its own day, sign or zone around it. The parsers run a
 * `Reader` over the text: it eats what it recognises from the front, and the first refusal ends
 * the parse. Results are built in locals and assigned on the last step, which is what leaves the
 * caller's value untouched on failure.
 */
#include "engine/TimeText.h"

#include <cstdio>
#include <cstdlib>

namespace engine {

// The parts of a negative span are negative themselves, so each is made positive here; a sign is
// up to the caller.
static std::string clock(TimeSpan time) {
  char text[32];
  std::snprintf(
      text, sizeof text, "%02d:%02d:%02d", abs(time.hours()), abs(time.minutes()), abs(time.seconds()));
  std::string clock = text;
  // A fraction of 2500000 ticks gives ".2500000" and is trimmed to ".25". Since the fraction isn't
  // zero here, the trimming stops behind the point and can't eat zeros of the seconds.
  if (const int fraction = abs(int(time.ticks() % TimeSpan::TicksPerSecond))) {
    std::snprintf(text, sizeof text, ".%07d", fraction);
    clock += text;
    clock.resize(clock.find_last_not_of('0') + 1);
  }
  return clock;
}

std::string toIsoText(DateTime date) {
  const DateTime::Civil civil = date.civil();
  char day[32];
  std::snprintf(day, sizeof day, "%04d-%02d-%02dT", civil.year, civil.month, civil.day);
  return day + clock(date.timeOfDay()) + (date.kind() == DateTimeKind::Utc ? "Z" : "");
}

std::string toMonthFirstText(DateTime date) {
  const DateTime::Civil civil = date.civil();
  const TimeSpan time = date.timeOfDay();
  char day[32];
  std::snprintf(day, sizeof day, "%02d/%02d/%04d ", civil.month, civil.day, civil.year);
  // Taking off the ticks below a second keeps `clock` from writing a fraction.
  return day + clock(time - TimeSpan(time.ticks() % TimeSpan::TicksPerSecond));
}

std::string toClockText(TimeSpan span) {
  std::string text = span < TimeSpan() ? "-" : "";
  if (const int days = abs(span.days())) text += std::to_string(days) + '.';
  return text + clock(span);
}

namespace {

class Reader {
 public:
  explicit Reader(std::string_view text) : m_text(text) {}

  // Leaves the text as it is when the character is another one, so callers can try alternatives in
  // turn.
  bool take(char c) {
    if (m_text.empty() || m_text[0] != c) return false;
    m_text.remove_prefix(1);
    return true;
  }
  // So many digits, for a number up to `most`.
  bool number(int fewest, int longest, int most, int& value) {
    // Digits stay eaten even when the number is refused, so a caller has to give up then.
    // `longest` also keeps the value within an int.
    value = 0;
    int digits = 0;
    for (; digits < longest && isDigit(); ++digits) {
      value = 10 * value + (m_text[0] - '0');
      m_text.remove_prefix(1);
    }
    return digits >= fewest && value <= most;
  }
  // ":15.25", or nothing at all. What is finer than a tick is cut off.
  bool seconds(int64_t& ticks) {
    if (!take(':')) return true;
    int value;
    if (!number(2, 2, 59, value)) return false;
    ticks += value * TimeSpan::TicksPerSecond;
    if (!take('.')) return true;
    if (!isDigit()) return false;
    // One digit a round: ".25" adds 2 tenths and 5 hundredths of a second. Once `unit` has shrunk
    // to 0, further digits are still eaten but add nothing.
    for (int64_t unit = TimeSpan::TicksPerSecond / 10; number(1, 1, 9, value); unit /= 10)
      ticks += value * unit;
    return true;
  }
  bool atEnd() const { return m_text.empty(); }

 private:
  bool isDigit() const { return !m_text.empty() && m_text[0] >= '0' && m_text[0] <= '9'; }

  std::string_view m_text;
};

}  // namespace

bool parseIsoText(std::string_view text, DateTime& date) {
  Reader reader(text);
  int year, month, day, hour = 0, minute = 0;
  if (!reader.number(4, 4, 9999, year) || !reader.take('-') || !reader.number(2, 2, 12, month) ||
      !reader.take('-') || !reader.number(2, 2, 31, day) || year == 0 || month == 0 || day == 0) {
    return false;
  }
  int64_t ticks = 0;
  DateTimeKind kind = DateTimeKind::Unspecified;
  if (reader.take('T') || reader.take(' ')) {
    if (!reader.number(2, 2, 23, hour) || !reader.take(':') || !reader.number(2, 2, 59, minute)) return false;
    if (!reader.seconds(ticks)) return false;
    if (reader.take('Z')) {
      kind = DateTimeKind::Utc;
    } else if (const bool isEast = reader.take('+'); isEast || reader.take('-')) {
      int hours, minutes;
      if (!reader.number(2, 2, 14, hours) || !reader.take(':') || !reader.number(2, 2, 59, minutes))
        return false;
      // An eastern clock is ahead of UTC, so its offset is taken off: 00:30+02:00 becomes 22:30 of
      // the day before.
      ticks += (isEast ? -1 : 1) * (hours * TimeSpan::TicksPerHour + minutes * TimeSpan::TicksPerMinute);
      kind = DateTimeKind::Utc;
    }
  }
  // Built without `ticks`, because an offset may rightly change the day and would spoil the
  // comparison below.
  const DateTime start(year, month, day, hour, minute);
  // A 31st of April would be the 1st of May.
  if (!reader.atEnd() || start.civil().day != day) return false;
  date = (start + TimeSpan(ticks)).withKind(kind);
  return true;
}

bool parseClockText(std::string_view text, TimeSpan& span) {
  Reader reader(text);
  const bool isNegative = reader.take('-');
  int first, hours, minutes;
  // Whether this is days or hours shows only at the next character: "1.12:00:00" is a day and 12
  // hours, while "36:00:00" is refused for its 36 hours.
  if (!reader.number(1, 8, 10'675'199, first)) return false;
  const bool hasDays = reader.take('.');
  if (!hasDays) {
    hours = first;
  } else if (!reader.number(1, 2, 23, hours)) {
    return false;
  }
  if (hours > 23 || !reader.take(':') || !reader.number(1, 2, 59, minutes)) return false;
  int64_t ticks = hours * TimeSpan::TicksPerHour + minutes * TimeSpan::TicksPerMinute;
  if (!reader.seconds(ticks) || !reader.atEnd()) return false;
  // The longest span ends in the middle of its last day: the sum saturates there.
  const TimeSpan days(hasDays ? first * TimeSpan::TicksPerDay : 0), time(ticks);
  // Both parts are subtracted from zero, so that a sum cut off at the positive end is never
  // negated.
  span = isNegative ? TimeSpan() - days - time : days + time;
  return true;
}

}  // namespace engine
