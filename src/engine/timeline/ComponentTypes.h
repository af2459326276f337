#pragma once

#include <span>

namespace engine {

struct ComponentType;

// The director and the clips that a template may name.
std::span<const ComponentType* const> timelineTypes();

}  // namespace engine
