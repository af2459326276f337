#include "board/frame/GameplayCameraControlTask.h"

#include "board/grid/IGridHandler.h"
#include "foundation/Injection.h"
#include "meta/map/MetaMainCameraController.h"

namespace mirrowen {

static void setMapActive(bool active) {
  if (auto* view = Injection::Get<MetaMainCameraController>()) view->SetMapActive(active);
}

void GameplayCameraControlTask::SecondaryConstruct() {
  auto* handler = Injection::Get<IGridHandler>();
  if (!handler) return;
  handler->onHandlerReady.add(*this, [](IGridHandler&) { setMapActive(false); });
  handler->onHandlerDisabled.add(*this, [](IGridHandler&) { setMapActive(true); });
}

void GameplayCameraControlTask::Exit() {
  auto* handler = Injection::Get<IGridHandler>();
  if (!handler) return;
  handler->onHandlerReady.remove(*this);
  handler->onHandlerDisabled.remove(*this);
}

void GameplayCameraControlTask::Dispose() { setMapActive(true); }

}  // namespace mirrowen
