#pragma once

#include <span>

#include "foundation/Engine.h"

namespace engine {
struct ComponentType;
}

namespace mirrowen {

std::span<const ComponentType* const> mapTypes();

}  // namespace mirrowen
