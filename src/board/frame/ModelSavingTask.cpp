#include "board/frame/ModelSavingTask.h"

#include "board/grid/IGridHandler.h"
#include "foundation/Injection.h"
#include "save/ModelManager.h"

namespace mirrowen {

static void save(IGridHandler&) {
  if (auto* models = Injection::Get<ModelManager>()) models->OnModuleChange();
}

void ModelSavingTask::SecondaryConstruct() {
  auto* handler = Injection::Get<IGridHandler>();
  if (!handler) return;
  handler->onHandlerReady.add(*this, save);
  handler->onHandlerDisabled.add(*this, save);
}

void ModelSavingTask::Exit() {
  auto* handler = Injection::Get<IGridHandler>();
  if (!handler) return;
  handler->onHandlerReady.remove(*this);
  handler->onHandlerDisabled.remove(*this);
}

}  // namespace mirrowen
