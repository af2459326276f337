#pragma once

#include <span>

namespace engine {
struct ComponentType;
}

namespace mirrowen {

// The components of the screen's framework that a template may name.
std::span<const engine::ComponentType* const> uiTypes();

}  // namespace mirrowen
