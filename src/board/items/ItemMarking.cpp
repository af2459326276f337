/*
 * Keeps three marks on items up to date as entities change: the place on the merge path, whether a
 * recipe takes the item, and whether it is at the end of its path. MergeLevelSystem has to place
 * an item first, since the rule for the end of the path matches on the component that it adds. The
 * recipe mark does not depend on the other two.
 */
#include "board/items/ItemMarking.h"

#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/entities/MoveActions.h"
#include "board/grid/GameGrid.h"
#include "board/grid/GameNodeFilter.h"
#include "board/grid/IGridHandler.h"
#include "board/items/GameMergeModel.h"
#include "board/items/RecipeModel.h"
#include "content/data/gameplay/ItemBasicComponents.h"
#include "engine/entities/EntityRule.h"
#include "foundation/Injection.h"

namespace mirrowen {

// An item leaves this group as soon as it has its MergeLevelComponent, so none is placed twice.
// One without a path stays in it.
MergeLevelSystem::MergeLevelSystem(Contexts& contexts)
    : m_matchablesWithoutAPath(contexts.game().GetGroup(
          GameMatcher().AllOf<MatchableComponent, DefinitionComponent>().NoneOf<MergeLevelComponent>())) {}

void MergeLevelSystem::Activate() {
  const auto place = [](GameEntity& item) {
    const auto& model = Injection::Need<GameMergeModel>();
    const GameEntityDefinition* definition = item.definition();
    MergePath* path = definition ? model.GetPath(*definition) : nullptr;
    if (path) item.add<MergeLevelComponent>(path, path->GetLevelNumber(*definition));
  };
  m_matchablesWithoutAPath.onEntityAdded.add(
      *this, [place](GameEntity& item, const ComponentChange&) { place(item); });
  // The listener hears of later arrivals; items that were in the group before have to be gone
  // through here, or they would stay without a level.
  for (GameEntity* item : m_matchablesWithoutAPath.GetEntities()) place(*item);
}

Ref<System> RecipeMarkingSystem(Contexts& contexts) {
  // A blocker counts when it comes and when it goes, since both can change which item on the node
  // can be merged.
  const RuleCauses<GameEntity> causes{{GameMatcher()
                                           .AllOf<GridPositionComponent, MatchableComponent>()
                                           .NoneOf<LockedComponent, DeadComponent>()},
                                      {GameMatcher()
                                           .AllOf<GridPositionComponent, BlockerComponent>()
                                           .NoneOf<LockedComponent, DeadComponent>(),
                                       GroupEvent::AddedOrRemoved}};
  const GameBlockerNodeFilter mergeable(
      GameMatcher().AllOf<MatchableComponent, DraggableComponent>().NoneOf<LockedComponent, DeadComponent>());
  return rule(contexts.game(), causes, [mergeable](GameEntity& changed) {
    const auto& recipes = Injection::Need<RecipeModel>();
    const GameGridNode* node = NodeOf(changed);
    // The changed entity may be the blocker, so the item to mark is looked up on its node.
    GameEntity* item = node ? mergeable.First(*node) : nullptr;
    const GameEntityDefinition* definition = item ? item->definition() : nullptr;
    if (definition) item->setFlag<RecipeComponent>(!recipes.GetRecipesForEntity(*definition).empty());
  });
}

Ref<System> MaxLevelMarkingSystem(Contexts& contexts) {
  const auto fits = GameMatcher().AllOf<MergeLevelComponent, GridPositionComponent, CollectableComponent>();
  return rule(contexts.game(), RuleCauses<GameEntity>{{fits}}, [](GameEntity& item) {
    const auto* place = item.find<MergeLevelComponent>();
    if (place) item.setFlag<MaxLevelComponent>(place->IsMaxLevel());
  });
}

}  // namespace mirrowen
