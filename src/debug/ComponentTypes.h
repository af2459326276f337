#pragma once

#include <span>

namespace engine {
struct ComponentType;
}

namespace mirrowen {

// The components of this folder that a template may name. Players get none of them.
std::span<const engine::ComponentType* const> debugTypes();

}  // namespace mirrowen
