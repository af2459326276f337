#pragma once

#include <string>

#include "foundation/EventDispatcher.h"
#include "foundation/Module.h"

namespace mirrowen {

// On the shell's bus.

// Ends the module that runs and begins the next, with the meta game built anew. Who wants the same module
// again asks the MetaReloader.
struct ChangeModuleEvent : IEvent {
  Ref<AbstractModule> nextModule;
};

// A module has gone one step further in its life.
struct ModuleLifecycleEnabledEvent : IEvent {
  Ref<AbstractModule> module;
  ModuleLifecycle lifecycle;
};

}  // namespace mirrowen
