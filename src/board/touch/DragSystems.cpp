/*
 * Carries the selected item along with a drag and turns the release into a player move. The two
 * systems share GridDragPosition on the item: the first sets it while the finger moves, the second
 * reads it, copies it into a DragDropAction and removes it. An item without it was never picked
 * up, and its release makes no move.
 */
#include "board/touch/DragSystems.h"

#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/entities/MoveActions.h"
#include "board/entities/ViewComponents.h"
#include "board/grid/GameGrid.h"
#include "board/grid/GameNodeFilter.h"
#include "board/grid/IBoardRestrictions.h"
#include "board/grid/IGridHandler.h"
#include "board/moves/PlayerMoveFactory.h"
#include "content/data/gameplay/ItemBasicComponents.h"
#include "engine/entities/EntityRule.h"
#include "foundation/Injection.h"

namespace mirrowen {

// Null both when the gesture has no target and when the target's entity is no longer there.
static GameEntity* targetOf(const InputEntity& gesture) {
  const auto* target = gesture.find<InputTargetComponent>();
  return target ? target->entity.get() : nullptr;
}

Ref<System> GridDragSystem(Contexts& contexts) {
  const auto& held = contexts.game().GetGroup(GameMatcher().AllOf<SelectedComponent, SelectionInput>());
  const auto fits = InputMatcher().AllOf<InputTargetComponent, ViewPositionComponent, DragGestureComponent>();
  const auto holds = [](InputEntity& gesture) {
    return targetOf(gesture) && gesture.has<StartGridViewPosition>() && gesture.has<DragGestureComponent>();
  };
  const GameBlockerNodeFilter draggableFilter(
      GameMatcher().AllOf<SelectableComponent, DraggableComponent>().NoneOf<DeadComponent>());
  const auto apply = [&held, draggableFilter](const std::vector<InputEntity*>& gestures) {
    // With none or several items held, it would be unclear which one follows the finger.
    if (held.count() != 1) return;
    GameEntity& item = *held.GetSingleEntity();
    if (Injection::Need<IBoardRestrictions>().IsDragStartRestricted(item)) return;
    const GameGridNode* node = NodeOf(item);
    // An item in a cell must be the one the filter finds first there; one without a cell skips
    // this test.
    if (node && draggableFilter.First(*node) != &item) return;
    // When several gestures come in one batch, the last one counts. Its view position is in cells
    // with fractions, as InputSystem writes it.
    const Vector3 finger = gestures.back()->get<ViewPositionComponent>().position;
    item.set<GridDragPosition>(Vector2{finger.x, finger.y});
  };
  return rule(contexts.input(), fits, holds, apply);
}

Ref<System> GridDragDropSystem(Contexts& contexts) {
  const auto fits =
      InputMatcher().AllOf<InputTargetComponent, DragGestureComponent, CompletePhaseComponent>();
  const auto holds = [](InputEntity& gesture) {
    return targetOf(gesture) && gesture.has<DragGestureComponent>() && gesture.has<CompletePhaseComponent>();
  };
  return rule(contexts.input(), fits, holds, [&contexts](InputEntity& gesture) {
    const GameGrid* grid = CurrentGrid();
    if (!grid) return;
    GameEntity& item = *targetOf(gesture);
    const auto* held = item.find<GridDragPosition>();
    if (!held) return;
    // Copied, because the component it comes from is removed below.
    const Vector2 position = held->position;
    // The nearest cell takes the drop: (2.6, 3.4) becomes (3, 3). The place is that of the last
    // drag step the item took, not one worked out anew from the release.
    GameGridNode* node = grid->GetNode(roundToInt(position));
    const auto& restrictions = Injection::Need<IBoardRestrictions>();
    // A forbidden cell is replaced by the item's own. Outside the grid, node stays null and goes
    // into the move as null.
    if (node && restrictions.IsDragEndRestricted(item, *node)) node = NodeOf(item);
    PlayerMoveEntity& move = contexts.playerMove().entityFactory().CreateAction<DragDropAction>(nullptr);
    auto& drop = move.get<DragDropAction>();
    drop.entity = &item;
    drop.dragDropNode = node;
    drop.dragDropPosition = position;
    drop.dragDropScreenPosition = gesture.get<ScreenPositionComponent>().position;
    item.remove<GridDragPosition>();
  });
}

}  // namespace mirrowen
