#pragma once

#include "foundation/EventDispatcher.h"
#include "ui/framework/AnimatedLayerElement.h"

namespace mirrowen {

class AssetImage;
class PlayerMoveEntity;

// On the shell's bus.
struct BoosterPanelClosedEvent : IEvent {};

// Lies over the panel of the selected item while the player uses a booster: says what it does, and carries it
// out on a tap.
class MergerUIBoosterConfirmationPanel final : public AnimatedLayerElement {
 public:
  static const ComponentType Type;

  Weak<AssetImage> m_picture;
  Weak<Label> m_boosterDescriptionText, m_timeSkipTimerText, m_confirmationButtonText;
  Weak<SceneObject> m_timeSkipObjectParent, m_confirmationButtonWrapper;

  // Before it is shown. It goes by itself as soon as the attempt is over.
  void SetItem(PlayerMoveEntity& attempt, bool showConfirmationButton);
  // The button.
  void Confirm();

 protected:
  void update() override;
  void DoCompleteHide() override;

 private:
  Weak<PlayerMoveEntity> m_previewedEntity;
};

}  // namespace mirrowen
