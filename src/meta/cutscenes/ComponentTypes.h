#pragma once

#include <span>

#include "foundation/Engine.h"

namespace mirrowen {

// Those of cutscenes, and of the chats in them.
std::span<const ComponentType* const> cutsceneTypes();

}  // namespace mirrowen
