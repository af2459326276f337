#pragma once

#include "board/hud/AbstractCoreDeeplinkItem.h"

namespace mirrowen {

// The player has the coins for the next task in town.
class CoreDeeplinkTaskItem final : public AbstractCoreDeeplinkItem {
 public:
  static const ComponentType Type;

  static bool IsTaskReady();

  void ActivateListeners() override;
  void DeactivateListeners() override;
  bool ShouldBeShown() const override { return IsTaskReady(); }
  void OnDeeplinkButtonClicked() override;

 protected:
  void DoShow() override;
};

}  // namespace mirrowen
