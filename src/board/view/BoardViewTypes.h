#pragma once

#include <span>

#include "foundation/Engine.h"

namespace engine {
struct ComponentType;
}

namespace mirrowen {

// What templates of the board's items and sequences may name.
std::span<const ComponentType* const> boardViewTypes();

}  // namespace mirrowen
