#include "engine/EnumNames.h"

#include <algorithm>
#include <unordered_map>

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

// To take one value out of a list is to read all before it. Templates are full of such names, so each
// enumeration is read only once.
std::optional<int32_t> enumValue(std::string_view (*names)(int32_t value), std::string_view name) {
  thread_local std::unordered_map<std::string_view (*)(int32_t),
                                  std::unordered_map<std::string_view, int32_t>>
      known;
  const auto [entry, isNew] = known.try_emplace(names);
  auto& values = entry->second;
  for (int32_t value = firstNamedValue; isNew && value < firstNamedValue + namedValues; ++value) {
    if (const std::string_view its = names(value); !its.empty()) values.emplace(its, value);
  }
  const auto found = values.find(name);
  return found == values.end() ? std::nullopt : std::optional(found->second);
}

}  // namespace engine
