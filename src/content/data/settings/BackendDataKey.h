#pragma once

#include <string_view>

namespace mirrowen {

// Messages and surveys reach the game as texts in the backend's data, each under a prefix and its id:
// "inboxMessage:summer" gives "summer", also behind the version that it is meant for. Empty, with a line in
// the log, when the key has no id: its text is passed over.
std::string_view GetIdFromDataKey(std::string_view dataKey, std::string_view prefix);

}  // namespace mirrowen
