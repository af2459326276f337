#pragma once

#include "foundation/ModuleTask.h"

namespace mirrowen {

// Lets customers come to every board, once a second and when one has opened.
class GameplayOrdersTask final : public IModuleTask, public ISecondaryConstructTask {
 public:
  void SecondaryConstruct() override;
};

}  // namespace mirrowen
