#pragma once

#include "foundation/ModuleTask.h"
#include "meta/MetaPriorityManager.h"

namespace mirrowen {

// The clock of the tip jar. It ends what has lasted long enough, puts out a new jar in a quiet moment, and
// tells the player when there is enough in it.
class MetaTipJarTask final : public IModuleTask, public IEnterTask, public IExitTask, public IUpdateTask {
 public:
  void Enter() override;
  void Exit() override;
  void Update() override;

 private:
  void OnTimerTick();
  static void CheckMilestoneReached();

  Ref<MetaPriorityManager::Promise> m_metaIdlePromise;
};

}  // namespace mirrowen
