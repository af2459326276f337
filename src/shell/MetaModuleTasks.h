#pragma once

#include "foundation/LoadQueue.h"
#include "foundation/ModuleTask.h"

namespace mirrowen {

// What the shell sees to while the town is open.

// Whoever comes back after a while needs the backend again; after an hour the whole town is built anew.
class ServerReconnectionRequiredTask final : public IModuleTask, public IEnterTask {
 public:
  void Enter() override;

 private:
  void reconnect();
};

// Has the pictures of all currencies there from the first moment on.
class GenericResourcesLoadTask final : public IModuleTask, public IInitialiseTask {
 public:
  explicit GenericResourcesLoadTask(LoadQueue& loadQueue) : m_loadQueue(&loadQueue) {}

  void Initialise() override;

 private:
  const Weak<LoadQueue> m_loadQueue;
};

// Writes into the player's progress which account it belongs to.
class SaveIdModuleTask final : public IModuleTask, public IEnterTask {
 public:
  void Enter() override;

 private:
  bool updateSaveId();
};

// Lets orders pay what events and customers add or put in place of it.
class MetaRewardModifierTask final : public IModuleTask, public IInitialiseTask, public IDisposeTask {
 public:
  void Initialise() override;
  void Dispose() override;
};

}  // namespace mirrowen
