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

namespace GameEvents {

struct LoadingTime : IEvent {
  int32_t milliseconds;
  std::string context;  // "start", "meta" or "core"
};

struct SettingsChanged : IEvent {
  std::string name, value;
};

struct FirstLoginFinished : IEvent {
  bool success;
};

}  // namespace GameEvents
}  // namespace mirrowen
