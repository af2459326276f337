#pragma once

#include <span>

#include "foundation/Engine.h"

namespace mirrowen {

// The screens of live events, for templates.
std::span<const engine::ComponentType* const> liveOpTypes();

}  // namespace mirrowen
