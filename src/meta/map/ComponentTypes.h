/*
 * Gives out the map's component types as a span of pointers.
 */
#pragma once

#include <span>

#include "foundation/Engine.h"

namespace mirrowen {

std::span<const ComponentType* const> mapTypes();

}  // namespace mirrowen
