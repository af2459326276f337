#pragma once

#include "foundation/Engine.h"
#include "foundation/EventDispatcher.h"

namespace mirrowen {

class Contexts;

// Some things on the board take items: a gate that wants a key, a cauldron that wants mushrooms. The player
// drops the item on it, or taps it and lets it take what lies around.

Ref<System> DragDropRemoveBlockerSystem(Contexts& contexts);
Ref<System> DragDropConsumeGenerateSystem(Contexts& contexts);
Ref<System> ConsumeTriggerSystem(Contexts& contexts);
Ref<System> ConsumeRequiredItemsCheck(Contexts& contexts);
struct ConsumeEvent : IEvent {};
Ref<System> ConsumeActivateSystem(Contexts& contexts);

// What goes when it is triggered, and what it leaves standing around it.
Ref<System> DestroyOnActivationSystem(Contexts& contexts);

}  // namespace mirrowen
