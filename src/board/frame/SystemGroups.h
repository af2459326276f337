#pragma once

#include "foundation/Engine.h"

namespace mirrowen {

class Contexts;

// The rules of the board in the order in which they take their turns, group by group. All systems of all
// groups execute in a frame, and only then all clean up. A new system is a line in one of these lists.

void addBeginningOfFrameInput(SystemGroup& systems, Contexts& contexts);
// Fingers become selections, drags and taps.
void addBeginningOfFrame(SystemGroup& systems, Contexts& contexts);
// What a drop or a tap does, and what the board does by itself.
void addLoopLogic(SystemGroup& systems, Contexts& contexts);
// What the player sees of it.
void addView(SystemGroup& systems, Contexts& contexts);
// Orders look at the new board, the dead leave, moves end, and all is saved.
void addEndOfFrame(SystemGroup& systems, Contexts& contexts);

}  // namespace mirrowen
