#pragma once

#include "foundation/Engine.h"

namespace mirrowen {

class Contexts;

// Carries out the boosters that the player has confirmed.
Ref<System> BoosterActivationSystem(Contexts& contexts);

// Counts the uses of a booster, until the last one.
Ref<System> BoosterActivationLimitSystem(Contexts& contexts);

// Two used boosters make one that is as used as both, but never used up.
Ref<System> ActivationLimitMergeSystem(Contexts& contexts);

}  // namespace mirrowen
