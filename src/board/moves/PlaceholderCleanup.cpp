/*
 * Takes placeholders off the board once nobody needs them. A move gives its own back on completion
 * or destruction, and a rule on the game entities catches those that have lost their locks in some
 * other way.
 */
#include "board/moves/PlaceholderCleanup.h"

#include <string>

#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/entities/MoveComponents.h"
#include "board/moves/PlaceholderSolver.h"
#include "engine/entities/EntityRule.h"
#include "foundation/Log.h"

namespace mirrowen {
namespace {

GameMatcher abandoned() { return GameMatcher().AllOf<PlaceholderComponent>().NoneOf<LockedComponent>(); }

}  // namespace

Ref<System> PlayerMovePlaceholderCleanup(Contexts& contexts) {
  const auto fits = PlayerMoveMatcher().AllOf<PlaceholdersComponent, CompletedComponent>();
  const Ref<System> system = cleanup(contexts.playerMove(), fits, [](PlayerMoveEntity& move) {
    PlaceholderSolver::RemovePlaceholders(move);
    // Comes last, because RemovePlaceholders reads the list in this component. Afterwards the move
    // no longer fits, and its destruction finds nothing more to release.
    move.remove<PlaceholdersComponent>();
  });
  // Covers a move that goes before it was completed.
  contexts.playerMove().onEntityWillBeDestroyed.add(
      *system, [](PlayerMoveEntity& move) { PlaceholderSolver::RemovePlaceholders(move); });
  return system;
}

Ref<System> PlaceholderUnlockCleanupSystem(Contexts& contexts) {
  return rule(contexts.game(), abandoned(), [](GameEntity& placeholder) {
    const Vector2Int cell = placeholder.get<GridPositionComponent>().position;
    Log::MessageRelease(
        "PlaceholderUnlockCleanupSystem.Execute(): Found a placeholder that has lost it's owners and became "
        "unlocked automatically. Cleaning up. " +
        std::to_string(cell.x) + ", " + std::to_string(cell.y));
    placeholder.Destroy();
  });
}

}  // namespace mirrowen
