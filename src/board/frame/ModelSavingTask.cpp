/*
 * Hooks the board handler's ready and disabled events during secondary construction, so that both
 * report a module change to the model manager.
 */
#include "board/frame/ModelSavingTask.h"

#include "board/grid/IGridHandler.h"
#include "foundation/Injection.h"
#include "save/ModelManager.h"

namespace mirrowen {

static void save(IGridHandler&) { Injection::Need<ModelManager>().OnModuleChange(); }

void ModelSavingTask::SecondaryConstruct() {
  auto& handler = Injection::Need<IGridHandler>();
  handler.onHandlerReady.add(*this, save);
  handler.onHandlerDisabled.add(*this, save);
}

}  // namespace mirrowen
