#pragma once

#include "foundation/Engine.h"

namespace mirrowen {

class Contexts;

// Things on the board that fire. Whatever sets one off gives it a trigger: a tap, a hit, a full counter, a
// charge, its own coming or going. What it does then stands in the content: an effect, and the cells that
// this covers (BoardEffects.h).

// Triggers powerups to which something happens that they wait for, each time but once.
Ref<System> PowerupTriggerSystem(Contexts& contexts);

// Triggers those that were hit often enough, one after the other, each as soon as the board rests.
Ref<System> PowerupTriggerCounterSystem(Contexts& contexts);

// Lets them do what they do; what fires by itself waits for the board to rest. Those that charge set off all
// of their kind that touch them.
Ref<System> PowerupExecuteSystem(Contexts& contexts);

}  // namespace mirrowen
