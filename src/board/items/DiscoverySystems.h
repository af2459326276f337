#pragma once

#include "foundation/Engine.h"

namespace mirrowen {

class Contexts;

// Notes what the player has found: an item under something is seen, a free one is theirs. The first of its
// kind is told to everybody.
Ref<System> ItemCreationObserverSystem(Contexts& contexts);

}  // namespace mirrowen
