#pragma once

#include <string>

namespace engine {

// Lets the player paste the text elsewhere.
void copyToClipboard(const std::string& text);

}  // namespace engine
