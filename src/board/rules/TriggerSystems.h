#pragma once

#include "foundation/Engine.h"

namespace mirrowen {

class Contexts;

// A tap triggers the topmost item that acts on taps.
Ref<System> TriggerOnTapSystem(Contexts& contexts);

// A trigger lasts until all rules have seen it in their turn.
Ref<System> TriggerCleanupSystem(Contexts& contexts);

}  // namespace mirrowen
