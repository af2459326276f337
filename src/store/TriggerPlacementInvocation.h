#pragma once

#include "engine/Object.h"

namespace mirrowen {

// A place in the game that is just being offered to the store. Conditions of offers get it as a
// ConditionContextObject.
struct TriggerPlacementInvocation {
  const Object* data = nullptr;  // from whoever invoked it
};

}  // namespace mirrowen
