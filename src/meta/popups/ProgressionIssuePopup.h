#pragma once

#include "foundation/LoadQueue.h"
#include "foundation/ModuleTask.h"
#include "ui/popups/DefaultSoundsPopupBase.h"

namespace mirrowen {

class RewardsPanel;

// An older version of the game led players wrongly through day 36. Whoever was there may play the day again
// or go on from where they are. A gift goes with either choice, once.
class ProgressionIssuePopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;

  Weak<RewardsPanel> m_rewardsPanel;

  // The buttons. The first one that is pressed counts.
  void ResolveRestartDay36();
  void ResolveStayPut();

 protected:
  void DoPlace() override;

 private:
  // False when that has happened before.
  static bool resolve();
};

// Shows that popup until the player has chosen. Players who have yet to reach the place never see it.
class ProgressionIssueTask final : public IModuleTask,
                                   public IInitialiseTask,
                                   public IEnterTask,
                                   public IDisposeTask {
 public:
  explicit ProgressionIssueTask(LoadQueue& metaLoadQueue) : m_loadQueue(&metaLoadQueue) {}

  void Initialise() override;
  void Enter() override;
  void Dispose() override;

 private:
  const Weak<LoadQueue> m_loadQueue;
  Ref<LoadAddressableQueueItem> m_popupLoadItem;  // null when there is nothing to show
  Weak<SceneObject> m_popupInstance;
};

}  // namespace mirrowen
