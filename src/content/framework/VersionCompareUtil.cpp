/*
 * Compares two version texts number by number from the left and reports where the second stands
 * relative to the first. Texts that match apart from ASCII case are equal at once. Otherwise both
 * are cut at their first "-" and consumed part by part until a pair differs or both run out.
 */
#include "content/framework/VersionCompareUtil.h"

#include <algorithm>
#include <charconv>
#include <optional>

namespace mirrowen {

static char lowerAscii(char c) { return c >= 'A' && c <= 'Z' ? char(c + 32) : c; }

// The whole piece must be a number that fits 32 bits: " 7 " and "+7" give 7, while "7a", an empty
// piece and "99999999999" give nothing.
static std::optional<int32_t> parsePart(std::string_view piece) {
  const auto isSpace = [](char c) { return c == ' ' || (c >= '\t' && c <= '\r'); };
  while (!piece.empty() && isSpace(piece.front())) piece.remove_prefix(1);
  while (!piece.empty() && isSpace(piece.back())) piece.remove_suffix(1);
  // std::from_chars accepts a minus sign but no plus sign.
  if (!piece.empty() && piece.front() == '+') piece.remove_prefix(1);
  int32_t number = 0;
  const auto [end, error] = std::from_chars(piece.data(), piece.data() + piece.size(), number);
  if (error != std::errc() || end != piece.data() + piece.size()) return std::nullopt;
  return number;
}

// Takes the next part that is a number off the front of the text.
static std::optional<int32_t> takePart(std::string_view& rest) {
  while (!rest.empty()) {
    // Without a dot, find gives npos and the piece is all that is left; the second min keeps the
    // removal within the text. "1.x.3" yields 1, then 3.
    const size_t dot = std::min(rest.find('.'), rest.size());
    const std::string_view piece = rest.substr(0, dot);
    rest.remove_prefix(std::min(dot + 1, rest.size()));
    if (const auto number = parsePart(piece)) return number;
  }
  return std::nullopt;
}

VersionComparisonResult VersionCompareUtil::GameVersion(std::string_view current, std::string_view other) {
  if (std::equal(current.begin(), current.end(), other.begin(), other.end(), [](char a, char b) {
        return lowerAscii(a) == lowerAscii(b);
      })) {
    return VersionComparisonResult::Equal;
  }
  current = current.substr(0, current.find('-'));
  other = other.substr(0, other.find('-'));
  for (bool isFirst = true;; isFirst = false) {
    const auto a = takePart(current), b = takePart(other);
    if (!a && !b) return VersionComparisonResult::Equal;
    // A text without any part is older than every version; later, a missing part counts as -1.
    if (isFirst && !(a && b)) return a ? VersionComparisonResult::Lower : VersionComparisonResult::Higher;
    // No part can be negative, as the text ends before its first "-", so -1 lies below even 0. For
    // 1.0 and 1.0.0 the third round compares -1 with 0 and gives Higher.
    const int32_t left = a.value_or(-1), right = b.value_or(-1);
    if (left != right) return left < right ? VersionComparisonResult::Higher : VersionComparisonResult::Lower;
  }
}

}  // namespace mirrowen
