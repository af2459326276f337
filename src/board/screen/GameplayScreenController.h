#pragma once

#include "ui/framework/AnimatedLayerElement.h"

namespace mirrowen {

class IBoardManager;
class InventoryButtonController;

// The screen of a board: its grid, and the elements around it that come and go with it.
class GameplayScreenController : public AnimatedLayerElement {
 public:
  static const ComponentType Type;

  Weak<InventoryButtonController> m_inventoryButtonController;

  // Once, when the screen is made.
  void SetBoardManager(IBoardManager& boardManager);
  IBoardManager* boardManager() const;

  // Null on a screen without a storage.
  InventoryButtonController* inventoryButtonController() const;
  // Where the player confirms what a booster is to do; null on a screen without one.
  virtual SceneObject* boosterConfirmationPanel() const { return nullptr; }

  // While the screen makes room for a moment only, which is not reported as leaving the board.
  bool IsAnalyticsDisabled() const { return m_disableAnalytics; }
  void SetAnalyticsDisabled(bool disabled) { m_disableAnalytics = disabled; }

 protected:
  void DoShow() override;
  void DoHide() override;

 private:
  Weak<IBoardManager> m_boardManager;
  bool m_disableAnalytics = false;
};

}  // namespace mirrowen
