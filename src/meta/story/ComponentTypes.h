#pragma once

#include <span>

#include "foundation/Engine.h"

namespace mirrowen {

// The screens of the story and what they are made of.
std::span<const ComponentType* const> storyTypes();

}  // namespace mirrowen
