#pragma once

#include "foundation/ModuleTask.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

// Lets nothing open under a finger, which may be dragging something: popups wait until it has let go.
class PopupsDuringDragTask final : public IModuleTask, public IUpdateTask, public IExitTask {
 public:
  void Update() override;
  void Exit() override { m_blocker.reset(); }

 private:
  Ref<PopupBlocker> m_blocker;  // while the screen is touched
};

}  // namespace mirrowen
