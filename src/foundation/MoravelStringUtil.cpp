/*
 * Turns durations, numbers, field names and lists into text for people to read, and rewrites links
 * and lines in longer texts. Two of the three duration formats round up first and pick their units
 * from the rounded value; the third drops what is below a second. The functions keep nothing
 * between calls and return new strings, save for two that change the caller's string.
 */
#include "foundation/MoravelStringUtil.h"

#include <charconv>
#include <cstdio>

#include "engine/Time.h"

namespace mirrowen {
namespace {

constexpr TimeSpan OneSecond(TimeSpan::TicksPerSecond), OneMinute(TimeSpan::TicksPerMinute),
    OneHour(TimeSpan::TicksPerHour), OneDay(TimeSpan::TicksPerDay);

std::string twoNumbers(const char* format, int first, int second) {
  // Two ints of at most 11 characters each, with the few letters of the formats used here, fit in
  // 40.
  char text[40];
  std::snprintf(text, sizeof text, format, first, second);
  return text;
}

bool isCapital(char c) { return c >= 'A' && c <= 'Z'; }

}  // namespace

std::string MoravelStringUtil::FormatTimeSpanTarget(TimeSpan time, const TimeUnits& units) {
  std::string text;
  const auto append = [&](int number, const std::string& unit) {
    if (number > 0) text += (text.empty() ? "" : " ") + std::to_string(number) + unit;
  };
  append(time.days(), units.day);
  append(time.hours(), units.hour);
  append(time.minutes(), units.minute);
  append(time.seconds(), units.second);
  return text.empty() ? "0" + units.second : text;
}

// The units are chosen by the rounded time: half a second short of an hour is "01:00", not "00:00".

std::string MoravelStringUtil::FormatTimeSpan(TimeSpan time, const TimeUnits& units) {
  const TimeSpan seconds = roundUp(time, OneSecond);
  if (seconds < OneHour) return twoNumbers("%02d:%02d", seconds.minutes(), seconds.seconds());
  const TimeSpan minutes = roundUp(time, OneMinute);
  const std::string clock = twoNumbers("%02d:%02d", minutes.hours(), minutes.minutes());
  // 23h 59m 30s rounds up to a full day, so it leaves the plain clock and reads "1d 00:00".
  return minutes < OneDay ? clock : std::to_string(minutes.days()) + units.day + " " + clock;
}

std::string MoravelStringUtil::FormatTimeSpan_DHMS_maxTwo(TimeSpan time, bool displayTwoComponents) {
  const TimeSpan seconds = roundUp(time, OneSecond), minutes = roundUp(time, OneMinute);
  std::string text;
  // Without this case zero would fall into the next branch and read "0m 0s".
  if (time <= TimeSpan()) {
    text = "0h 0m";
  } else if (seconds < OneHour) {
    text = twoNumbers("%dm %ds", seconds.minutes(), seconds.seconds());
  } else if (minutes < OneDay) {
    text = twoNumbers("%dh %dm", minutes.hours(), minutes.minutes());
  } else {
    // Rounding to hours can carry into the days: 2d 23h 10m becomes "3d 0h".
    const TimeSpan hours = roundUp(time, OneHour);
    text = twoNumbers("%dd %dh", hours.days(), hours.hours());
  }
  // Each text has one space, so the cut leaves the larger unit. The smaller one is dropped, not
  // rounded into it: 1d 5h 20m gives "1d".
  return displayTwoComponents ? text : text.substr(0, text.find(' '));
}

std::string MoravelStringUtil::Digits(float number) {
  char text[64];
  // Without a precision, to_chars writes the shortest digits that read back as the same float. It
  // adds no terminator, so the returned end pointer bounds the string.
  return std::string(text, std::to_chars(text, text + sizeof text, number, std::chars_format::fixed).ptr);
}

void MoravelStringUtil::ReplaceAll(std::string& text, std::string_view what, std::string_view with) {
  // The search goes on behind the inserted text, so replacing "a" with "aa" comes to an end.
  for (size_t at = text.find(what); at != text.npos; at = text.find(what, at + with.size()))
    text.replace(at, what.size(), with);
}

std::string MoravelStringUtil::FormatHyperlink(std::string_view text) {
  constexpr std::string_view open = "<link=\"", close = "</link>";
  std::string result;
  while (true) {
    const size_t tag = text.find(open);
    // A missing tag hands npos on to this search and the next, so the one check of the end covers
    // all three.
    const size_t words = text.find("\">", tag == text.npos ? tag : tag + open.size());
    const size_t end = text.find(close, words);
    if (end == text.npos) return result.append(text);
    if (text.substr(tag, end - tag).find('\n') != text.npos) {
      // A link that breaks off at the end of its line is none.
      result.append(text.substr(0, tag + open.size()));
      // Steps past the opening alone, so that a whole link later in the text is still found.
      text.remove_prefix(tag + open.size());
      continue;
    }
    result.append(text.substr(0, words + 2)).append("<u><color=blue>");
    result.append(text.substr(words + 2, end - words - 2)).append("</color></u>").append(close);
    text.remove_prefix(end + close.size());
  }
}

std::string MoravelStringUtil::SplitCamelCase(std::string_view text) {
  std::string words;
  for (const char c : text) {
    if (isCapital(c)) words += ' ';
    words += c;
  }
  const size_t begin = words.find_first_not_of(" \t\r\n"), end = words.find_last_not_of(" \t\r\n");
  return begin == words.npos ? std::string() : words.substr(begin, end - begin + 1);
}

std::string MoravelStringUtil::ParseNameToDisplayName(std::string_view name) {
  if (IsBlank(name)) return {};
  std::string words;
  for (size_t i = 0; i < name.size(); ++i) {
    if (name.substr(i, 2) == "m_") {
      ++i;
    } else if (name[i] != '_') {
      // A word begins with its first capital, and behind an acronym with the last.
      const bool followsAcronym =
          i > 0 && isCapital(name[i - 1]) && i + 1 < name.size() && name[i + 1] >= 'a' && name[i + 1] <= 'z';
      // In "m_maxHTMLSize" the H follows a small letter and the S stands before one, so both get a
      // space, while T, M and L get none: "Max HTML Size". Text in `words` means that i is above
      // 0, so name[i - 1] exists.
      if (isCapital(name[i]) && !words.empty() && words.back() != ' ' &&
          (!isCapital(name[i - 1]) || followsAcronym)) {
        words += ' ';
      }
      words += name[i];
    } else if (!words.empty()) {
      words += ' ';
    }
  }
  if (!words.empty() && words[0] >= 'a' && words[0] <= 'z') words[0] = char(words[0] - 'a' + 'A');
  return words;
}

void MoravelStringUtil::AppendLine(std::string& text, std::string_view indent, std::string_view value) {
  while (true) {
    const size_t end = value.find('\n');
    std::string_view line = value.substr(0, end);
    // Takes the carriage return off lines that end in "\r\n". An empty value still yields one
    // line, the bare indent.
    if (line.ends_with('\r')) line.remove_suffix(1);
    text.append(indent).append(line).append("\n");
    if (end == value.npos) return;
    value.remove_prefix(end + 1);
  }
}

std::string MoravelStringUtil::ToEnumeratedString(const std::vector<std::string>& list, bool isInline) {
  std::string text;
  for (const std::string& element : list) {
    // Compares addresses, not contents, so an element equal to the first still gets its comma.
    if (isInline && &element != &list.front()) text += ", ";
    text += element;
    if (!isInline) text += '\n';
  }
  return text;
}

}  // namespace mirrowen
