#pragma once

#include "foundation/Engine.h"

namespace mirrowen {

class Contexts;

// Keeps followers with their leader: they stand on its cell, both know of each other, and they die when it
// goes. All of it happens within the change that causes it.
Ref<System> FollowManageSystem(Contexts& contexts);

// Ties what was made to follow (a bubble, a crate in a layout) to the item on its cell. Without one, it dies.
Ref<System> FollowAttachSystem(Contexts& contexts);

// Some items come with others that follow them.
Ref<System> LinkedEntitiesCreationSystem(Contexts& contexts);

}  // namespace mirrowen
