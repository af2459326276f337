/*
 * Turns a press on the board into one selected item and announces it. The rule for gestures looks
 * up the node under the start position and links gesture and item both ways, through
 * SelectionInput and InputTargetComponent, before it sets SelectedComponent. The change rule
 * reacts to that component, takes the selection from the other items and tells GridSelectionEvent.
 * When a gesture entity is destroyed, the cleanup system removes SelectionInput but leaves
 * SelectedComponent, so the item stays selected.
 */
#include "board/touch/SelectionSystems.h"

#include <algorithm>

#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/grid/GameGrid.h"
#include "board/grid/GameNodeFilter.h"
#include "board/grid/GridBuyback.h"
#include "board/grid/GridEvents.h"
#include "board/grid/IBoardRestrictions.h"
#include "board/grid/IGridHandler.h"
#include "content/data/gameplay/ItemBasicComponents.h"
#include "content/data/gameplay/TriggerAndActivationComponents.h"
#include "engine/entities/EntityRule.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Injection.h"
#include "foundation/MetaBus.h"

namespace mirrowen {

template <class E>
static void tell(GameEntity& item) {
  E event;
  event.selectedGameEntity = &item;
  tellMeta(event);
}

Ref<System> GridSelectionSystem(Contexts& contexts) {
  const auto fits = InputMatcher().AllOf<RunningPhaseComponent, StartGridPosition>();
  const auto holds = [](InputEntity& gesture) { return gesture.has<StartGridPosition>(); };
  const GameBlockerNodeFilter selectableFilter(
      GameMatcher().AllOf<SelectableComponent>().NoneOf<DeadComponent, LockedComponent>());
  return rule(contexts.input(), fits, holds, [selectableFilter](InputEntity& gesture) {
    const GameGrid* grid = CurrentGrid();
    if (!grid) return;
    const GameGridNode* node = grid->GetNode(gesture.get<StartGridPosition>().position);
    GameEntity* const item = node ? selectableFilter.First(*node) : nullptr;
    const auto& restrictions = Injection::Need<IBoardRestrictions>();
    if (!item || restrictions.IsSelectionRestricted(*item)) return;
    item->set<SelectionInput>(&gesture);
    gesture.set<InputTargetComponent>(item);
    // An item that is already selected keeps its component, so a repeated press gets an event of
    // its own. Items with BoosterTypeComponent get neither.
    if (!item->has<SelectedComponent>()) {
      item->set<SelectedComponent>();
    } else if (!item->has<BoosterTypeComponent>()) {
      tell<GridRepeatedSelectionEvent>(*item);
    }
  });
}

Ref<System> GridSelectionChangeSystem(Contexts& contexts) {
  const auto selected = GameMatcher().AllOf<SelectedComponent>();
  const auto& all = contexts.game().GetGroup(selected);
  return rule(contexts.game(), selected, [&all](const std::vector<GameEntity*>& items) {
    // Copied, because removing SelectedComponent in the loop below changes the group.
    const std::vector<GameEntity*> known = all.GetEntities();
    // An item under a gesture wins over one that was just selected. If a merge selects A while B
    // has a SelectionInput, B stays and A loses its selection. With no gesture on any item, the
    // first of the batch wins.
    const auto held =
        std::ranges::find_if(known, [](GameEntity* item) { return item->has<SelectionInput>(); });
    GameEntity& now = held == known.end() ? *items.front() : **held;
    for (GameEntity* other : known) {
      if (other == &now) continue;
      other->remove<SelectedComponent>();
      other->remove<SelectionInput>();
    }
    // A merge that was under way selects what it has made. A finger that has taken up something else keeps
    // it.
    if (!contains(items, &now)) return;
    const auto& handler = Injection::Need<IGridHandler>();
    if (handler.buyback()) handler.buyback()->Clear();
    tell<GridSelectionEvent>(now);
  });
}

GridSelectionCleanupSystem::GridSelectionCleanupSystem(Contexts& contexts)
    : m_input(contexts.input()), m_touched(contexts.game().GetGroup(GameMatcher().AllOf<SelectionInput>())) {}

void GridSelectionCleanupSystem::Activate() {
  // Drops earlier listeners, so that activating twice does not leave two handlers.
  stopListening();
  m_input.onEntityWillBeDestroyed.add(*this, [this](InputEntity& gesture) {
    for (GameEntity* item : m_touched.GetEntities()) {
      const Weak<InputEntity>& selectedBy = item->get<SelectionInput>().entity;
      // The link is weak: one whose gesture is already gone is cleared along with those to this
      // gesture.
      if (!selectedBy || selectedBy == &gesture) item->remove<SelectionInput>();
    }
  });
}

}  // namespace mirrowen
