#pragma once

#include <span>

namespace engine {
struct ComponentType;
}

namespace mirrowen {

// What the templates of boards may name.
std::span<const engine::ComponentType* const> boardTypes();

}  // namespace mirrowen
