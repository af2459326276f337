#pragma once

#include "foundation/Engine.h"

namespace mirrowen {

class Contexts;

// A chest takes its time to open, one at a time on a board. Open, it is a generator with what was in it.

Ref<System> ChestStartOpenSystem(Contexts& contexts);

// A closed chest that was tapped begins to open.
Ref<System> ChestTriggerOpenActivationSystem(Contexts& contexts);

// A chest from which the player takes one of several things.
Ref<System> ChoiceChestActivateSystem(Contexts& contexts);

}  // namespace mirrowen
