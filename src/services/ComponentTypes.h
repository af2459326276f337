#pragma once

#include <span>

namespace engine {
struct ComponentType;
}

namespace mirrowen {

// The components of this folder that a template may name.
std::span<const engine::ComponentType* const> serviceTypes();

}  // namespace mirrowen
