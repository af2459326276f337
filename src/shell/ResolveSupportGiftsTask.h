#pragma once

#include "foundation/ModuleTask.h"

namespace mirrowen {

// Grants what customer support has sent the player, and what had to wait in the save. The backend holds the
// gifts until it has been told that they have arrived, which it is once they are saved.
class ResolveSupportGiftsTask final : public IModuleTask, public IEnterTask {
 public:
  void Enter() override;
};

}  // namespace mirrowen
