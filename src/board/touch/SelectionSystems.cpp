#include "board/touch/SelectionSystems.h"

#include "board/entities/GameComponents.h"
#include "board/grid/GameGrid.h"
#include "board/grid/GridBuyback.h"
#include "board/grid/GridEvents.h"
#include "board/grid/IBoardRestrictions.h"
#include "board/grid/IGridHandler.h"
#include "content/data/gameplay/BoosterDefinitions.h"
#include "content/data/gameplay/ItemBasicComponents.h"
#include "content/data/gameplay/TriggerAndActivationComponents.h"
#include "foundation/Injection.h"
#include "foundation/MetaBus.h"

namespace mirrowen {

template <class E>
static void tell(GameEntity& item) {
  E event;
  event.selectedGameEntity = &item;
  tellMeta(event);
}

GridSelectionSystem::GridSelectionSystem(Contexts& contexts)
    : m_selectableFilter(
          GameMatcher().AllOf<SelectableComponent>().NoneOf<DeadComponent, LockedComponent>()) {
  m_collector.watch(
      contexts.input().GetGroup(InputMatcher().AllOf<RunningPhaseComponent, StartGridPosition>()));
}

void GridSelectionSystem::Execute(const std::vector<InputEntity*>& gestures) {
  const auto& restrictions = Injection::Need<IBoardRestrictions>();
  const GameGrid* grid = CurrentGrid();
  if (!grid) return;
  for (InputEntity* gesture : gestures) {
    const GameGridNode* node = grid->GetNode(gesture->get<StartGridPosition>().position);
    GameEntity* const item = node ? m_selectableFilter.First(*node) : nullptr;
    if (!item || restrictions.IsSelectionRestricted(*item)) continue;
    item->set<SelectionInput>(gesture);
    gesture->set<InputTargetComponent>(item);
    if (!item->has<SelectedComponent>()) {
      item->set<SelectedComponent>();
    } else if (!item->has<BoosterTypeComponent>()) {
      tell<GridRepeatedSelectionEvent>(*item);
    }
  }
}

GridSelectionChangeSystem::GridSelectionChangeSystem(Contexts& contexts)
    : m_selected(contexts.game().GetGroup(GameMatcher().AllOf<SelectedComponent>())) {
  m_collector.watch(m_selected);
}

bool GridSelectionChangeSystem::Filter(GameEntity& item) { return item.has<SelectedComponent>(); }

void GridSelectionChangeSystem::Execute(const std::vector<GameEntity*>& items) {
  GameEntity& now = *items.front();
  for (GameEntity* before : m_selected.GetEntities()) {
    if (before == &now) continue;
    before->remove<SelectedComponent>();
    before->remove<SelectionInput>();
  }
  const auto& handler = Injection::Need<IGridHandler>();
  if (handler.buyback()) handler.buyback()->Clear();
  tell<GridSelectionEvent>(now);
}

GridSelectionCleanupSystem::GridSelectionCleanupSystem(Contexts& contexts)
    : m_input(contexts.input()), m_touched(contexts.game().GetGroup(GameMatcher().AllOf<SelectionInput>())) {}

void GridSelectionCleanupSystem::Activate() {
  m_input.onEntityWillBeDestroyed.remove(*this);
  m_input.onEntityWillBeDestroyed.add(*this, [this](InputEntity& gesture) {
    for (GameEntity* item : m_touched.GetEntities()) {
      const Weak<InputEntity>& selectedBy = item->get<SelectionInput>().entity;
      if (!selectedBy || selectedBy == &gesture) item->remove<SelectionInput>();
    }
  });
}

}  // namespace mirrowen
