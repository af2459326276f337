#pragma once

#include <vector>

#include "foundation/IManager.h"

namespace mirrowen {

// Makes all that lives of the boards from one start of the meta game to the next, and maps it: the boards,
// the world that their items live in, what is known of the items, and the solvers that the rules share. The
// managers come in the order in which they are to be initialised.
std::vector<Ref<IManager>> MakeBoardManagers();

}  // namespace mirrowen
