#pragma once

#include <span>

#include "foundation/Engine.h"

namespace mirrowen {

// The components of this folder that a template may name.
std::span<const ComponentType* const> effectTypes();

}  // namespace mirrowen
