#pragma once

#include "foundation/Engine.h"

namespace mirrowen {

class Contexts;

// The dead leave the board as soon as nobody holds them any more.
Ref<System> DeathSystem(Contexts& contexts);

}  // namespace mirrowen
