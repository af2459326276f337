#include "board/touch/DragSystems.h"

#include "board/entities/GameComponents.h"
#include "board/entities/MoveActions.h"
#include "board/entities/ViewComponents.h"
#include "board/grid/GameGrid.h"
#include "board/grid/IBoardRestrictions.h"
#include "board/grid/IGridHandler.h"
#include "board/moves/PlayerMoveFactory.h"
#include "content/data/gameplay/ItemBasicComponents.h"
#include "foundation/Injection.h"

namespace mirrowen {

static GameEntity* targetOf(const InputEntity& gesture) {
  const auto* target = gesture.find<InputTargetComponent>();
  return target ? target->entity.get() : nullptr;
}

GridDragSystem::GridDragSystem(Contexts& contexts)
    : m_held(contexts.game().GetGroup(GameMatcher().AllOf<SelectedComponent, SelectionInput>())),
      m_draggableFilter(
          GameMatcher().AllOf<SelectableComponent, DraggableComponent>().NoneOf<DeadComponent>()) {
  m_collector.watch(contexts.input().GetGroup(
      InputMatcher().AllOf<InputTargetComponent, ViewPositionComponent, DragGestureComponent>()));
}

bool GridDragSystem::Filter(InputEntity& gesture) {
  return targetOf(gesture) && gesture.has<StartGridViewPosition>() && gesture.has<DragGestureComponent>();
}

void GridDragSystem::Execute(const std::vector<InputEntity*>& gestures) {
  if (m_held.count() != 1) return;
  GameEntity& item = *m_held.GetSingleEntity();
  if (Injection::Need<IBoardRestrictions>().IsDragStartRestricted(item)) return;
  const GameGridNode* node = NodeOf(item);
  if (node && m_draggableFilter.First(*node) != &item) return;
  const Vector3 finger = gestures.back()->get<ViewPositionComponent>().position;
  item.set<GridDragPosition>(Vector2{finger.x, finger.y});
}

GridDragDropSystem::GridDragDropSystem(Contexts& contexts) : m_playerMove(contexts.playerMove()) {
  m_collector.watch(contexts.input().GetGroup(
      InputMatcher().AllOf<InputTargetComponent, DragGestureComponent, CompletePhaseComponent>()));
}

bool GridDragDropSystem::Filter(InputEntity& gesture) {
  return targetOf(gesture) && gesture.has<DragGestureComponent>() && gesture.has<CompletePhaseComponent>();
}

void GridDragDropSystem::Execute(const std::vector<InputEntity*>& gestures) {
  const GameGrid* grid = CurrentGrid();
  if (!grid) return;
  const auto& restrictions = Injection::Need<IBoardRestrictions>();
  for (InputEntity* gesture : gestures) {
    GameEntity& item = *targetOf(*gesture);
    const auto* held = item.find<GridDragPosition>();
    if (!held) continue;
    const Vector2 position = held->position;
    GameGridNode* node = grid->GetNode(roundToInt(position));
    if (node && restrictions.IsDragEndRestricted(item, *node)) node = NodeOf(item);

    PlayerMoveEntity& move = m_playerMove.entityFactory().CreateAction<DragDropAction>(nullptr);
    auto& drop = move.get<DragDropAction>();
    drop.entity = &item;
    drop.dragDropNode = node;
    drop.dragDropPosition = position;
    drop.dragDropScreenPosition = gesture->get<ScreenPositionComponent>().position;
    item.remove<GridDragPosition>();
  }
}

}  // namespace mirrowen
