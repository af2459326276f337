#pragma once

#include <span>

#include "foundation/Engine.h"

namespace mirrowen {

// The components of this folder that a template may name. Players see none of them.
std::span<const ComponentType* const> debugTypes();

}  // namespace mirrowen
