#include "meta/tutorials/TutorialBoardRestrictions.h"

#include <algorithm>

#include "board/entities/GameComponents.h"
#include "board/grid/GameGrid.h"
#include "board/rules/MergeUtils.h"

namespace mirrowen {

using Result = RestrictionResult;

static Result checkTile(Vector2Int tile, const ITutorialObjectHandler& target) {
  return std::ranges::count(target.GetTiles(), tile) > 0 ? Result::Allow : Result::Disallow;
}

Result TutorialBoardRestriction::check(const GameEntity& item, const Target& target) {
  if (!target) return Result::Optional;
  if (const GameEntity* wanted = target->GetGameEntity()) {
    // The tutorial may point at something that is fixed to the item.
    const auto* follow = wanted->find<FollowComponent>();
    const bool isFixedToIt = follow && !wanted->has<SelectableComponent>() && follow->entity == &item;
    return wanted == &item || isFixedToIt ? Result::Allow : Result::Disallow;
  }
  const auto* place = item.find<GridPositionComponent>();
  return place ? checkTile(place->position, *target) : Result::Disallow;
}

Result TutorialBoardRestriction::check(const GameGridNode& node, const Target& target) {
  return target ? checkTile(node.position, *target) : Result::Optional;
}

Result BoardDragRestriction::CanStartDrag(GameEntity& item) const {
  return check(item, m_end) == Result::Allow ? Result::Disallow : check(item, m_start);
}

Result BoardMergeRestriction::CanMerge(GameEntity& start, GameEntity& target) const {
  const bool canMerge =
      MergeUtils::CanEntitiesNormalMerge(start, target) || MergeUtils::CanEntitiesRecipeMerge(start, target);
  return canMerge ? BoardDragRestriction::CanEndDrag(start, target) : Result::Disallow;
}

Result BoardMergeRestriction::CanEndDrag(GameEntity& start, GameEntity& target) const {
  return MergeUtils::CanEntitiesNormalMerge(start, target) ? BoardDragRestriction::CanEndDrag(start, target)
                                                           : Result::Disallow;
}

GameEntityDefinition* GeneratorObjectRestriction::PeekNextGenerationRestriction(GameEntity& generator) const {
  const Result result = IsGeneratorRestricted(generator);
  return result == Result::Allow || result == Result::Optional ? m_restrictionQueue.front() : nullptr;
}

GameEntityDefinition* GeneratorObjectRestriction::PopNextGenerationRestriction(GameEntity& generator) {
  GameEntityDefinition* const next = PeekNextGenerationRestriction(generator);
  if (next) m_restrictionQueue.pop_front();
  return next;
}

}  // namespace mirrowen
