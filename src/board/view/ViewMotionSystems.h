#pragma once

#include "foundation/Engine.h"

namespace mirrowen {

class Contexts;

// Lets views run along their way. The board can't touch the item until it has arrived; in a burrow it is
// small.
Ref<System> MovementTweenSystem(Contexts& contexts);

// Moves what stands on a spring.
Ref<System> ViewSpringSystem(Contexts& contexts);

// Hidden items shrink away, and grow again.
Ref<System> ViewHideSystem(Contexts& contexts);

}  // namespace mirrowen
