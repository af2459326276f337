#pragma once

#include <span>

namespace engine {
struct ComponentType;
}

namespace mirrowen {

// The components with which templates name their texts.
std::span<const engine::ComponentType* const> localisationTypes();

}  // namespace mirrowen
