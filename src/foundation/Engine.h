#pragma once

#include "engine/Forward.h"
#include "engine/Object.h"

// The game speaks the engine's words without a prefix; where both have a name, the game's own one holds.
namespace mirrowen {
using namespace engine;
}
