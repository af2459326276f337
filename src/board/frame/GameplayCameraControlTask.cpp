/*
 * Switches the town's map off when the grid handler is ready and on again when it is disabled.
 */
#include "board/frame/GameplayCameraControlTask.h"

#include "board/grid/IGridHandler.h"
#include "foundation/Injection.h"
#include "meta/map/MetaMainCameraController.h"

namespace mirrowen {

static void setMapActive(bool active) { Injection::Need<MetaMainCameraController>().SetMapActive(active); }

void GameplayCameraControlTask::SecondaryConstruct() {
  auto& handler = Injection::Need<IGridHandler>();
  handler.onHandlerReady.add(*this, [](IGridHandler&) { setMapActive(false); });
  handler.onHandlerDisabled.add(*this, [](IGridHandler&) { setMapActive(true); });
}

// The game may be left with a board still open; the map mustn't stay off then.
void GameplayCameraControlTask::Dispose() { setMapActive(true); }

}  // namespace mirrowen
