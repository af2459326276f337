#pragma once

#include <span>

namespace engine {
struct ComponentType;
}

namespace mirrowen {

// The store's screens, and the parts that they are made of.
std::span<const engine::ComponentType* const> storePopupTypes();
std::span<const engine::ComponentType* const> storeDisplayTypes();

}  // namespace mirrowen
