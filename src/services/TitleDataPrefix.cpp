/*
 * Compares what stands before the first colon, or the whole text without one, with the stored name
 * in lower case.
 */
#include "services/TitleDataPrefix.h"

#include "engine/Unicode.h"

namespace mirrowen {

std::optional<std::string_view> TitleDataPrefix::match(std::string_view text) const {
  const size_t colon = text.find(':');
  if (engine::lowerCase(text.substr(0, colon)) != engine::lowerCase(m_value)) return {};
  return colon == text.npos ? text : text.substr(colon + 1);
}

}  // namespace mirrowen
