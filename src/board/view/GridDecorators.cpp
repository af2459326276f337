/*
 * Draws the cell colours and the marks that stand at one item. GridDecorators passes activation on
 * to its three parts. The highlight part makes its tiles on the first activation, and SetHighlight
 * then only switches and colours them. A marker moves a single object to the cell of its target
 * and clears itself when that entity is destroyed.
 */
#include "board/view/GridDecorators.h"

#include "board/entities/GameComponents.h"
#include "board/entities/GameEntity.h"
#include "board/grid/GameGrid.h"
#include "board/grid/GridLayoutController.h"
#include "board/grid/IGridHandler.h"
#include "board/managers/IBoardManager.h"
#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/gameplay/ItemBasicComponents.h"
#include "engine/canvas/Panel.h"
#include "engine/canvas/RectTransform.h"
#include "foundation/Injection.h"

namespace mirrowen {

COMPONENT_TYPE(GridHighlightDecorator, Component, (m_tile))
COMPONENT_TYPE(EntityMarker, Component, (m_mark))
COMPONENT_TYPE(SelectionGridDecorator, EntityMarker, (m_containerBelowItems, m_containerAboveItems))
COMPONENT_TYPE(TapHintGridDecorator, EntityMarker, ())
COMPONENT_TYPE(GridDecorators,
               Component,
               (m_selectionDecorator, m_gridHighlightDecorator, m_tapHintDecorator))

void GridHighlightDecorator::Activate() {
  // Made once and used again at later activations. Without a layout or a model tile the list stays
  // empty, and the next activation tries again.
  if (m_highlightTiles.empty()) makeTiles();
  // Read anew each time, as the highlight settings come from the definition of the present board.
  LoadColours();
  Deactivate();
}

void GridHighlightDecorator::Deactivate() {
  for (const Weak<Panel>& tile : m_highlightTiles) {
    if (tile) tile->object().setActive(false);
  }
}

void GridHighlightDecorator::makeTiles() {
  const GridLayoutController* layout = Injection::Need<IGridHandler>().gridLayout();
  if (!layout || !m_tile) return;
  m_size = layout->size();
  for (int32_t y = 0; y < m_size.y; ++y) {
    for (int32_t x = 0; x < m_size.x; ++x) {
      SceneObject& tile = object().createChild("tile");
      Panel& panel = tile.add<Panel>();
      panel.m_style = m_tile->m_style;
      RectTransform& rect = needRect(tile);
      rect.m_sizeDelta = layout->tileSize();
      tile.place.position = layout->GridToContainer({float(x), float(y)});
      // The order of these loops is what GetGridTileAtGridPosition counts on: on a board 7 wide,
      // cell (2, 1) is entry 1 * 7 + 2 = 9.
      m_highlightTiles.push_back(&panel);
    }
  }
  // The model is a scene object too and would be seen beside its copies.
  m_tile->object().setActive(false);
}

void GridHighlightDecorator::LoadColours() {
  // In the order of ItemStatus, whose value is the index in SetHighlight. These stay when the
  // board has no highlight settings of its own.
  m_colours = {
      Color{}, Color{0.26f, 0.53f, 0.06f, 1}, Color{0.62f, 0.94f, 0.38f, 1}, Color{0.66f, 0.66f, 0.66f, 1}};
  const IBoardManager* board = Injection::Need<IGridHandler>().boardManager();
  const BoardDefinition* definition = board ? board->definition() : nullptr;
  if (!definition || !definition->m_highlightSettings) return;
  const auto& own = *definition->m_highlightSettings;
  m_colours = {Color{},
               own.m_partialOrderHighlightColor,
               own.m_readyOrderHighlightColor,
               own.m_lockedItemHighlightColor};
}

void GridHighlightDecorator::SetHighlight(Vector2Int cell, ItemStatus status) const {
  SceneObject* const tile = GetGridTileAtGridPosition(cell);
  if (!tile) return;
  tile->setActive(status != ItemStatus::None);
  // makeTiles gives each tile a Panel, so find has something to return.
  tile->find<Panel>()->m_color = m_colours[size_t(status)];
}

SceneObject* GridHighlightDecorator::GetGridTileAtGridPosition(Vector2Int cell) const {
  if (cell.x < 0 || cell.y < 0 || cell.x >= m_size.x || cell.y >= m_size.y) return nullptr;
  const Weak<Panel>& tile = m_highlightTiles[size_t(cell.y * m_size.x + cell.x)];
  return tile ? &tile->object() : nullptr;
}

void EntityMarker::Show(GameEntity& target) {
  const auto* cell = target.find<GridPositionComponent>();
  const auto& handler = Injection::Need<IGridHandler>();
  // A target without a cell takes the mark away, rather than leaving it at the former item.
  if (!cell || !handler.gridLayout() || !m_mark) return Clear();
  // Showing the same target again only moves the mark. A new one first drops the listener on the
  // former, whose end would otherwise clear a mark that has moved on.
  if (m_trackedEntity != &target) {
    stopListening();
    m_trackedEntity = &target;
    target.onDestroyed.add(*this, [this](Entity&) { Clear(); });
  }
  // May put the mark under another parent, so the position is set after it.
  place(target);
  m_mark->place.position =
      handler.gridLayout()->GridToContainer({float(cell->position.x), float(cell->position.y)});
  m_mark->setActive(true);
}

void EntityMarker::Clear() {
  setActive(m_mark, false);
  stopListening();
  m_trackedEntity = nullptr;
}

void SelectionGridDecorator::place(const GameEntity& target) {
  const auto* grid = Injection::Need<IGridHandler>().grid();
  // Any living blocker on the cell puts the mark above the items, otherwise it would be hidden
  // beneath.
  const bool isCovered =
      grid && grid->GetEntity(target.get<GridPositionComponent>().position,
                              GameMatcher().AllOf<BlockerComponent>().NoneOf<DeadComponent>());
  const Weak<SceneObject>& container = isCovered ? m_containerAboveItems : m_containerBelowItems;
  if (container && m_mark->parent() != container.get()) m_mark->setParent(*container);
}

void GridDecorators::Activate() {
  // Starts without a mark. SelectDecoratorSystem raises its own flag on activation and shows the
  // selection again.
  if (m_selectionDecorator) m_selectionDecorator->Clear();
  if (m_gridHighlightDecorator) m_gridHighlightDecorator->Activate();
  if (m_tapHintDecorator) m_tapHintDecorator->Clear();
}

void GridDecorators::Deactivate() {
  if (m_selectionDecorator) m_selectionDecorator->Clear();
  if (m_gridHighlightDecorator) m_gridHighlightDecorator->Deactivate();
  if (m_tapHintDecorator) m_tapHintDecorator->Clear();
}

}  // namespace mirrowen
