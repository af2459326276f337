#pragma once

#include "foundation/ModuleTask.h"

namespace mirrowen {

// Asks whether the player wants to leave, when the back key finds nothing else to do. Some devices use that
// key for themselves.
class ApplicationExitTask final : public IModuleTask, public ISecondaryConstructTask {
 public:
  void SecondaryConstruct() override;
};

}  // namespace mirrowen
