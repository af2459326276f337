/*
 * Writes dates as ISO 8601 text and reads them back. The parser takes the text from the front
 * through a Reader, piece by piece, and sets the caller's date only once the whole text has proved
 * valid. A time with a zone is converted to UTC; one without gets the kind Unspecified.
 */
#include "engine/DateText.h"

#include <cstdio>

namespace engine {

std::string toIsoText(DateTime date) {
  const DateTime::Civil day = date.civil();
  const TimeSpan time = date.timeOfDay();
  char text[40];
  int length = std::snprintf(text,
                             sizeof text,
                             "%04d-%02d-%02dT%02d:%02d:%02d",
                             day.year,
                             day.month,
                             day.day,
                             time.hours(),
                             time.minutes(),
                             time.seconds());
  if (const int fraction = int(time.ticks() % TimeSpan::TicksPerSecond)) {
    // Leading zeros count in a fraction and trailing ones don't: 1200000 becomes ".1200000" and
    // then ".12". The loop ends at a digit that isn't zero, as the fraction isn't zero.
    length += std::snprintf(text + length, sizeof text - size_t(length), ".%07d", fraction);
    while (text[length - 1] == '0') --length;
  }
  std::string iso(text, size_t(length));
  // Other kinds get no mark, so parseIsoText gives them back as Unspecified.
  if (date.kind() == DateTimeKind::Utc) iso += 'Z';
  return iso;
}

namespace {

class Reader {
 public:
  explicit Reader(std::string_view text) : m_text(text) {}

  bool take(char c) {
    if (m_text.empty() || m_text[0] != c) return false;
    m_text.remove_prefix(1);
    return true;
  }
  // Exactly that many digits, from 0 up to `most`.
  bool number(int digits, int most, int& value) {
    value = 0;
    for (int i = 0; i < digits; ++i) {
      if (!isDigit()) return false;
      value = 10 * value + (m_text[0] - '0');
      m_text.remove_prefix(1);
    }
    return value <= most;
  }
  bool isDigit() const { return !m_text.empty() && m_text[0] >= '0' && m_text[0] <= '9'; }
  bool atEnd() const { return m_text.empty(); }

 private:
  std::string_view m_text;
};

}  // namespace

bool parseIsoText(std::string_view text, DateTime& date) {
  Reader reader(text);
  int year, month, day, hour = 0, minute = 0, second = 0;
  // number allows zero, hence the separate tests at the end; they run only when all three values
  // have been read.
  if (!reader.number(4, 9999, year) || !reader.take('-') || !reader.number(2, 12, month) ||
      !reader.take('-') || !reader.number(2, 31, day) || year == 0 || month == 0 || day == 0) {
    return false;
  }
  int64_t ticks = 0;
  bool isUtc = false;
  if (reader.take('T') || reader.take(' ')) {
    if (!reader.number(2, 23, hour) || !reader.take(':') || !reader.number(2, 59, minute)) return false;
    if (reader.take(':')) {
      if (!reader.number(2, 59, second)) return false;
      if (reader.take('.')) {
        if (!reader.isDigit()) return false;
        // What is finer than a tick is cut off.
        int digit;
        // The first digit is worth a tenth of a second, each further one a tenth of that. Once
        // unit has come down to 0, digits add nothing but are still consumed, so that the zone can
        // follow.
        for (int64_t unit = TimeSpan::TicksPerSecond / 10; reader.isDigit(); unit /= 10) {
          reader.number(1, 9, digit);
          ticks += digit * unit;
        }
      }
    }
    if (reader.take('Z')) {
      isUtc = true;
    } else if (const bool isEast = reader.take('+'); isEast || reader.take('-')) {
      int hours, minutes;
      if (!reader.number(2, 14, hours) || !reader.take(':') || !reader.number(2, 59, minutes)) return false;
      // Clocks in the east are ahead, so their offset is subtracted: 12:00+02:00 is 10:00 in UTC.
      ticks += (isEast ? -1 : 1) * (hours * TimeSpan::TicksPerHour + minutes * TimeSpan::TicksPerMinute);
      isUtc = true;
    }
  }
  if (!reader.atEnd()) return false;
  const DateTime clock(year, month, day, hour, minute, second);
  // Tested before the offset is added, which may rightly change the day: 2024-05-01T01:00+02:00 is
  // the 30th of April in UTC.
  if (clock.civil().day != day) return false;  // no 31st of April
  date = (clock + TimeSpan(ticks)).withKind(isUtc ? DateTimeKind::Utc : DateTimeKind::Unspecified);
  return true;
}

}  // namespace engine
