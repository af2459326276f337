/*
 * Fills the last of the groups that EcsSystemsTask runs each frame, after input, game logic and
 * view. Goal marking is added first, then the removal of dead entities, the end of the player's
 * move, and saving.
 */
#include "board/entities/Contexts.h"
#include "board/frame/BoardSaveSystem.h"
#include "board/frame/DeathSystem.h"
#include "board/frame/SystemGroups.h"
#include "board/items/DiscoverySystems.h"
#include "board/items/ItemMarking.h"
#include "board/moves/PlaceholderCleanup.h"
#include "board/moves/PlayerMoveLifecycle.h"
#include "board/rules/GameplayEvents.h"
#include "board/rules/GeneratorCharge.h"
#include "board/rules/GoalMarking.h"
#include "board/view/DecoratorSystems.h"
#include "engine/entities/EntitySystem.h"

namespace mirrowen {

void addEndOfFrame(SystemGroup& systems, Contexts& contexts) {
  systems.Add(EventActivateSystem(contexts));
  systems.Add(MaxLevelMarkingSystem(contexts))
      .Add<OrderGoalMarkingSystem>(contexts)
      .Add(EntityGoalMarkingSystem(contexts))
      .Add(RecipeMarkingSystem(contexts))
      .Add<CompleteGoalCheckingSystem>(contexts)
      .Add(GoalMarkingOrderUIUpdateSystem(contexts))
      .Add<GridHighlightDecoratorSystem>(contexts);
  systems.Add(ItemCreationObserverSystem(contexts));
  systems.Add<EmptyInventoryCleanupSystem>(contexts);
  // After the marking systems, which still find an item that dies in this frame.
  systems.Add(DeathSystem(contexts));
  systems.Add<PlayerMoveCompleteSystem>(contexts);
  systems.Add(PlayerMovePlaceholderCleanup(contexts));
  systems.Add(PlaceholderUnlockCleanupSystem(contexts));
  // Stays last: savedItems() leaves out dead entities and placeholders, so both cleanups above
  // have to be through for the save to match the board.
  systems.Add<BoardSaveSystem>(contexts);
}

}  // namespace mirrowen
