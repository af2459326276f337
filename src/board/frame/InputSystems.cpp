#include "board/entities/Contexts.h"
#include "board/frame/SystemGroups.h"
#include "board/moves/PlayerMoveLifecycle.h"
#include "engine/entities/EntitySystem.h"

namespace mirrowen {

void addBeginningOfFrameInput(SystemGroup& /*systems*/, Contexts& /*contexts*/) {}

void addBeginningOfFrame(SystemGroup& systems, Contexts& contexts) {
  systems.Add<PlayerMoveLockingSystem>(contexts);
  systems.Add<PlayerMoveNestingSystem>(contexts);
}

}  // namespace mirrowen
