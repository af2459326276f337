#pragma once

#include "board/hud/AbstractCoreDeeplinkItem.h"
#include "engine/canvas/Glow.h"

namespace mirrowen {

// The next task in town, and how much of its price the player has. It shines as soon as that is all of it:
// then a tap begins the task.
class CoreDeeplinkTaskItem final : public AbstractCoreDeeplinkItem {
 public:
  static const ComponentType Type;

  static bool IsTaskReady();

  Weak<Label> m_savings;
  // Those are there only while the task can be paid.
  Weak<Glow> m_glow;
  Weak<SceneObject> m_ready;

  void ActivateListeners() override;
  bool ShouldBeShown() const override;
  void OnDeeplinkButtonClicked() override;

 protected:
  void DoShow() override;

 private:
  void showSavings();

  bool m_wasReady = false;
};

}  // namespace mirrowen
