/*
 * Declares the list of bubble component types, with ComponentType only forward declared.
 */
#pragma once

#include <span>

namespace engine {
struct ComponentType;
}

namespace mirrowen {

std::span<const engine::ComponentType* const> bubbleTypes();

}  // namespace mirrowen
