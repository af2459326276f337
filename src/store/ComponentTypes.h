#pragma once

#include <span>

#include "foundation/Engine.h"

namespace mirrowen {

// The store's screens, and the parts that they are made of.
std::span<const ComponentType* const> storePopupTypes();
std::span<const ComponentType* const> storeDisplayTypes();

}  // namespace mirrowen
