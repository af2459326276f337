#pragma once

#include "foundation/Engine.h"

namespace mirrowen {

// One of the many small jobs that a module is made of. A task takes part in the steps of the module's life
// whose interfaces it implements:
//
//   class MetaHudTask : public IModuleTask, public IConstructTask, public IDisposeTask { … };
class IModuleTask : public Object {};

// The steps, in the order in which a module goes through them.
struct IInitialiseTask {
  virtual void Initialise() = 0;
};
struct IConstructTask {
  virtual void Construct() = 0;
};
struct ISecondaryConstructTask {
  virtual void SecondaryConstruct() = 0;
};
struct IEnterTask {
  virtual void Enter() = 0;
};
// Every frame, from then on.
struct IUpdateTask {
  virtual void Update() = 0;
};
struct IExitTask {
  virtual void Exit() = 0;
};
struct IDisposeTask {
  virtual void Dispose() = 0;
};

// The player leaves the program and comes back, while the module is updated.
struct IApplicationPauseTask {
  virtual void OnApplicationPause() = 0;
  virtual void OnApplicationUnpause() = 0;
};

}  // namespace mirrowen
