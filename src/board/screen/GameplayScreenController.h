#pragma once

#include "foundation/ManagedPool.h"
#include "ui/framework/AnimatedLayerElement.h"

namespace mirrowen {

class BoardDefinition;
class CoreBackgroundDefinition;
class IBoardManager;
class InventoryButtonController;
class MergerUIBoosterConfirmationPanel;
class MergerUIGoalsController;

// The screen of a board: its grid, its customers, and the elements around them that come and go with it.
class GameplayScreenController : public AnimatedLayerElement {
 public:
  static const ComponentType Type;

  // That of the board that is played, or null.
  static GameplayScreenController* Current();

  // What stands behind the grid, and behind the customers.
  Weak<SceneObject> m_boardBackgroundContainer, m_shelfBackgroundContainer;
  Weak<MergerUIGoalsController> m_goalsController;
  Weak<InventoryButtonController> m_inventoryButtonController;
  Weak<MergerUIBoosterConfirmationPanel> m_boosterConfirmationPanel;

  // Once, when the screen is made.
  void SetBoardManager(IBoardManager& boardManager);
  IBoardManager* boardManager() const;

  // Each null on a screen without it.
  MergerUIGoalsController* goalsController() const;
  InventoryButtonController* inventoryButtonController() const;
  // Where the player confirms what a booster is to do.
  SceneObject* boosterConfirmationPanel() const;

  // Lets the music go on when the screen next hides.
  bool maintainMusic = false;
  // While the screen makes room for a moment only, which is not reported as leaving the board.
  bool IsAnalyticsDisabled() const { return m_disableAnalytics; }
  void SetAnalyticsDisabled(bool disabled) { m_disableAnalytics = disabled; }

 protected:
  void DoShow() override;
  void DoHide() override;
  void onDestroyed() override;

 private:
  const BoardDefinition* definition() const;
  const CoreBackgroundDefinition* scenery() const;
  void showBackgrounds();
  void addDeeplinks();
  void startMusic();
  void stopMusic();

  Weak<IBoardManager> m_boardManager;
  Weak<SceneObjectInstancePlaceholder> m_shelfBackground, m_boardBackground;
  Ref<AssetLoad> m_music;
  Object m_whileShown;
  bool m_disableAnalytics = false;
};

}  // namespace mirrowen
