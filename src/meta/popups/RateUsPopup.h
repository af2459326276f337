#pragma once

#include "ui/popups/DefaultSoundsPopupBase.h"

namespace mirrowen {

class PopupInstance;

// Asks players who have seen something of the town to tell others what they think of the game.
class RateUsPopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;

  // The story shows it by its own template.
  static Ref<PopupInstance> ShowPopup();

  // The button. Leads to the game's page in the store.
  void OnConfirmButton();
};

}  // namespace mirrowen
