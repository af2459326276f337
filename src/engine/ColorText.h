#pragma once

#include <string_view>

#include "engine/Math.h"

namespace engine {

// Reads "#rrggbb" or "#rrggbbaa". False, and the colour stays as it was, for anything else.
bool parseColor(std::string_view text, Color& color);

}  // namespace engine
