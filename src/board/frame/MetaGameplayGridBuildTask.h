#pragma once

#include "foundation/ModuleTask.h"

namespace mirrowen {

class GridHandler;

// Puts the items onto a board when it is opened: those that were there when it was left, or for a new board
// those of its layout. As soon as the board begins to leave, nothing remains of them but what was saved.
//
// It must be constructed after the rules of the board, which otherwise miss the items coming.
class MetaGameplayGridBuildTask final : public IModuleTask, public IConstructTask, public IDisposeTask {
 public:
  void Construct() override;
  void Dispose() override;

 private:
  void build(GridHandler& handler);
};

}  // namespace mirrowen
