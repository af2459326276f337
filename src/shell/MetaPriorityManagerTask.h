#pragma once

#include "foundation/ModuleTask.h"
#include "meta/MetaPriorityManager.h"

namespace mirrowen {

// Looks at all rooms to tell what the game is busy with, and lets the next one have its turn.
class MetaPriorityManagerTask final : public IModuleTask,
                                      public IEnterTask,
                                      public IUpdateTask,
                                      public IMetaUsageFlagsProvider {
 public:
  void Enter() override;
  void Update() override;
  MetaIdleFlags GetMetaIdleFlags() const override;
};

}  // namespace mirrowen
