#pragma once

#include <span>

#include "foundation/Engine.h"

namespace mirrowen {

// What the templates of the account's popups may name.
std::span<const ComponentType* const> accountTypes();

}  // namespace mirrowen
