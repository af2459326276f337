#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "foundation/Engine.h"

namespace mirrowen {

// What stands behind the numbers of a duration.
struct TimeUnits {
  std::string day = "d", hour = "h", minute = "m", second = "s";
};

class MoravelStringUtil {
 public:
  // Every part that is not zero: "1d 5m 3s". Fractions of a second are dropped; nothing left is "0s".
  static std::string FormatTimeSpanTarget(TimeSpan time, const TimeUnits& units = {});
  // Like a clock, rounded up: "05:08" in minutes and seconds, "03:05" in hours and minutes, "2d 03:15".
  static std::string FormatTimeSpan(TimeSpan time, const TimeUnits& units = {});
  // The largest unit, and the next one if asked for, rounded up: "1d 6h", "45m 11s", "0h 0m".
  static std::string FormatTimeSpan_DHMS_maxTwo(TimeSpan time, bool displayTwoComponents = false);

  // All digits that the number has, and no more: "0.1", "250000".
  static std::string Digits(float number);
  // Nothing but white space.
  static bool IsBlank(std::string_view text) { return text.find_first_not_of(" \t\r\n") == text.npos; }
  static void ReplaceAll(std::string& text, std::string_view what, std::string_view with);
  // Underlines the words of every link in a rich text and colours them blue.
  static std::string FormatHyperlink(std::string_view text);
  // "MyValueX" becomes "My Value X".
  static std::string SplitCamelCase(std::string_view text);
  // How people read the name of a field: "m_maxItemCount" becomes "Max Item Count". Acronyms stay together.
  static std::string ParseNameToDisplayName(std::string_view name);
  // Appends the lines of `value`, each behind `indent`.
  static void AppendLine(std::string& text, std::string_view indent, std::string_view value);
  // Each on a line of its own, or "a, b, c".
  static std::string ToEnumeratedString(const std::vector<std::string>& list, bool isInline = false);
};

}  // namespace mirrowen
