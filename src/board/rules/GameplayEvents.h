#pragma once

#include "foundation/Engine.h"
#include "foundation/EventDispatcher.h"

namespace mirrowen {

class Contexts;

struct ActivateEvent : IEvent {};
// Tells tutorials that something on the board was set off.
Ref<System> EventActivateSystem(Contexts& contexts);

// Tells analytics when no generator gives any more, and when there is nothing left to do at all.
Ref<System> GeneratorCooldownTrackingSystem(Contexts& contexts);

}  // namespace mirrowen
