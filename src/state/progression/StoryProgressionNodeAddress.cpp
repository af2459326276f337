/*
 * Splits an address such as "3.2" at its dots, joins it again and puts two addresses in the order
 * of play. The comparison looks at the day first and then at the rank of the task; further parts
 * count only for equality.
 */
#include "state/progression/StoryProgressionNodeAddress.h"

#include <charconv>

namespace mirrowen {

StoryProgressionNodeAddress::StoryProgressionNodeAddress(const std::string& text) {
  // Blank text leaves no parts, so it equals the default address.
  if (text.find_first_not_of(" \t\r\n") == text.npos) return;
  // A dot at the end still yields a part: "3." becomes "3" and "".
  for (size_t begin = 0, end; begin != text.npos; begin = end == text.npos ? end : end + 1) {
    end = text.find('.', begin);
    m_parts.push_back(text.substr(begin, end - begin));
  }
}

std::string StoryProgressionNodeAddress::ToString() const {
  std::string text;
  for (const std::string& part : m_parts) text += (text.empty() ? "" : ".") + part;
  return text;
}

static int32_t numberOf(const std::string& part) {
  // Digits must fill the whole part: "2a", an empty part and an overflowing number all give -1.
  int32_t number = -1;
  const auto [end, error] = std::from_chars(part.data(), part.data() + part.size(), number);
  return error == std::errc() && end == part.data() + part.size() ? number : -1;
}

static int32_t rankOf(const std::string& task) {
  return task == "Outro" || task == "outro" ? 100 : numberOf(task);  // an intro is no number
}

std::partial_ordering operator<=>(const StoryProgressionNodeAddress& a,
                                  const StoryProgressionNodeAddress& b) {
  if (a == b) return std::partial_ordering::equivalent;
  // The sides are swapped so that the address without parts is the greater one.
  if (!a.hasAddress() || !b.hasAddress()) return b.hasAddress() <=> a.hasAddress();
  const int32_t days = numberOf(a.goal()), otherDays = numberOf(b.goal());
  if (days != otherDays) return days <=> otherDays;
  const int32_t rank = rankOf(a.task()), otherRank = rankOf(b.task());
  if (rank != otherRank) return rank <=> otherRank;
  // "3" and "3.Intro" both rank -1, so they end here.
  return std::partial_ordering::unordered;
}

}  // namespace mirrowen
