/*
 * Works out the answers of the tutorial's board restrictions. The check functions turn one item or
 * node and one target into Allow, Disallow or, without a target, Optional; the selection, drag and
 * merge rules combine these answers. The generator rule hands out its queued items from the front.
 */
#include "meta/tutorials/TutorialBoardRestrictions.h"

#include "board/entities/GameComponents.h"
#include "board/grid/GameGrid.h"
#include "board/rules/MergeUtils.h"
#include "foundation/CollectionUtil.h"

namespace mirrowen {

using Result = RestrictionResult;

static Result checkTile(Vector2Int tile, const ITutorialObjectHandler& target) {
  return contains(target.GetTiles(), tile) ? Result::Allow : Result::Disallow;
}

static bool follows(const GameEntity& follower, const GameEntity& leader) {
  const auto* follow = follower.find<FollowComponent>();
  return follow && follow->entity == &leader;
}

Result TutorialBoardRestriction::check(const GameEntity& item, const Target& target) {
  if (!target) return Result::Optional;
  if (const GameEntity* wanted = target->GetGameEntity()) {
    // The tutorial may point at something that is fixed to the item.
    const bool isFixedToIt = !wanted->has<SelectableComponent>() && follows(*wanted, item);
    return wanted == &item || isFixedToIt ? Result::Allow : Result::Disallow;
  }
  // Reached when the target exists but has no entity: then the item's tile decides, and an item
  // without a grid position is refused.
  const auto* place = item.find<GridPositionComponent>();
  return place ? checkTile(place->position, *target) : Result::Disallow;
}

Result TutorialBoardRestriction::check(const GameGridNode& node, const Target& target) {
  return target ? checkTile(node.position, *target) : Result::Optional;
}

// Whatever goes with the wanted item stands for it.
Result BoardSelectionRestriction::CanBeSelected(GameEntity& item) const {
  const GameEntity* wanted = m_target ? m_target->GetGameEntity() : nullptr;
  return wanted && follows(*wanted, item) ? Result::Allow : check(item, m_target);
}

Result BoardDragRestriction::CanStartDrag(GameEntity& item) const {
  // With start A and end B, A is allowed, while B and a third item C are refused. Without a start,
  // C gets Optional but B is still refused.
  return check(item, m_end) == Result::Allow ? Result::Disallow : check(item, m_start);
}

Result BoardMergeRestriction::CanMerge(GameEntity& start, GameEntity& target) const {
  const bool canMerge =
      MergeUtils::CanEntitiesNormalMerge(start, target) || MergeUtils::CanEntitiesRecipeMerge(start, target);
  // The qualified call skips the override below, which accepts normal merges alone and would
  // refuse a recipe merge.
  return canMerge ? BoardDragRestriction::CanEndDrag(start, target) : Result::Disallow;
}

Result BoardMergeRestriction::CanEndDrag(GameEntity& start, GameEntity& target) const {
  return MergeUtils::CanEntitiesNormalMerge(start, target) ? BoardDragRestriction::CanEndDrag(start, target)
                                                           : Result::Disallow;
}

GameEntityDefinition* GeneratorObjectRestriction::PeekNextGenerationRestriction(GameEntity& generator) const {
  const Result result = IsGeneratorRestricted(generator);
  // An empty queue answers None, so front is not called on it.
  return result == Result::Allow || result == Result::Optional ? m_restrictionQueue.front() : nullptr;
}

GameEntityDefinition* GeneratorObjectRestriction::PopNextGenerationRestriction(GameEntity& generator) {
  GameEntityDefinition* const next = PeekNextGenerationRestriction(generator);
  // Only an item that was handed out leaves the queue. A null at the front would block it, and
  // itemsOf lets none in.
  if (next) m_restrictionQueue.pop_front();
  return next;
}

}  // namespace mirrowen
