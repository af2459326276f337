#pragma once

#include <vector>

#include "engine/entities/EntitySystem.h"
#include "foundation/ModuleTask.h"

namespace mirrowen {

class Contexts;
class GridHandlerManager;

// Runs the rules of the board, a turn each frame, while a board is shown. Its systems are made once; they
// only notice what changes while there is a board, and forget it when that goes.
class EcsSystemsTask final : public IModuleTask,
                             public IConstructTask,
                             public IUpdateTask,
                             public IExitTask,
                             public IDisposeTask {
 public:
  void Construct() override;
  void Update() override;
  void Exit() override;
  void Dispose() override;

 private:
  void eachGroup(void (System::*pass)());

  Weak<Contexts> m_contexts;
  Weak<GridHandlerManager> m_gridHandlerManager;
  std::vector<Ref<SystemGroup>> m_groups;
};

}  // namespace mirrowen
