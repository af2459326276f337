// Times and dates, as Loc writes them.

#include "foundation/MoravelStringUtil.h"
#include "ui/localisation/Loc.h"

namespace mirrowen {
namespace {

// The unit is a part of the text's id, as in "liveops-timer-first-letter-day", so it stays the
// same word in every language.
std::string letter(const char* unit) {
  return Loc::GetTranslationById(std::string("liveops-timer-first-letter-") + unit);
}

// Japanese and its neighbours write numbers and units as one: all their characters begin so.
bool isWrittenAsOne(std::string_view unit) { return !unit.empty() && uint8_t(unit[0]) >= 0xE3; }
// The first UTF-8 byte decides: "h" is 0x68 and gets a space behind it, "日" begins with 0xE6 and
// gets none.
const char* gapAfter(std::string_view unit) { return isWrittenAsOne(unit) ? "" : " "; }

// Looked up anew at each call, so that a change of language shows in the next text.
TimeUnits letters() { return {letter("day"), letter("hour"), letter("minute"), letter("second")}; }

}  // namespace

std::string Loc::FormatTimeSpan(TimeSpan time) { return MoravelStringUtil::FormatTimeSpan(time, letters()); }

std::string Loc::FormatTimeSpanTarget(TimeSpan time) {
  std::string text = MoravelStringUtil::FormatTimeSpanTarget(time, letters());
  // The hour's letter speaks for all units here: if it is written as one, every space goes.
  if (isWrittenAsOne(letter("hour"))) std::erase(text, ' ');
  return text;
}

// The rounded time chooses the units: half a second short of an hour is "1h 0m", not "0m 0s".
std::string Loc::FormatTimeSpan_DHMS_maxTwo(TimeSpan time,
                                            bool displayTwoComponents,
                                            TimeFormatMinimumValue minimum) {
  constexpr TimeSpan second(TimeSpan::TicksPerSecond), minute(TimeSpan::TicksPerMinute),
      hour(TimeSpan::TicksPerHour), day(TimeSpan::TicksPerDay);
  // Only the first unit decides about the gap. Without the second component the text ends behind
  // the first unit, and `next` goes unused.
  const auto text = [&](int first, const char* firstUnit, int next, const char* nextUnit) {
    const std::string unit = letter(firstUnit);
    std::string text = std::to_string(first) + unit;
    if (displayTwoComponents) text += gapAfter(unit) + std::to_string(next) + letter(nextUnit);
    return text;
  };
  // A countdown that has run out reads "0h 0m", or "0h" with one component, and never shows a
  // negative number.
  if (time <= TimeSpan()) return text(0, "hour", 0, "minute");
  const bool wholeMinutes = minimum == TimeFormatMinimumValue::Minute;
  // From an hour up to a day nothing is rounded unless whole minutes are asked for: 1h 0m 30s
  // stays "1h 0m". From a day on, 1d 23h 59m 30s becomes "2d 0h".
  if (wholeMinutes || time >= day) {
    time = roundUp(time, minute);
  } else if (time < hour) {
    time = roundUp(time, second);
  }
  if (time >= day) return text(time.days(), "day", time.hours(), "hour");
  // With whole minutes the seconds would always be 0, so two components start at the hour even
  // below one: 4m 10s is rounded to 5m and reads "0h 5m". With one component it reads "5m".
  if (time >= hour || (wholeMinutes && displayTwoComponents)) {
    return text(time.hours(), "hour", time.minutes(), "minute");
  }
  return text(time.minutes(), "minute", time.seconds(), "second");
}

std::string Loc::FormatTimeSpanLongTarget(TimeSpan time) {
  std::string text;
  const auto append = [&](int number, const char* unit) {
    // Parts that are zero are left out, so a time of zero gives an empty text.
    if (number <= 0) return;
    const std::string id = std::string("liveops-timer-long-") + unit + (number > 1 ? "_multiple" : "");
    const std::string word = GetTranslationById(id);
    const char* const gap = gapAfter(word);
    // The gap before a number is that of the word behind it, and the first number gets none. Two
    // days and one hour take the ids "liveops-timer-long-day_multiple" and
    // "liveops-timer-long-hour".
    text += (text.empty() ? "" : gap) + std::to_string(number) + gap + word;
  };
  append(time.days(), "day");
  append(time.hours(), "hour");
  append(time.minutes(), "minute");
  append(time.seconds(), "second");
  return text;
}

// The day is filled in last, because its gap and the character behind it must still be there to
// tell how the day is written.
std::string Loc::GetDate(DateTime date) {
  const DateTime::Civil civil = date.civil();
  std::string text = TranslateWithReplacement("date", "YEAR", std::to_string(civil.year));
  text = DoReplacement(std::move(text), "MONTH", GetTranslationById("month-" + std::to_string(civil.month)));
  // Where a character follows as its unit, a day is written as it is counted.
  constexpr std::string_view gap = "[DAY]";
  const size_t place = text.find(gap);
  // Without a "[DAY]" in the text, find gives npos; the comparison with the size then keeps substr
  // from throwing.
  const bool hasUnit =
      place < text.size() && isWrittenAsOne(std::string_view(text).substr(place + gap.size()));
  // The first of a month is "01" where a space or a comma follows, but "1" in front of "日".
  const std::string zero = civil.day < 10 && !hasUnit ? "0" : "";
  return DoReplacement(std::move(text), "DAY", zero + std::to_string(civil.day));
}

std::string Loc::GetNumber(int64_t number) {
  std::string text = std::to_string(number);
  // Goes from right to left, so that a comma put in doesn't shift the places still to come:
  // 1234567 becomes "1234,567", then "1,234,567". The index is signed, since a short number such
  // as 12 starts at -1 and must end the loop at once.
  for (int64_t at = int64_t(text.size()) - 3; at > 0; at -= 3) text.insert(size_t(at), ",");
  return text;
}

}  // namespace mirrowen
