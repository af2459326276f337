#pragma once

#include "foundation/EventDispatcher.h"

namespace mirrowen::GameEvents {

// The player has opened the merge board.
struct PlayCore : IEvent {};

// The player has left it for the town.
struct CloseCore : IEvent {};

}  // namespace mirrowen::GameEvents
