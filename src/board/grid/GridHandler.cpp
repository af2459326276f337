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

GridHandler::GridHandler(GameplayGridController& gridController)
    : m_gridController(&gridController), m_buyback(make<GridBuyback>()) {
  m_buyback->onChanged.add(*this, [this](GridBuyback& buyback) { onBuybackItemChanged.raise(buyback); });
}

GridHandler::~GridHandler() = default;

IBoardManager* GridHandler::boardManager() const {
  const GameplayScreenController* screen = m_gridController ? m_gridController->screenController() : nullptr;
  return screen ? screen->boardManager() : nullptr;
}

GridLayoutController* GridHandler::gridLayout() const {
  return m_gridController ? m_gridController->m_gridLayout.get() : nullptr;
}

GridInputHandler* GridHandler::inputHandler() const {
  return m_gridController ? m_gridController->m_inputHandler.get() : nullptr;
}

SceneObject* GridHandler::itemContainer() const {
  return m_gridController ? m_gridController->m_itemContainer.get() : nullptr;
}

SceneObject* GridHandler::sequenceContainer() const {
  return m_gridController ? m_gridController->m_sequenceContainer.get() : nullptr;
}

ViewSequenceListAsset* GridHandler::genericSequenceList() const {
  return m_gridController ? m_gridController->m_viewSequences.get() : nullptr;
}

GridDecorators* GridHandler::gridDecorators() const {
  return m_gridController ? m_gridController->m_gridDecorators.get() : nullptr;
}

GridBuyback* GridHandler::buyback() const { return m_buyback.get(); }

GameGrid* GridHandler::grid() const { return m_gridController ? m_gridController->grid() : nullptr; }

GameGridGraph* GridHandler::gridGraph() const {
  return m_gridController ? m_gridController->gridGraph() : nullptr;
}

GameMergeGraph* GridHandler::mergeGraph() const {
  return m_gridController ? m_gridController->mergeGraph() : nullptr;
}

bool GridHandler::isReady() const {
  return m_gridBuilt && m_gridController && m_gridController->state() == UiShowHideState::Shown;
}

bool GridHandler::isShown() const { return m_gridController && m_gridController->isShown(); }

bool GridHandler::isVisible() const { return m_gridController && m_gridController->isVisible(); }

void GridHandler::Enable() { m_gridBuilt = m_isTold = false; }

void GridHandler::SetGridBuilt(bool built) {
  m_gridBuilt = built;
  tellWhenReady();
}

void GridHandler::tellWhenReady() {
  if (m_isTold || !isReady()) return;
  m_isTold = true;
  onHandlerReady.raise(*this);
}

void GridHandler::Disable() {
  m_gridBuilt = false;
  m_buyback->Clear();
  onHandlerDisabled.raise(*this);
}

}  // namespace mirrowen
