#pragma once

#include "foundation/LoadQueue.h"
#include "foundation/ModuleTask.h"

namespace mirrowen {

class PopupHudHider;
class WorldBubblesController;

// Brings the bubbles over the map, and loads all their kinds with the meta game: they appear at once. While a
// popup is open they are gone with the rest of the HUD.
class MetaBubblesTask final : public IModuleTask,
                              public IInitialiseTask,
                              public ISecondaryConstructTask,
                              public IExitTask,
                              public IDisposeTask {
 public:
  explicit MetaBubblesTask(LoadQueue& loadQueue) : m_moduleQueue(&loadQueue) {}

  void Initialise() override;
  void SecondaryConstruct() override;
  void Exit() override;
  void Dispose() override;

 private:
  const Weak<LoadQueue> m_moduleQueue;
  Ref<LoadQueue> m_bubblesLoadQueue;
  Weak<WorldBubblesController> m_controller;
  Ref<PopupHudHider> m_uiHider;
};

}  // namespace mirrowen
