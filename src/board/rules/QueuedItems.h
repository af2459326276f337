#pragma once

#include "foundation/Engine.h"

namespace mirrowen {

class Contexts;

// Brings the next of the items that wait beside the board onto a free cell.
Ref<System> QueuedItemsPlacementSystem(Contexts& contexts);

}  // namespace mirrowen
