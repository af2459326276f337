/*
 * Cuts the id out of a backend key by finding the prefix in any letter case and skipping one
 * character behind it.
 */
#include "content/data/settings/BackendDataKey.h"

#include <string>

#include "engine/Unicode.h"
#include "foundation/Log.h"

namespace mirrowen {

std::string_view GetIdFromDataKey(std::string_view dataKey, std::string_view prefix) {
  const size_t name = lowerCase(dataKey).find(lowerCase(prefix));
  // For "inboxMessage:summer" the prefix is found at 0, so the id starts at 0 + 12 + 1 = 13.
  const size_t id = name + prefix.size() + 1;  // behind a separator
  // A key that ends at the prefix or its separator fails too. The result points into the caller's
  // text, which must outlive it.
  if (name != dataKey.npos && id < dataKey.size()) return dataKey.substr(id);
  Log::Error("The backend data key \"" + std::string(dataKey) + "\" names nothing");
  return {};
}

}  // namespace mirrowen
