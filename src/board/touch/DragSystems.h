#pragma once

#include "foundation/Engine.h"

namespace mirrowen {

class Contexts;

// The selected item follows the finger. Its cell stays its own until the drop.
Ref<System> GridDragSystem(Contexts& contexts);

// The end of a drag begins a move. What it comes to, the rules of drops decide in the same frame.
Ref<System> GridDragDropSystem(Contexts& contexts);

}  // namespace mirrowen
