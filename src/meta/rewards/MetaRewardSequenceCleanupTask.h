#pragma once

#include "foundation/ModuleTask.h"
#include "meta/MetaPriorityManager.h"

namespace mirrowen {

// Plays what was granted and never shown, as soon as nothing else goes on. Then all counters tell the truth.
class MetaRewardSequenceCleanupTask final : public IModuleTask,
                                            public IEnterTask,
                                            public IExitTask,
                                            public IUpdateTask {
 public:
  void Enter() override;
  void Exit() override;
  void Update() override;

 private:
  void OnSequenceCreated();

  Ref<MetaPriorityManager::Promise> m_metaIdlePromise;
};

}  // namespace mirrowen
