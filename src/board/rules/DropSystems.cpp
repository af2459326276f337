/*
 * Decides where an item ends up when the player lets go of it. AbstractDropSystem wraps each rule
 * in the same frame: the rule says whether it takes the drop, and if it does, the DragDropAction
 * is removed from the move. The order in which the systems run is thus their priority, and the
 * systems have to be registered accordingly. Storing and merging end with the item dead, while
 * swapping and returning keep it and record a SwapAction.
 */
#include "board/rules/DropSystems.h"

#include "board/GameEvents.h"
#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/entities/MoveActions.h"
#include "board/entities/MoveComponents.h"
#include "board/grid/GameGridGraph.h"
#include "board/grid/GameNodeFilter.h"
#include "board/grid/IBoardRestrictions.h"
#include "board/grid/IGridHandler.h"
#include "board/grid/SpawnSolver.h"
#include "board/managers/IBoardManager.h"
#include "board/managers/InventoryManager.h"
#include "board/rules/ItemBanner.h"
#include "board/rules/MergeUtils.h"
#include "board/screen/InventoryButtonController.h"
#include "content/data/gameplay/ItemBasicComponents.h"
#include "content/data/gameplay/Recipes.h"
#include "engine/entities/EntityRule.h"
#include "meta/ITutorialManager.h"
#include "ui/framework/OstrelUIController.h"

