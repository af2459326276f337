#pragma once

#include "foundation/ModuleTask.h"

namespace mirrowen {

// Saves whenever a board was opened or closed.
class ModelSavingTask final : public IModuleTask, public ISecondaryConstructTask {
 public:
  void SecondaryConstruct() override;
};

}  // namespace mirrowen
