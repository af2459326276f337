#pragma once

#include "foundation/ModuleTask.h"

namespace mirrowen {

// The clock of the tip jar. It ends what has lasted long enough, puts out a new jar in a quiet moment, and
// tells the player when there is enough in it.
class MetaTipJarTask final : public IModuleTask, public IEnterTask {
 public:
  void Enter() override;

 private:
  void OnTimerTick();
  static void CheckMilestoneReached();
};

}  // namespace mirrowen
