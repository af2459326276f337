/*
 * Matches a list of wanted definitions against actual items, first those brought by the move, then
 * those on the board. Each match shortens the list, and what remains at the end is missing.
 */
#include "board/rules/RequiredItems.h"

#include <algorithm>

#include "board/entities/MoveActions.h"
#include "board/entities/MoveComponents.h"
#include "board/rules/BoardItemSolver.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "foundation/Injection.h"

namespace mirrowen {
namespace {

// Takes off the list what the items are, each of them once.
void strikeOff(std::vector<const GameEntityDefinition*>& required, const std::vector<GameEntity*>& items) {
  // One item strikes off one entry: with A, A, B required, the items A and C leave A and B. The
  // list must hold no nulls here, since the id of each entry is read.
  for (const GameEntity* item : items) {
    const auto* definition = item->definition();
    const auto met = std::ranges::find_if(
        required, [&](const auto* wanted) { return definition && wanted->id() == definition->id(); });
    if (met != required.end()) required.erase(met);
  }
}

std::vector<GameEntity*> claimedBefore(Contexts& contexts, const PlayerMoveEntity& asking) {
  GameEntityList claimed;
  const auto& claims = contexts.playerMove().GetGroup(
      PlayerMoveMatcher().AnyOf<ConsumeAction, ConsumeTriggerAction, ConsumeTargets>());
  for (const PlayerMoveEntity* move : claims.GetEntities()) {
    // The asking move is skipped, since its own items are no rival claim.
    if (move == &asking) continue;
    if (const auto* action = move->find<ConsumeAction>()) claimed.AddRange(action->entities.entities());
    if (const auto* action = move->find<ConsumeTriggerAction>())
      claimed.AddRange(action->entities.entities());
    if (const auto* brought = move->find<ConsumeTargets>()) claimed.AddRange(brought->targets.entities());
  }
  return claimed.entities();
}

}  // namespace

RequiredItems RequiredItems::Find(Contexts& contexts,
                                  const PlayerMoveEntity& move,
                                  std::vector<const GameEntityDefinition*> required) {
  RequiredItems items;
  std::erase(required, nullptr);
  if (const auto* brought = move.find<ConsumeTargets>()) items.found = brought->targets.entities();
  strikeOff(required, items.found);
  // Enough was brought, so the board need not be searched.
  if (required.empty()) return items;

  std::vector<GameEntity*> ignored = claimedBefore(contexts, move);
  // What was brought has already been counted and must not be found a second time.
  ignored.insert(ignored.end(), items.found.begin(), items.found.end());
  const auto more = Injection::Need<BoardItemSolver>().FindTargetsOnBoard(required, ignored);
  strikeOff(required, more);
  // Found may be filled even when something is missing, so a caller has to look at missing before
  // it consumes anything.
  if (!required.empty()) items.missing = required.front();
  items.found.insert(items.found.end(), more.begin(), more.end());
  return items;
}

}  // namespace mirrowen
