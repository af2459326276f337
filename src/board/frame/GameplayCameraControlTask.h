#pragma once

#include "foundation/ModuleTask.h"

namespace mirrowen {

// Neither draws the town nor lets it be touched while a board lies over it.
class GameplayCameraControlTask final : public IModuleTask,
                                        public ISecondaryConstructTask,
                                        public IDisposeTask {
 public:
  void SecondaryConstruct() override;
  void Dispose() override;
};

}  // namespace mirrowen
