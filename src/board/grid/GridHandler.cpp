/*
 * Tells whether a board can be used, from its own built flag and the state of its controller, and
 * announces readiness once per opening. The items may be built before or after the screen arrives,
 * since SetGridBuilt and tellWhenReady both end in the same full check. The free functions look up
 * cells through the injected handler.
 */
#include "board/grid/GridHandler.h"

#include "board/entities/GameComponents.h"
#include "board/entities/GameEntity.h"
#include "board/grid/GameGrid.h"
#include "board/grid/GameGridGraph.h"
#include "board/grid/GameplayGridController.h"
#include "board/grid/GridBuyback.h"
#include "board/grid/GridInputHandler.h"
#include "board/grid/GridLayoutController.h"
#include "board/managers/IBoardManager.h"
#include "board/screen/GameplayScreenController.h"
#include "board/view/GridDecorators.h"
#include "board/view/SequenceSystems.h"
#include "foundation/Injection.h"

namespace mirrowen {

GameGrid* CurrentGrid() { return Injection::Need<IGridHandler>().grid(); }

GameGridNode* NodeOf(const GameEntity& item) {
  const GameGrid* grid = CurrentGrid();
  const auto* place = item.find<GridPositionComponent>();
  return grid && place ? grid->GetNode(place->position) : nullptr;
}

GameGridNode* FreeNodeNear(const GameEntity& item) {
  GameGridNode* start = NodeOf(item);
  return start ? Injection::Need<IGridHandler>().gridGraph()->FindClosestEmptyGameNode(*start) : nullptr;
}

GridHandler::GridHandler(BoardParts parts) : m_buyback(make<GridBuyback>()), m_parts(std::move(parts)) {
  // Replaces whatever slot came in with the parts: m_buyback owns it, and buyback() reads this
  // weak pointer.
  m_parts.buyback = m_buyback.get();
  m_buyback->onChanged.add(*this, [this](GridBuyback& buyback) { onBuybackItemChanged.raise(buyback); });
}

IBoardManager* GridHandler::boardManager() const {
  const GameplayScreenController* screen = isValid() ? gridController()->screenController() : nullptr;
  return screen ? screen->boardManager() : nullptr;
}

bool GridHandler::isReady() const {
  return m_gridBuilt && isValid() && gridController()->state() == UiShowHideState::Shown;
}

bool GridHandler::isShown() const { return isValid() && gridController()->isShown(); }

bool GridHandler::isVisible() const { return isValid() && gridController()->isVisible(); }

// Both flags must fall, or a board opened again would never raise onHandlerReady a second time.
void GridHandler::Enable() { m_gridBuilt = m_isTold = false; }

void GridHandler::SetGridBuilt(bool built) {
  m_gridBuilt = built;
  tellWhenReady();
}

void GridHandler::tellWhenReady() {
  if (m_isTold || !isReady()) return;
  // Set before the event, so a listener that calls SetGridBuilt can't cause a second announcement.
  m_isTold = true;
  onHandlerReady.raise(*this);
}

void GridHandler::Disable() {
  m_gridBuilt = false;
  // Emptied first, so listeners of onHandlerDisabled find nothing to buy back.
  m_buyback->Clear();
  onHandlerDisabled.raise(*this);
}

}  // namespace mirrowen
