#pragma once

#include "foundation/Engine.h"

namespace mirrowen {

class Contexts;

// A sold item leaves the board and pays coins.
Ref<System> SellBoardItemSystem(Contexts& contexts);

// The item that was sold last comes back, for what was paid: to its own cell, else to any free one. On a full
// board it takes its cell all the same, and what stands there waits beside the board.
Ref<System> BuybackBoardItemSystem(Contexts& contexts);

}  // namespace mirrowen
