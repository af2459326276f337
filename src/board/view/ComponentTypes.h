#pragma once

#include <span>

#include "foundation/Engine.h"

namespace mirrowen {

// What templates of the board's items and sequences may name.
std::span<const ComponentType* const> boardViewTypes();

}  // namespace mirrowen
