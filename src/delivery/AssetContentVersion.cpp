/*
 * Splits version text from the front into four numbers and a label, each step leaving the rest to
 * the next, and joins them again with dots and a dash.
 */
#include "delivery/AssetContentVersion.h"

#include <algorithm>
#include <charconv>

namespace mirrowen {

static std::string_view digitsIn(std::string_view text) {
  return text.substr(0, std::min(text.find_first_not_of("0123456789"), text.size()));
}

// 0 also for a number that is too large.
static int32_t numberIn(std::string_view digits) {
  int32_t number = 0;
  std::from_chars(digits.data(), digits.data() + digits.size(), number);
  return number;
}

// Up to a separator: it gives up its last digits where one would be missing.
static std::string_view takeNumber(std::string_view& text, size_t mustBeLeft) {
  // The bound keeps number.size() + 1 within the text, since remove_prefix must not go past the
  // end.
  const std::string_view number = text.substr(0, std::min(digitsIn(text).size(), text.size() - mustBeLeft));
  text.remove_prefix(number.size() + 1);
  return number;
}

AssetContentVersion::AssetContentVersion(std::string_view text) {
  if (text.size() < 2) return;
  const std::string_view major = takeNumber(text, 2), minor = takeNumber(text, 1);
  const std::string_view revision = digitsIn(text);
  // The character after the revision goes too, whatever it is: 1.2.3-beta loses its dash here, so
  // its build is 0 and its label is beta.
  text.remove_prefix(std::min(revision.size() + 1, text.size()));
  const std::string_view build = digitsIn(text);
  text.remove_prefix(build.size());
  if (text.starts_with('-')) text.remove_prefix(1);
  m_numbers = {numberIn(major), numberIn(minor), numberIn(revision), numberIn(build)};
  m_label = text;
}

std::string AssetContentVersion::ToString() const {
  std::string text;
  for (const int32_t number : m_numbers) text += (text.empty() ? "" : ".") + std::to_string(number);
  return m_label.empty() ? text : text + "-" + m_label;
}

}  // namespace mirrowen
