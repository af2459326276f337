#pragma once

#include "foundation/ModuleTask.h"

namespace mirrowen {

// The board's popups stay loaded between two looks at them, but not for the next game.
class CorePopupCleanupTask final : public IModuleTask, public IDisposeTask {
 public:
  void Dispose() override;
};

}  // namespace mirrowen
