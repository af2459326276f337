#include "content/data/settings/BackendDataKey.h"

#include <string>

#include "foundation/Log.h"

namespace mirrowen {

std::string_view GetIdFromDataKey(std::string_view dataKey, std::string_view prefix) {
  const size_t id = prefix.size() + 1;  // behind a separator
  if (dataKey.starts_with(prefix) && dataKey.size() > id) return dataKey.substr(id);
  Log::Error("The backend data key \"" + std::string(dataKey) + "\" names nothing");
  return {};
}

}  // namespace mirrowen
