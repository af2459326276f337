#pragma once

#include "engine/Math.h"
#include "foundation/ModuleTask.h"

namespace mirrowen {

// Shows the player what matters now as soon as the town opens: the next task that can be paid for, or else
// where the story wants to be seen. After the story it is the event that goes on then.
class MetaCameraTask final : public IModuleTask, public IConstructTask {
 public:
  void Construct() override;

 private:
  bool TryFocusOnStoryTask();
  bool TryFocusOnEoCMapArea();
  bool TryFocusOnResponder();
};

}  // namespace mirrowen
