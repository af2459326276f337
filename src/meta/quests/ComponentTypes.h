#pragma once

#include <span>

#include "foundation/Engine.h"

namespace mirrowen {

// What this folder has for templates.
std::span<const ComponentType* const> questTypes();

}  // namespace mirrowen
