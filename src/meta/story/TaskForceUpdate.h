#pragma once

#include "foundation/ModuleTask.h"

namespace mirrowen {

// Tells the player of a newer version of the game that the backend recommends, once in a while.
class TaskForceUpdate final : public IModuleTask, public ISecondaryConstructTask {
 public:
  void SecondaryConstruct() override;
};

}  // namespace mirrowen
