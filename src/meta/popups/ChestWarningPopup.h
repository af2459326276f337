#pragma once

#include "ui/popups/DefaultSoundsPopupBase.h"

namespace mirrowen {

class GameEntity;
class PopupInstance;
class RewardImageDisplay;

// Before a chest is opened that could still be merged into a better one: shows both. Who agrees once is not
// asked again about chests of that kind.
class ChestWarningPopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;

  Weak<RewardImageDisplay> m_item1, m_item2;

  // Null without a screen.
  static Ref<PopupInstance> ShowPopup(GameEntity& chest);

  void Setup(GameEntity& chest);
  // The button.
  void OnConfirmButton();

 private:
  Weak<GameEntity> m_target;
};

}  // namespace mirrowen
