#pragma once

#include <span>

namespace engine {
struct ComponentType;
}

namespace mirrowen {

// What the templates of the account's popups may name.
std::span<const engine::ComponentType* const> accountTypes();

}  // namespace mirrowen
