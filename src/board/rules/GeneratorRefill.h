#pragma once

#include "foundation/Engine.h"

namespace mirrowen {

class Contexts;

// A generator that comes into play is full: made by a merge or by another generator, placed from the queue
// beside the board, or freed from a blocker. Chests open only when the player wants.
Ref<System> MergePopulateGeneratorSystem(Contexts& contexts);
Ref<System> GeneratePopulateGeneratorSystem(Contexts& contexts);
Ref<System> QueuedItemPopulateGenerateSystem(Contexts& contexts);
Ref<System> UnblockedPopulateGeneratorSystem(Contexts& contexts);

// Two half-used chests make one that has given as much as both, but always has something left.
Ref<System> MergePopulateTemporaryGeneratorSystem(Contexts& contexts);

// A generator that takes items asks for the first of them from the start.
Ref<System> GeneratorInitializeSystem(Contexts& contexts);

// Chests and their like are used up with the last thing that they give, and may leave something behind.
Ref<System> GeneratorTemporaryKillSystem(Contexts& contexts);

}  // namespace mirrowen
