#pragma once

#include "foundation/Engine.h"

namespace mirrowen {

class Contexts;

// From the trigger of a generator to the new items on the board. What is triggered asks for an activation;
// the checks look for charges, energy, required items and free cells, each with a word to the player when it
// refuses; what passes all of them produces within the same turn.

// Some generators work by themselves, as long as they hold anything and find room for it.
Ref<System> GeneratorPassiveTriggerSystem(Contexts& contexts);
Ref<System> GeneratorTriggerSystem(Contexts& contexts);
Ref<System> GeneratorInventoryCheck(Contexts& contexts);
Ref<System> GeneratorEnergyCheck(Contexts& contexts);
Ref<System> GeneratorConsumeCheck(Contexts& contexts);

// Chooses a cell for each new item, and keeps it free.
Ref<System> GeneratorBoardSpaceCheck(Contexts& contexts);
// Items that wait for a free cell go on as soon as there is one.
Ref<System> BoardEmptySpaceSystem(Contexts& contexts);
Ref<System> GeneratorActivateSystem(Contexts& contexts);

}  // namespace mirrowen
