#pragma once

#include <span>

#include "foundation/Engine.h"

namespace mirrowen {

// The components of the HUD and of what flies to it, for the loader of templates.
std::span<const ComponentType* const> metaHudTypes();

}  // namespace mirrowen
