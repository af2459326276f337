#pragma once

#include <span>

#include "foundation/Engine.h"

namespace mirrowen {

// The components of the screen's framework that a template may name.
std::span<const ComponentType* const> uiTypes();

}  // namespace mirrowen
