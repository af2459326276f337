/*
 * Fills the first two groups that EcsSystemsTask runs each frame: taking input, then what selects,
 * drags and taps items. Both come before the game logic and the view.
 */
#include "board/entities/Contexts.h"
#include "board/frame/SystemGroups.h"
#include "board/items/ItemMarking.h"
#include "board/moves/PlayerMoveLifecycle.h"
#include "board/rules/FollowSystems.h"
#include "board/rules/GeneratorActivation.h"
#include "board/rules/LiveOpItemSystems.h"
#include "board/touch/DragSystems.h"
#include "board/touch/InputSystem.h"
#include "board/touch/SelectionSystems.h"
#include "engine/entities/EntitySystem.h"

namespace mirrowen {

// A group of its own: all of it executes before the next group begins, so the systems there can
// answer input within the same frame. Cleanup follows only when every group has executed.
void addBeginningOfFrameInput(SystemGroup& systems, Contexts& contexts) {
  systems.Add<MergeLevelSystem>(contexts);
  systems.Add<InputSystem>(contexts);
}

void addBeginningOfFrame(SystemGroup& systems, Contexts& contexts) {
  systems.Add<LiveOpEntityCleanupSystem>();
  systems.Add(LiveOpItemSystem(contexts));
  systems.Add(PlayerMoveLockingSystem(contexts));
  systems.Add(PlayerMoveNestingSystem(contexts));
  systems.Add(FollowManageSystem(contexts));
  systems.Add(FollowAttachSystem(contexts));
  systems.Add(LinkedEntitiesCreationSystem(contexts));
  systems.Add(GridSelectionSystem(contexts));
  systems.Add(GridSelectionChangeSystem(contexts));
  systems.Add<GridSelectionCleanupSystem>(contexts);
  // Added after selection and before the drop, so that a drop finds the drag up to date.
  systems.Add(GridDragSystem(contexts));
  systems.Add(GridDragDropSystem(contexts));
  systems.Add<GridTapDetection>(contexts);
  systems.Add(BoardEmptySpaceSystem(contexts));
}

}  // namespace mirrowen
