#pragma once

#include "foundation/Engine.h"

namespace engine {
class World;
}

namespace mirrowen {

// What the player sees first: the name of the game over the bay at sunrise, and the flowers that it begins
// with.
void openTitleScene(World& world);

}  // namespace mirrowen
