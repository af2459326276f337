/*
 * Passes on the events of the one active handler as its own and tells the meta bus when a board
 * comes and goes. The activated message waits until the handler is ready, while the deactivated
 * one goes out at removal.
 */
#include "board/grid/GridHandlerManager.h"

#include "board/grid/GameplayGridController.h"
#include "board/grid/GridEvents.h"
#include "board/screen/GameplayScreenController.h"
#include "foundation/Log.h"
#include "foundation/MetaBus.h"

namespace mirrowen {

template <class E>
static void tell(GridHandler& handler, bool disableAnalytics) {
  E event;
  event.handler = &handler;
  event.disableAnalytics = disableAnalytics;
  tellMeta(event);
}

// With no controller or no screen the answer is false, so analytics stay on.
static bool isAnalyticsDisabled(const GridHandler& handler) {
  const GameplayGridController* controller = handler.gridController();
  const GameplayScreenController* screen = controller ? controller->screenController() : nullptr;
  return screen && screen->IsAnalyticsDisabled();
}

void GridHandlerManager::SetActiveHandler(GridHandler& handler) {
  if (m_activeHandler) {
    Log::Error("Active Grid Handler is already set, we do not support multiple grid handlers.");
    return;
  }
  handler.Enable();
  m_activeHandler = &handler;
  // Listening starts before onActiveGridHandlerSet is raised, so readiness reached during that
  // event is passed on too.
  handler.onHandlerReady.add(*this, [this, &handler](IGridHandler&) {
    onHandlerReady.raise(*this);
    tell<GridHandlerActivatedEvent>(handler, isAnalyticsDisabled(handler));
  });
  handler.onBuybackItemChanged.add(*this,
                                   [this](GridBuyback& buyback) { onBuybackItemChanged.raise(buyback); });
  onActiveGridHandlerSet.raise(handler);
}

void GridHandlerManager::RemoveActiveHandler(const GridHandler& handler) {
  if (m_activeHandler != &handler) return;
  // This reference keeps the handler alive through the events below, after the weak one is reset.
  const Ref<GridHandler> removed(m_activeHandler.get());
  const bool disableAnalytics = isAnalyticsDisabled(*removed);
  stopListening();
  // From here on the manager reports no open board, so listeners must use the handler they are
  // given.
  m_activeHandler.reset();
  removed->Disable();
  onHandlerDisabled.raise(*removed);
  onActiveGridHandlerRemoved.raise(*removed);
  tell<GridHandlerDeactivatedEvent>(*removed, disableAnalytics);
}

void GridHandlerManager::UnsubscribeFromEvents() {
  onActiveGridHandlerSet.clear();
  onActiveGridHandlerRemoved.clear();
  onHandlerReady.clear();
  onHandlerDisabled.clear();
  onBuybackItemChanged.clear();
}

}  // namespace mirrowen