namespace mirrowen {
namespace {

void selectFirst(const std::vector<GameEntity*>& items) {
  for (GameEntity* item : items) {
    // Items that can't be selected are skipped, and the search stops at the first that can. If
    // there is none, nothing is selected.
    if (!item->has<SelectableComponent>()) continue;
    item->set<SelectedComponent>();
    return;
  }
}

// Brings the item back to where it stands, or to where it stands now.
void recordSwap(Contexts& contexts, GameEntity& item, GameEntity* other) {
  // A null `other` stands for a move without a partner, either to a free cell or back home. The
  // grid positions are not touched here, so the caller has to set them first.
  PlayerMoveEntity& node =
      contexts.playerMove().entityFactory().CreateNewActionOrExtendTarget<SwapAction>(item);
  auto& swap = node.get<SwapAction>();
  swap.trigger = &item;
  swap.entity = other;
}

}  // namespace

Ref<System> AbstractDropSystem(Contexts& contexts, TakeDrop take) {
  // Matches on the DragDropAction alone, so removing it is what keeps the later systems from
  // seeing the drop.
  const auto drops = PlayerMoveMatcher().AllOf<DragDropAction>();
  return rule(contexts.playerMove(), drops, [take = std::move(take)](PlayerMoveEntity& move) {
    const auto& drop = move.get<DragDropAction>();
    GameEntity* item = drop.entity.get();
    // Without its item the drop is over.
    if (!item || take(move, drop, *item)) move.remove<DragDropAction>();
  });
}

Ref<System> InventoryDropSystem(Contexts& contexts) {
  return AbstractDropSystem(contexts, [](PlayerMoveEntity&, const DragDropAction& drop, GameEntity& item) {
    const auto* ui = Injection::Get<OstrelUIController>();
    // The storage button lies outside the grid, so a drop with a node is left to the other
    // systems.
    if (drop.dragDropNode || !ui || item.has<DeadComponent>() || item.has<CollectedComponent>()) return false;
    if (!ui->RaycastSearch<InventoryButtonController>(drop.dragDropScreenPosition, true)) return false;
    const auto& restrictions = Injection::Need<IBoardRestrictions>();
    auto& board = Injection::Need<IBoardManager>();
    if (!board.inventory() || restrictions.IsStoragePutRestricted(item)) {
      return false;
    }
    // A refusal shows its banner and still returns false. Since there is no node, merge and swap
    // refuse as well, and the drop falls through to the way back.
    switch (board.inventory()->StoreGameEntity(item)) {
      case InvalidStorageReason::StorageFull:
        ShowBannerAtCell(item, &ScreenBannerController::ShowStorageFull);
        return false;
      case InvalidStorageReason::InvalidItem:
        ShowBannerAtCell(item, &ScreenBannerController::ShowCantStoreItem);
        return false;
      case InvalidStorageReason::None:
        break;
    }
    Injection::Need<ITutorialManager>().SetTutorialCompleted(CmsId::parse("Game-Storage"));
    // Follows the switch, so that the item dies on the board only when the storage has accepted
    // it.
    item.set<DeadComponent>();
    tellMeta(InventoryPutEvent());
    return true;
  });
}

Ref<System> DragDropMergeSystem(Contexts& contexts) {
  const auto take = [&contexts](PlayerMoveEntity& move, const DragDropAction& drop, GameEntity& item) {
    if (!drop.dragDropNode || item.has<DeadComponent>()) return false;
    const MergeResultData merge =
        MergeUtils::FindNodeMergeInRange(item, *drop.dragDropNode, drop.dragDropPosition);
    if (!merge.success) return false;
    // Spawned on the target's cell while both sources are still alive, so that a failed spawn
    // leaves them as they were and the drop goes on to the next system.
    const auto results = SpawnSolver::SpawnLevelLayoutItem(merge.nodeTarget->position, merge.resultEntity);
    // Two items are never given for nothing.
    if (results.empty()) return false;
    SpawnSolver::Spread(results);

    GameEntity& target = *merge.targetEntity;
    // Both sources die, the target too, even though the result takes its place: the result is a
    // new entity and not the target changed.
    target.set<DeadComponent>();
    item.set<DeadComponent>();
    PlayerMoveFactory& factory = contexts.playerMove().entityFactory();
    auto& match = factory.CreateAction<MatchAction>(&move).get<MatchAction>();
    match.entities.AddRange({&target, &item});
    match.target = &target;
    move.set<TargetComponent>(&target);
    if (merge.type == MergeType::Recipe) {
      factory.CreateAction<RecipeAction>(&move).get<RecipeAction>().recipe = merge.mergePayload;
    }

    // The aggregate ties both sources to the first result, even where a recipe gives several.
    contexts.aggregate().CreateAggregate(results.front(), {&target, &item}).set<MatchAggregateComponent>();

    selectFirst(results);
    const auto& handler = Injection::Need<IGridHandler>();
    for (GameEntity* result : results) {
      // A recipe may give several items: each further one has a node of its own.
      factory.CreateNewActionOrExtend<LevelUpAction>(&move).get<LevelUpAction>().entity = result;
      tellMeta(GameEvents::ObjectCreated{{}, result});
      tellMeta(GameEvents::ObjectsMerged{{}, &item, &target, result, handler.boardManager()});
    }
    return true;
  };
  return AbstractDropSystem(contexts, take);
}

Ref<System> DragDropSwapSystem(Contexts& contexts) {
  const auto take = [&contexts](PlayerMoveEntity&, const DragDropAction& drop, GameEntity& item) {
    static const GameBlockerNodeFilter movable(
        GameMatcher()
            .AllOf<DraggableComponent, GridPositionComponent>()
            .NoneOf<BlockerComponent, LockedComponent, DeadComponent>());
    if (!drop.dragDropNode || item.has<DeadComponent>()) return false;
    GameEntity* target = movable.First(*drop.dragDropNode);
    // No movable item and an occupied cell means that something fixed or locked stands there. Only
    // a cell without any entities counts as free.
    if (!target && drop.dragDropNode->entitiesCount() > 0) return false;
    auto& restrictions = Injection::Need<IBoardRestrictions>();
    if ((target ? restrictions.IsDragEndRestricted(item, *target)
                : restrictions.IsDragEndRestricted(item, *drop.dragDropNode))) {
      return false;
    }

    // The start has to be read before the item is moved. An item from (2, 3) dropped on (4, 3)
    // goes to (4, 3), and the target goes to the saved (2, 3); read later, both would end on (4,
    // 3).
    const Vector2Int start = item.get<GridPositionComponent>().position;
    item.set<GridPositionComponent>(drop.dragDropNode->position);
    if (target) target->set<GridPositionComponent>(start);
    recordSwap(contexts, item, target);
    // This is only a message: by now the two have changed places, and the drop counts as taken
    // either way.
    if (target && MergeUtils::IsKeptByOpenedChest(item, *target))
      ShowBanner(*target, &ScreenBannerController::ShowOpenedChest);
    return true;
  };
  return AbstractDropSystem(contexts, take);
}

Ref<System> DragDropReturnSystem(Contexts& contexts) {
  // Takes the drop without looking at node or item state, so it has to come last; a system that
  // ran after it would find no DragDropAction.
  const auto take = [&contexts](PlayerMoveEntity&, const DragDropAction&, GameEntity& item) {
    recordSwap(contexts, item, nullptr);
    return true;
  };
  return AbstractDropSystem(contexts, take);
}

}  // namespace mirrowen
