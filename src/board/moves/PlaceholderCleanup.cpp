#include "board/moves/PlaceholderCleanup.h"

#include <string>

#include "board/entities/GameComponents.h"
#include "board/entities/MoveComponents.h"
#include "board/moves/PlaceholderSolver.h"
#include "foundation/Log.h"

namespace mirrowen {
namespace {

GameMatcher abandoned() { return GameMatcher().AllOf<PlaceholderComponent>().NoneOf<LockedComponent>(); }

}  // namespace

PlayerMovePlaceholderCleanup::PlayerMovePlaceholderCleanup(Contexts& contexts)
    : m_placeholderCompletedMoveEntities(contexts.playerMove().GetGroup(
          PlayerMoveMatcher().AllOf<PlaceholdersComponent, CompletedComponent>())) {
  contexts.playerMove().onEntityWillBeDestroyed.add(
      *this, [](PlayerMoveEntity& move) { PlaceholderSolver::RemovePlaceholders(move); });
}

void PlayerMovePlaceholderCleanup::Cleanup() {
  for (PlayerMoveEntity* move : m_placeholderCompletedMoveEntities.GetEntities()) {
    PlaceholderSolver::RemovePlaceholders(*move);
    move->remove<PlaceholdersComponent>();
  }
}

PlaceholderUnlockCleanupSystem::PlaceholderUnlockCleanupSystem(Contexts& contexts) {
  m_collector.watch(contexts.game().GetGroup(abandoned()));
}

bool PlaceholderUnlockCleanupSystem::Filter(GameEntity& placeholder) {
  return abandoned().matches(placeholder);
}

void PlaceholderUnlockCleanupSystem::Execute(const std::vector<GameEntity*>& placeholders) {
  for (GameEntity* placeholder : placeholders) {
    const Vector2Int cell = placeholder->get<GridPositionComponent>().position;
    Log::MessageRelease(
        "PlaceholderUnlockCleanupSystem.Execute(): Found a placeholder that has lost it's owners and became "
        "unlocked automatically. Cleaning up. " +
        std::to_string(cell.x) + ", " + std::to_string(cell.y));
    placeholder->Destroy();
  }
}

}  // namespace mirrowen
