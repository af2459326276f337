/*
 * Ties a board's grid and its rules to the life of its element on the screen. The first placing
 * builds the grid, its two graphs and the handler that works on them; showing makes that handler
 * the active one, and hiding or destruction takes it out again. The base class's show step waits
 * for placeholders to load, while the handler is already active, and the handler is told once
 * showing is complete.
 */
#include "board/grid/GameplayGridController.h"

#include "board/entities/Contexts.h"
#include "board/grid/GameGridGraph.h"
#include "board/grid/GridHandlerManager.h"
#include "board/grid/GridInputHandler.h"
#include "board/grid/GridLayoutController.h"
#include "board/screen/GameplayScreenController.h"
#include "board/view/AbstractEntitySceneObject.h"
#include "board/view/GridDecorators.h"
#include "board/view/SequenceSystems.h"
#include "engine/ComponentType.h"
#include "engine/World.h"
#include "foundation/Injection.h"
#include "foundation/InstancePlaceholder.h"

namespace mirrowen {

COMPONENT_TYPE(GridInputHandler, Graphic, ())
COMPONENT_TYPE(GameplayGridController,
               AnimatedLayerElement,
               (m_gridLayout,
                m_inputHandler,
                m_itemContainer,
                m_handlingContainer,
                m_sequenceContainer,
                m_itemWrapper,
                m_viewSequences,
                m_gridDecorators))

GameplayGridController::~GameplayGridController() = default;

GameplayScreenController* GameplayGridController::screenController() const {
  return object().findAbove<GameplayScreenController>();
}

GameGrid* GameplayGridController::grid() const { return m_grid.get(); }
GameGridGraph* GameplayGridController::gridGraph() const { return m_gridGraph.get(); }
GameMergeGraph* GameplayGridController::mergeGraph() const { return m_mergeGraph.get(); }

void GameplayGridController::DoPlace() {
  AnimatedLayerElement::DoPlace();
  // The handler is made last in Initialize, so its presence means that all is built, and a later
  // placing keeps the same board.
  if (!m_handler) Initialize();
}

// The order matters: the graphs are laid over the grid, and the handler is handed all three
// through the parts.
void GameplayGridController::Initialize() {
  m_grid = make<GameGrid>(m_gridLayout->size(), Injection::Need<Contexts>().game());
  m_gridGraph = make<GameGridGraph>(*m_grid);
  m_mergeGraph = make<GameMergeGraph>(*m_grid);
  BoardParts parts;
  parts.gridController = this;
  parts.gridLayout = m_gridLayout;
  parts.inputHandler = m_inputHandler;
  parts.itemContainer = m_itemContainer;
  parts.sequenceContainer = m_sequenceContainer;
  parts.genericSequenceList = m_viewSequences;
  parts.gridDecorators = m_gridDecorators;
  parts.grid = m_grid.get();
  parts.gridGraph = m_gridGraph.get();
  parts.mergeGraph = m_mergeGraph.get();
  m_handler = make<GridHandler>(parts);
}

// Needs DoPlace to have run, since the handler is dereferenced unchecked. The base DoShow isn't
// called here but later, by showWhenLoaded.
void GameplayGridController::DoShow() {
  Injection::Need<GridHandlerManager>().SetActiveHandler(*m_handler);
  if (GameplayScreenController* screen = screenController()) screen->SetAnalyticsDisabled(false);
  (void)showWhenLoaded();
}

// The rules run and the items are built while their pictures still load.
Async<> GameplayGridController::showWhenLoaded() {
  // Held weakly, as the tracker may go away during the frames of waiting; that ends the wait, and
  // without a tracker there is none.
  const Weak<PlaceholderLoadTracker> tracker = object().find<PlaceholderLoadTracker>();
  while (tracker && tracker->IsAwaitingPlaceholderLoad()) co_await world().nextFrame;
  // The element may have begun to hide during the wait, and then the base class must not start
  // showing it.
  if (state() == UiShowHideState::Showing) AnimatedLayerElement::DoShow();
}

void GameplayGridController::DoCompleteShow() {
  AnimatedLayerElement::DoCompleteShow();
  m_handler->tellWhenReady();
}

void GameplayGridController::OnBeforeHideWait() { release(); }

void GameplayGridController::onDestroyed() {
  release();
  AnimatedLayerElement::onDestroyed();
}

// Can run twice, before hiding and on destruction, and does nothing if the element was never
// placed.
void GameplayGridController::release() {
  if (m_handler) Injection::Need<GridHandlerManager>().RemoveActiveHandler(*m_handler);
}

}  // namespace mirrowen
