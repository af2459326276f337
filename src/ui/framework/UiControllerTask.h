#pragma once

#include "foundation/ModuleTask.h"

namespace mirrowen {

// When the meta game ends, whatever is open on the screen closes with it.
class UiControllerTask final : public IModuleTask, public ISecondaryConstructTask, public IDisposeTask {
 public:
  void SecondaryConstruct() override;
  void Dispose() override;
};

}  // namespace mirrowen
