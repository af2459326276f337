#pragma once

#include <span>

namespace engine {

struct ComponentType;

// All components of the canvas that a template may name.
std::span<const ComponentType* const> canvasTypes();

}  // namespace engine
