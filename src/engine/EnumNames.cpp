#include "engine/EnumNames.h"

#include <algorithm>

namespace engine {

std::string_view spelledValue(std::string_view list, int32_t index) {
  if (index < 0 || index >= namedValues) return {};
  list.remove_prefix(list.find("values = ") + 10);
  for (; index > 0; --index) list.remove_prefix(list.find(", ") + 2);
  if (list[0] == '(') return {};  // a number in the shape of the enumeration
  const std::string_view value = list.substr(0, std::min(list.find(", "), list.find_first_of("}]")));
  const std::string_view name = value.substr(value.rfind(':') + 1);
  return name.substr(0, name.find('>'));
}

std::optional<int32_t> enumValue(std::string_view (*names)(int32_t value), std::string_view name) {
  for (int32_t value = firstNamedValue; !name.empty() && value < firstNamedValue + namedValues; ++value) {
    if (names(value) == name) return value;
  }
  return std::nullopt;
}

}  // namespace engine
