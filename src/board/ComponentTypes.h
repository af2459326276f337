#pragma once

#include <span>

#include "foundation/Engine.h"

namespace mirrowen {

// What the templates of boards may name.
std::span<const ComponentType* const> boardTypes();

}  // namespace mirrowen
