#pragma once

#include <span>

#include "foundation/Engine.h"

namespace mirrowen {

// What tutorials put on the screen.
std::span<const ComponentType* const> tutorialTypes();

}  // namespace mirrowen
