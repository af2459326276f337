#pragma once

#include <span>

#include "foundation/Engine.h"

namespace mirrowen {

// The popups of this folder, for the loader of templates.
std::span<const ComponentType* const> metaPopupTypes();

}  // namespace mirrowen
