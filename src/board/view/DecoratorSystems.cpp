/*
 * Keeps what is drawn on the cells in step with the entities. One system switches the decorators
 * on and off with the board, the other two redraw the selection mark and the cell colours. Group
 * watchers and the orders event draw nothing themselves: they raise a system's m_execute, and its
 * next Execute takes that down and redraws from what the groups hold then. However many changes
 * come between two Executes, they cost one redraw.
 */
#include "board/view/DecoratorSystems.h"

#include <algorithm>

#include "board/entities/GameComponents.h"
#include "board/grid/GameGrid.h"
#include "board/grid/IGridHandler.h"
#include "board/managers/IBoardManager.h"
#include "board/orders/AbstractOrdersManager.h"
#include "board/orders/OrderEvents.h"
#include "board/view/GridDecorators.h"
#include "content/data/gameplay/EconomyAndRewardComponents.h"
#include "content/data/gameplay/ItemBasicComponents.h"
#include "foundation/Injection.h"
#include "foundation/MetaBus.h"
#include "ui/sound/HapticsController.h"

namespace mirrowen {
namespace {

// May be null, so each caller tests it before use.
GridDecorators* decorators() { return Injection::Need<IGridHandler>().gridDecorators(); }

// Sets a mark whenever an entity comes to the group or leaves it.
void watch(const Object& owner, const Group<GameEntity>& group, bool& mark) {
  // Holds the mark by reference, so the mark must live as long as the owner does. Both callers
  // pass themselves and their own field.
  const auto note = [&mark](GameEntity&, const ComponentChange&) { mark = true; };
  group.onEntityAdded.add(owner, note);
  group.onEntityRemoved.add(owner, note);
}

}  // namespace

void DecoratorsSystem::Activate() {
  if (GridDecorators* shown = decorators()) shown->Activate();
}

void DecoratorsSystem::Deactivate() {
  if (GridDecorators* shown = decorators()) shown->Deactivate();
}

SelectDecoratorSystem::SelectDecoratorSystem(Contexts& contexts)
    : m_selectGroup(
          contexts.game().GetGroup(GameMatcher()
                                       .AllOf<SelectedComponent, GridPositionComponent>()
                                       .NoneOf<DeadComponent, LockedComponent, GridDragPosition>())) {
  watch(*this, m_selectGroup, m_execute);
}

void SelectDecoratorSystem::Execute() {
  if (!std::exchange(m_execute, false)) return;
  const GridDecorators* shown = decorators();
  if (!shown || !shown->m_selectionDecorator) return;
  // The group leaves out dragged, locked and dead items, so a selected item that is picked up
  // gives null here and the mark goes. When it is put down it enters the group again, and the mark
  // returns.
  if (GameEntity* selected = m_selectGroup.GetSingleEntity()) {
    shown->m_selectionDecorator->Show(*selected);
    if (const auto* haptics = Injection::Get<HapticsController>())
      haptics->TriggerHaptic(HapticFeature::Select);
  } else {
    shown->m_selectionDecorator->Clear();
  }
}

GridHighlightDecoratorSystem::GridHighlightDecoratorSystem(Contexts& contexts)
    : m_goalTargets(
          contexts.game().GetGroup(GameMatcher()
                                       .AllOf<GridPositionComponent>()
                                       .AnyOf<GoalTargetComponent, LiveOpTargetComponent>()
                                       .NoneOf<LockedComponent, DeadComponent, GridDragPosition>())),
      m_blockerEntities(
          contexts.game().GetGroup(GameMatcher()
                                       .AllOf<BlockerComponent>()
                                       .NoneOf<BonusItemComponent, LockedComponent, DeadComponent>())) {
  watch(*this, m_goalTargets, m_execute);
  watch(*this, m_blockerEntities, m_execute);
}

void GridHighlightDecoratorSystem::Activate() {
  // The first Execute must paint the whole board, even when no group has changed since.
  m_execute = true;
  // Kept on m_changes and not on the system, so that Deactivate can drop this listener alone. The
  // group watchers belong to the system and stay.
  hearMeta<ActiveOrdersChangedEvent>(m_changes, [this](const auto&) { m_execute = true; });
}

void GridHighlightDecoratorSystem::Deactivate() {
  m_execute = false;
  m_changes.stopListening();
}

static bool isInReadyOrder(const GameEntity& item) {
  const auto& board = Injection::Need<IBoardManager>();
  if (!board.orders() || !item.definition()) return false;
  const auto orders = board.orders()->GetAllOrdersForItem(*item.definition());
  // One ready order is enough. An item that no order asks for gives false.
  return std::ranges::any_of(orders, [](const GameplayOrder* order) { return order->isOrderReady(); });
}

void GridHighlightDecoratorSystem::Execute() {
  if (!std::exchange(m_execute, false)) return;
  const GameGrid* grid = CurrentGrid();
  const GridDecorators* shown = decorators();
  if (!grid || !shown || !shown->m_gridHighlightDecorator) return;
  // Every cell starts at None, so one whose item has gone loses its colour without anybody keeping
  // track of it.
  std::vector<ItemStatus> status(grid->GetNodes().size(), ItemStatus::None);
  const auto mark = [&](const GameEntity& item, ItemStatus wanted) {
    const auto* cell = item.find<GridPositionComponent>();
    if (cell && grid->InBounds(cell->position)) status[grid->indexOf(cell->position)] = wanted;
  };
  for (const GameEntity* item : m_goalTargets.GetEntities()) {
    // Live-op targets count as ready without a look at the orders.
    const bool isReady = item->has<LiveOpTargetComponent>() || isInReadyOrder(*item);
    mark(*item, isReady ? ItemStatus::ReadyOrder : ItemStatus::PartialOrder);
  }
  // Comes after the goal targets because the later mark wins: a cell set to ReadyOrder above ends
  // as Locked when a blocker lies there too.
  for (const GameEntity* item : m_blockerEntities.GetEntities()) mark(*item, ItemStatus::Locked);
  for (const GameGridNode* node : grid->GetNodes()) {
    shown->m_gridHighlightDecorator->SetHighlight(node->position, status[grid->indexOf(node->position)]);
  }
}

}  // namespace mirrowen
