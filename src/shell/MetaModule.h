#pragma once

#include "foundation/Module.h"
#include "meta/MetaUpdateFSM.h"

namespace mirrowen {

// The town with its boards: all that the player sees once the game has started.
class MetaModule final : public AbstractModule {
 public:
  Ref<ModuleLoadQueue> GetLoadQueue() override { return m_loadQueue; }
  Ref<ModuleLoadQueue> GetSecondaryLoadQueue() override { return m_secondaryLoadQueue; }

 protected:
  void CreateTasks() override;
  Ref<AbstractModuleState> CreateUpdateState() override { return make<MetaUpdateLifecycleState>(); }
  void OnStateChanged(ModuleLifecycle lifecycle) override;

 private:
  const Ref<ModuleLoadQueue> m_loadQueue = make<ModuleLoadQueue>(),
                             m_secondaryLoadQueue = make<ModuleLoadQueue>();
};

}  // namespace mirrowen
