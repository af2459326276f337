#pragma once

#include <span>

#include "foundation/Engine.h"

namespace mirrowen {

// The components with which templates name their texts.
std::span<const ComponentType* const> localisationTypes();

}  // namespace mirrowen
