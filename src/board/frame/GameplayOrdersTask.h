#pragma once

#include "foundation/ModuleTask.h"

namespace mirrowen {

// Lets customers come, once a second, to every board.
class GameplayOrdersTask final : public IModuleTask, public ISecondaryConstructTask {
 public:
  void SecondaryConstruct() override;
};

}  // namespace mirrowen
