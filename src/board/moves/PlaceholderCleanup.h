#pragma once

#include "foundation/Engine.h"

namespace mirrowen {

class Contexts;

// Releases the cells that a move still keeps free when it is complete, or when it goes.
Ref<System> PlayerMovePlaceholderCleanup(Contexts& contexts);

// Frees the cells that were kept for somebody who has gone without a word.
Ref<System> PlaceholderUnlockCleanupSystem(Contexts& contexts);

}  // namespace mirrowen
